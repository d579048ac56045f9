#include "enginehost/render/RenderOutput.h"

#include "enginehost/render/PartialPicture.h"
#include "enginehost/render/RenderRequest.h"
#include "enginehost/render/StoppedState.h"
#include "enginehost/render/WorkFolder.h"
#include "foundation/files/ReplacingFile.h"
#include "foundation/files/WriteFailure.h"
#include "foundation/text/QtText.h"

#include <cstdio>

namespace zelto {
namespace {

constexpr qint64 kCopiedChunk = 1 << 18;

/// A whole file stands under the target's name at every moment.
bool MoveOver(const QString& source, const QString& target)
{
    if (std::rename(QFile::encodeName(source), QFile::encodeName(target)) == 0)
        return true;
    QFile from(source);
    ReplacingFile to(target);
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

KeptState KeepState(QFile& state, const RenderRequest& request, WorkFolder& work)
{
    if (!MarkStoppedState(state, request))
        return {};
    // povray removes the file before it writes the picture; what is open stays readable.
    const bool hasName = QFile::exists(state.fileName());
    const QString source = hasName ? state.fileName() : QString("/proc/self/fd/%1").arg(state.handle());
    if (MoveOver(source, request.StatePath()))
        return {true, QObject::tr("\n\nWhat was finished is kept: tick \"Continue previous render\" to go on from "
                                  "there.")};
    QString text =
        QObject::tr("\n\nCannot write %1, which this render could be continued from.").arg(request.StatePath()) +
        ExplainFailure(request.StatePath());
    if (hasName)
        text += QObject::tr("\n\nIt is kept as %1").arg(work.LeaveBehind(kStateFile));
    return {false, text};
}

} // namespace zelto
