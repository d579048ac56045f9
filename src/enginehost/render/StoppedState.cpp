#include "enginehost/render/StoppedState.h"

#include "enginehost/render/RenderRequest.h"
#include "foundation/files/PlainFile.h"

#include <QCryptographicHash>
#include <QDateTime>
#include <QDir>
#include <QRegularExpression>

#include <algorithm>
#include <unistd.h>

namespace zelto {
namespace {

constexpr qint64 kTimeAt = 32;
constexpr qint64 kTimeSize = 32;
constexpr char kTimeMark[] = "seconds=";

/// The latest first.
QFileInfoList ListOtherStates(const QString& place)
{
    static const QRegularExpression kName("^(.*\\.)[0-9a-f]{8}\\.pov-state$");
    const QString name = QFileInfo(place).fileName();
    const QString stem = kName.match(name).captured(1);
    QFileInfoList states = QFileInfo(place).dir().entryInfoList({"*.pov-state"}, QDir::Files, QDir::Time);
    states.removeIf([&](const QFileInfo& other) {
        return stem.isEmpty() || other.fileName() == name || kName.match(other.fileName()).captured(1) != stem;
    });
    return states;
}

} // namespace

QString FindStatePlace(const RenderRequest& request, const QStringList& options, const QByteArray& sceneDigest)
{
    static const QRegularExpression kWithoutEffect(
        R"(^\s*(;|$|(output_file_type|pause_when_done|test_abort|verbose|work_threads)\s*=))",
        QRegularExpression::CaseInsensitiveOption);
    constexpr qsizetype kDigits = 8;

    QStringList telling = options;
    telling.removeIf([](const QString& option) { return option.contains(kWithoutEffect); });
    const QByteArray digest =
        QCryptographicHash::hash(telling.join('\n').toUtf8() + sceneDigest, QCryptographicHash::Sha256).toHex();
    return request.PicturePath(digest.first(kDigits) + ".pov-state");
}

bool HasOtherStates(const QString& place)
{
    return !ListOtherStates(place).isEmpty();
}

qint64 ReadStateTime(QFile& state)
{
    const QByteArray text = state.seek(kTimeAt) ? state.read(kTimeSize) : QByteArray();
    return text.startsWith(kTimeMark) ? text.sliced(sizeof kTimeMark - 1).trimmed().toLongLong() : 0;
}

void WriteStateTime(const QFile& state, qint64 seconds)
{
    const QByteArray text = (kTimeMark + QByteArray::number(seconds)).leftJustified(kTimeSize, ' ');
    [[maybe_unused]] const ssize_t written =
        pwrite(state.handle(), text.constData(), std::size_t(text.size()), kTimeAt);
}

void RemoveOutlastedStates(const QString& latest)
{
    constexpr int kLatestStates = 5;

    const auto timeOf = [](const QString& path) {
        PlainFile state(path);
        return state.OpenToRead() ? ReadStateTime(state) : 0;
    };
    qint64 longest = timeOf(latest);
    int count = 1;
    for (const QFileInfo& other : ListOtherStates(latest)) {
        const qint64 time = timeOf(other.filePath());
        if (++count > kLatestStates && time <= longest)
            QFile::remove(other.filePath());
        longest = std::max(longest, time);
    }
}

} // namespace zelto
