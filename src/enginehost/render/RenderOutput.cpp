#include "enginehost/render/RenderOutput.h"

#include "enginehost/render/CoarseSquares.h"
#include "enginehost/render/PartialPicture.h"
#include "enginehost/render/RenderRequest.h"
#include "enginehost/render/StateRecord.h"
#include "enginehost/render/StoppedState.h"
#include "enginehost/render/WorkFolder.h"
#include "foundation/files/ReplacingFile.h"
#include "foundation/files/WriteFailure.h"
#include "foundation/text/QtText.h"

#include <QRegularExpression>

#include <cerrno>
#include <cstdio>
#include <filesystem>
#include <unistd.h>

namespace zelto {
namespace {

constexpr char kPictureStem[] = "picture";
constexpr char kPngFile[] = "picture.png";
constexpr char kStateFile[] = "picture.pov-state";
/// Its header, with no block behind it.
constexpr qint64 kEmptyStateSize = 512;
constexpr qint64 kCopiedChunk = 1 << 18;

/// A second name of the state file.
constexpr char kHeldState[] = "held.pov-state";
/// A link to where it belongs.
constexpr char kStatePlace[] = "place";

/// Some file systems have no way to wait.
bool WaitForDisk(const QString& path)
{
    QFile file(path);
    return file.open(QIODevice::ReadOnly) && (fdatasync(file.handle()) == 0 || errno == EINVAL);
}

/// A whole file stands under the target's name at every moment, with `waitForDisk` also in a power cut. A link there is
/// replaced, and a read-only file stays.
bool MoveOver(const QString& source, const QString& target, bool waitForDisk)
{
    const QFileInfo old(target);
    const bool isOurs = old.isSymLink() || !old.exists() || old.isWritable();
    if (isOurs && (!waitForDisk || WaitForDisk(source)) &&
        std::rename(QFile::encodeName(source), QFile::encodeName(target)) == 0)
        return true;
    QFile from(source);
    ReplacingFile to(target);
    if (!from.open(QIODevice::ReadOnly) || !to.Begin())
        return false;
    for (QByteArray chunk; !(chunk = from.read(kCopiedChunk)).isEmpty();)
        to.write(chunk);
    return from.atEnd() && to.Replace(waitForDisk);
}

/// `size` is how long the file would be.
QString ExplainFailure(const QString& path, qint64 size)
{
    return ToQString(ExplainWriteFailure(path.toStdString(), std::uintmax_t(size)));
}

/// Replaces only one that had finished less of the same render. `source` is a name of `state`.
bool PutState(const QFile& state, const QString& source, const QString& place)
{
    if (QFileInfo(place).size() >= state.size())
        return true;
    if (!MoveOver(source, place, true))
        return false;
    RemoveOutlastedStates(place);
    return true;
}

bool IsWholePng(const QString& path)
{
    const QByteArray lastChunk = QByteArray::fromHex("0000000049454e44ae426082");
    QFile file(path);
    return file.open(QIODevice::ReadOnly) && file.size() > lastChunk.size() &&
           file.seek(file.size() - lastChunk.size()) && file.readAll() == lastChunk;
}

} // namespace

RenderOutput::RenderOutput(const RenderRequest& request, const QString& statePlace, WorkFolder& work, QFile& state)
    : m_request(request), m_statePlace(statePlace), m_work(work), m_state(state),
      m_continues(request.continues && QFileInfo(statePlace).isFile())
{
}

bool RenderOutput::Begin()
{
    // povray removes the state file when it is done. Held open from the start, it is never missed.
    m_state.setFileName(m_work.PathOf(kStateFile));
    if (m_continues && !QFile::copy(m_statePlace, m_state.fileName()))
        return false;
    m_state.setPermissions(m_state.permissions() | QFile::WriteOwner); // a copy is as read-only as its original
    if (!m_state.open(QIODevice::ReadWrite | QIODevice::Unbuffered))
        return false;
    CutTornRecords(m_state); // left by a full disk or a power cut
    if (m_request.writesPicture && !m_request.IsPreview())
        HoldState();
    m_oldStateSize = std::max(m_state.size(), kEmptyStateSize);
    m_oldSeconds = ReadStateTime(m_state);
    m_timer.start();
    return true;
}

/// The state outlasts povray, which removes the file before it writes the picture, and this program.
void RenderOutput::HoldState()
{
    std::error_code unsupported;
    std::filesystem::create_hard_link(m_state.filesystemFileName(), m_work.PathOf(kHeldState).toStdString(),
                                      unsupported);
    QFile::link(m_statePlace, m_work.PathOf(kStatePlace));
}

/// Some file systems have no second names; what is open stays readable.
QString RenderOutput::FindHeldState() const
{
    const QString held = m_work.PathOf(kHeldState);
    return QFile::exists(held) ? held : QString("/proc/self/fd/%1").arg(m_state.handle());
}

bool RenderOutput::BeginRepaint()
{
    if (!m_continues || m_repaints || !m_request.writesPicture || !ShrinkSquares(m_state))
        return false;
    for (const QString& picture : FindPictures())
        QFile::remove(m_work.PathOf(picture));
    std::error_code unsupported;
    std::filesystem::create_hard_link(m_work.PathOf(kHeldState).toStdString(), m_state.filesystemFileName(),
                                      unsupported);
    return m_repaints = !unsupported || QFile::copy(FindHeldState(), m_state.fileName());
}

void RenderOutput::NoteTime()
{
    const qint64 seconds = m_oldSeconds + m_timer.elapsed() / 1000;
    if (seconds != std::exchange(m_notedSeconds, seconds))
        WriteStateTime(m_state, seconds);
}

QStringList RenderOutput::ExplainNewStart() const
{
    if (!m_request.continues || m_continues || !HasOtherStates(m_statePlace))
        return {};
    return {
        QObject::tr("It had begun anew, since the scene or its options are no longer those of the stopped render.")};
}

QString RenderOutput::GetStem() const
{
    return m_work.PathOf(kPictureStem);
}

QStringList RenderOutput::FindPictures() const
{
    // Only what povray itself makes: a scene may learn of this folder, and write here too.
    static const QRegularExpression kPicture(QString("^%1\\d*\\.(bmp|exr|hdr|jpg|png|ppm|tga)$").arg(kPictureStem));
    QStringList pictures = QDir(m_work.PathOf({})).entryList(QDir::Files, QDir::Name | QDir::Reversed).filter(kPicture);
    if (const QStringList told = pictures.filter(m_extension); !told.isEmpty())
        pictures = told;
    const QStringList still = pictures.filter(QString(kPictureStem) + '.');
    return still.isEmpty() ? pictures : still; // povray makes either that or frames
}

/// povray puts a frame's number behind the stem.
QString RenderOutput::PlaceOf(const QString& picture) const
{
    const QString number = picture.section('.', 0, 0).mid(QString(kPictureStem).size());
    const QString place = m_request.PicturePath(picture.section('.', 1));
    return QString(place).insert(place.lastIndexOf('.'), number);
}

bool RenderOutput::HasWholePng() const
{
    return IsWholePng(m_work.PathOf(kPngFile));
}

bool RenderOutput::HasWholePicture(bool diskIsFull) const
{
    if (!m_request.writesPicture)
        return true;
    const QString picture = FindPictures().value(0);
    return picture.endsWith(".png") ? IsWholePng(m_work.PathOf(picture)) : !picture.isEmpty() && !diskIsFull;
}

void RenderOutput::DeliverFrames(const std::optional<QRect>& region, const QString& next)
{
    if (!m_request.writesPicture)
        return;
    if (m_extension.isEmpty()) // later the scene may print another
        m_extension = '.' + next.section('.', 1);
    QStringList frames = FindPictures();
    frames.removeIf([&](const QString& name) { return name >= next || !name.endsWith(m_extension); });
    DeliverPictures(frames, region);
}

void RenderOutput::DeliverPictures(const QStringList& names, const std::optional<QRect>& region)
{
    m_refused.clear();
    for (const QString& name : names) {
        const QString picture = m_work.PathOf(name), place = PlaceOf(name);
        if (m_request.rendersPart && region)
            CompletePicture(picture, *region, place);
        // The state goes after it. A preview has none, and should be quick.
        if (MoveOver(picture, place, !m_request.IsPreview()))
            QFile::remove(picture); // which a copy leaves
        else
            m_refused << name;
    }
}

QString RenderOutput::LeaveRefused()
{
    const QString place = PlaceOf(m_refused.first());
    const qint64 size = QFileInfo(m_work.PathOf(m_refused.first())).size();
    return QObject::tr("Cannot write the picture %1.").arg(place) + ExplainFailure(place, size) +
           QObject::tr("\n\nIt is kept as %1").arg(m_work.LeaveBehind(m_refused));
}

RenderResult RenderOutput::Deliver(const std::optional<QRect>& region)
{
    if (!m_request.writesPicture)
        return {};
    const QStringList pictures = FindPictures();
    DeliverPictures(pictures, region);
    if (!m_refused.isEmpty())
        return FailedRender(LeaveRefused());
    QFile::remove(m_statePlace);
    return {ZLT_EXIT_DONE, PlaceOf(pictures.first())};
}

RenderOutput::KeptState RenderOutput::KeepState()
{
    if (!m_refused.isEmpty()) // by an animation, which has no state
        return {false, "\n\n" + LeaveRefused()};
    if (!m_request.writesPicture || m_request.IsPreview() || m_state.size() <= m_oldStateSize)
        return {};
    if (PutState(m_state, FindHeldState(), m_statePlace))
        return {true, QObject::tr("\n\nWhat was finished is kept: tick \"Continue previous render\" to go on from "
                                  "there.")};
    QString text = QObject::tr("\n\nCannot write %1, which this render could be continued from.").arg(m_statePlace) +
                   ExplainFailure(m_statePlace, m_state.size());
    if (QFile::exists(m_work.PathOf(kHeldState)))
        text += QObject::tr("\n\nIt is kept as %1").arg(m_work.LeaveBehind({kHeldState}));
    return {false, text};
}

bool RenderOutput::KeepAbandonedState(const QDir& folder)
{
    QFile state(folder.filePath(kHeldState));
    const QString place = QFile::symLinkTarget(folder.filePath(kStatePlace));
    return state.size() <= kEmptyStateSize || place.isEmpty() || PutState(state, state.fileName(), place);
}

} // namespace zelto
