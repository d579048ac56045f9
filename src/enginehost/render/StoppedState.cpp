#include "enginehost/render/StoppedState.h"

#include "enginehost/render/RenderRequest.h"
#include "foundation/files/PlainFile.h"

#include <QCryptographicHash>

namespace zelto {
namespace {

constexpr qint64 kMarkAt = 32;
/// Of the layout's mark, and of the digest behind it.
constexpr qint64 kMarkSize = 32;

QByteArray MarkOf(const QString& layout)
{
    return QCryptographicHash::hash(layout.toUtf8(), QCryptographicHash::Sha256);
}

QByteArray ReadMarks(QFile& state)
{
    return state.seek(kMarkAt) ? state.read(2 * kMarkSize) : QByteArray();
}

} // namespace

bool MarkStoppedState(QFile& state, const QString& layout, const QByteArray& digest)
{
    const QByteArray marks = MarkOf(layout) + digest.leftJustified(kMarkSize, '\0', true);
    return state.size() >= kMarkAt + marks.size() && state.seek(kMarkAt) && state.write(marks) == marks.size() &&
           state.flush();
}

bool StoppedStateFits(const RenderRequest& request)
{
    PlainFile state(request.StatePath());
    return state.OpenToRead() && ReadMarks(state).startsWith(MarkOf(request.layout));
}

bool IsSurpassed(QFile& state, const QString& path)
{
    PlainFile other(path);
    const QByteArray marks = ReadMarks(state);
    return !marks.endsWith(QByteArray(kMarkSize, '\0')) && other.OpenToRead() && other.size() > state.size() &&
           ReadMarks(other) == marks;
}

} // namespace zelto
