#include "enginehost/render/RenderRequest.h"

#include "extension/link/EngineContract.h"

#include <QProcess>

namespace zelto {
namespace {

QString WithoutComment(const QString& value)
{
    return value.startsWith('"') ? value.section('"', 1, 1) : value.section(';', 0, 0).trimmed();
}

bool IsOn(const QString& value)
{
    return QStringList{"on", "true", "yes", "1"}.contains(value, Qt::CaseInsensitive);
}

void TakeLine(RenderRequest& request, const QString& line)
{
    const QString key = line.section('=', 0, 0).trimmed().toLower();
    const QString rest = line.section('=', 1).trimmed();
    const QString value = WithoutComment(rest);

    if (key == "input_file_name")
        request.scene = !rest.isEmpty() && request.folder.exists(rest) ? rest : value;
    else if (key == "output_file_name")
        request.output = value;
    else if (key == "output_to_file")
        request.writesPicture = IsOn(value);
    else if (key == "continue_trace")
        request.continues = IsOn(value);
    else if (key == "display")
        request.displays = IsOn(value);
    else if (key == "output_file_type" && value.toUpper() == "S")
        request.options << "Output_File_Type=B"; // the "system" format of Windows
    else if (key != "radiosity")                 // 3.7 refuses the option; the scene's own block switches it on
        request.options << line;

    if (key.startsWith("start_") || key.startsWith("end_"))
        request.rendersPart = true;
    if (key == "width")
        request.width = value.toInt();
    else if (key == "height")
        request.height = value.toInt();
}

} // namespace

std::optional<RenderRequest> RenderRequest::Read(const QString& command)
{
    QStringList words = QFileInfo(command).isFile() ? QStringList{command} : QProcess::splitCommand(command);
    if (words.isEmpty())
        return std::nullopt;
    QFile file(words.takeFirst());
    if (!file.open(QIODevice::ReadOnly | QIODevice::Text))
        return std::nullopt;

    RenderRequest request;
    request.folder = QFileInfo(file).absoluteDir();
    request.scene = QFileInfo(file).completeBaseName() + ".pov";
    for (const QString& line : QString::fromUtf8(file.readAll()).split('\n', Qt::SkipEmptyParts) + words)
        TakeLine(request, line);
    return request;
}

bool RenderRequest::IsPreview() const
{
    return scene == engine::kPreviewScene;
}

QString RenderRequest::PicturePath(const QString& extension) const
{
    static const QStringList kPictureExtensions{"png", "tga", "bmp", "ppm", "jpg", "jpeg", "exr", "hdr"};

    const QFileInfo named(folder, output);
    QString stem = named.absoluteFilePath();
    if (output.isEmpty() || named.isDir())
        stem = QDir(stem).filePath(QFileInfo(scene).completeBaseName());
    else if (named.suffix().compare(extension, Qt::CaseInsensitive) == 0)
        return stem;
    else if (kPictureExtensions.contains(named.suffix(), Qt::CaseInsensitive))
        stem = named.absoluteDir().filePath(named.completeBaseName());
    return stem + '.' + extension;
}

} // namespace zelto
