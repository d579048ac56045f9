#include "enginehost/render/RenderOutput.h"

#include "enginehost/render/PartialPicture.h"
#include "enginehost/render/RenderRequest.h"
#include "enginehost/render/StoppedState.h"
#include "enginehost/render/WorkFolder.h"
#include "foundation/files/ReplacingFile.h"
#include "foundation/files/WriteFailure.h"
#include "foundation/text/QtText.h"

#include <cstdio>
#include <filesystem>

namespace zelto {
namespace {

constexpr qint64 kCopiedChunk = 1 << 18;

/// A second name of the state file.
constexpr char kHeldState[] = "held.pov-state";
/// A link to where it belongs.
constexpr char kStatePlace[] = "place";
constexpr char kLayoutFile[] = "layout";

/// A whole file stands under the target's name at every moment. A link there is replaced, and a read-only file stays.
bool MoveOver(const QString& source, const QString& target)
{
    const QFileInfo old(target);
    const bool isOurs = old.isSymLink() || !old.exists() || old.isWritable();
    if (isOurs && std::rename(QFile::encodeName(source), QFile::encodeName(target)) == 0)
        return true;
    QFile from(source);
    ReplacingFile to(target, ReplacingFile::Links::Replace);
    if (!from.open(QIODevice::ReadOnly) || !to.Begin())
        return false;
    for (QByteArray chunk; !(chunk = from.read(kCopiedChunk)).isEmpty();)
        to.write(chunk);
    return from.atEnd() && to.Replace();
}

QString FindPicture(const WorkFolder& work)
{
    const QDir folder(work.PathOf({}));
    for (const QString& name : folder.entryList({QString(kPictureStem) + ".*"}, QDir::Files)) {
        if (name != kStateFile)
            return folder.filePath(name);
    }
    return {};
}

QString ExplainFailure(const QString& path)
{
    return ToQString(ExplainWriteFailure(path.toStdString()));
}

} // namespace

bool IsWholePng(const QString& path)
{
    const QByteArray lastChunk = QByteArray::fromHex("0000000049454e44ae426082");
    QFile file(path);
    return file.open(QIODevice::ReadOnly) && file.size() > lastChunk.size() &&
           file.seek(file.size() - lastChunk.size()) && file.readAll() == lastChunk;
}

QString ExplainFullDisk()
{
    return ExplainFailure(WorkFolder::GetRoot().filePath("any"));
}

bool HasWholePicture(const WorkFolder& work, bool diskIsFull)
{
    const QString picture = FindPicture(work);
    return picture.endsWith(".png") ? IsWholePng(picture) : !diskIsFull;
}

RenderResult DeliverPicture(const RenderRequest& request, const std::optional<QRect>& region, WorkFolder& work)
{
    const QString written = FindPicture(work);
    if (written.isEmpty())
        return FailedRender(QObject::tr("POV-Ray has written no picture."));

    const QFileInfo file(written);
    const QString picture = request.PicturePath(file.suffix());
    if (request.rendersPart && region)
        CompletePicture(written, *region, picture);
    if (!MoveOver(written, picture)) {
        return FailedRender(QObject::tr("Cannot write the picture %1.").arg(picture) + ExplainFailure(picture) +
                            QObject::tr("\n\nIt is kept as %1").arg(work.LeaveBehind(file.fileName())));
    }
    QFile::remove(request.StatePath());
    QFile::remove(request.PicturePath(RenderRequest::kPartState));
    return {ZLT_EXIT_DONE, picture};
}

void HoldState(const QFile& state, const RenderRequest& request, const WorkFolder& work)
{
    std::error_code unsupported;
    std::filesystem::create_hard_link(state.filesystemFileName(), work.PathOf(kHeldState).toStdString(), unsupported);
    if (!request.output.isEmpty())
        return; // a preview, which nobody continues
    QFile::link(request.StatePath(), work.PathOf(kStatePlace));
    ReplaceFile(work.PathOf(kLayoutFile).toStdString(), request.layout.toStdString());
}

void KeepAbandonedState(const QDir& folder)
{
    QFile state(folder.filePath(kHeldState));
    QFile layout(folder.filePath(kLayoutFile));
    const QString place = QFile::symLinkTarget(folder.filePath(kStatePlace));
    if (state.size() <= kEmptyStateSize || place.isEmpty() || !state.open(QIODevice::ReadWrite) ||
        !layout.open(QIODevice::ReadOnly))
        return;
    RenderRequest request;
    request.layout = QString::fromUtf8(layout.readAll());
    if (MarkStoppedState(state, request))
        MoveOver(state.fileName(), place);
}

KeptState KeepState(QFile& state, const RenderRequest& request, WorkFolder& work)
{
    if (!MarkStoppedState(state, request))
        return {};
    // Some file systems have no second names; what is open stays readable.
    const bool hasName = QFile::exists(work.PathOf(kHeldState));
    const QString source = hasName ? work.PathOf(kHeldState) : QString("/proc/self/fd/%1").arg(state.handle());
    if (MoveOver(source, request.StatePath()))
        return {true, QObject::tr("\n\nWhat was finished is kept: tick \"Continue previous render\" to go on from "
                                  "there.")};
    QString text =
        QObject::tr("\n\nCannot write %1, which this render could be continued from.").arg(request.StatePath()) +
        ExplainFailure(request.StatePath());
    if (hasName)
        text += QObject::tr("\n\nIt is kept as %1").arg(work.LeaveBehind(kHeldState));
    return {false, text};
}

} // namespace zelto
