#include "povray/preview/PreviewFiles.h"

#include "extension/link/EngineContract.h"
#include "foundation/files/HomeFolder.h"
#include "foundation/files/Paths.h"
#include "foundation/files/ReplacingFile.h"
#include "foundation/files/Stream.h"
#include "foundation/text/QtText.h"
#include "materials/CTexFabrik.h"
#include "materials/CTextureDoc.h"
#include "materials/nodes/structure/tdMaterial.h"
#include "povray/export/Banners.h"

#include <QFile>
#include <QFileInfo>
#include <fmt/format.h>

namespace zelto {

namespace {

constexpr char kIniFile[] = "POVTXTR2.INI";
constexpr char kIdentifier[] = "PreviewTexture";
/// As in a new scene. Ahead of the material, since POV-Ray converts its pictures as it reads them.
constexpr char kGamma[] = "global_settings { assumed_gamma 1.8 }\n";

std::optional<QByteArray> ReadText(const std::string& folder, std::string_view name)
{
    QFile file(ToQString(FindFileNoCase(folder, name)));
    if (file.fileName().isEmpty() || !file.open(QIODevice::ReadOnly | QIODevice::Text))
        return std::nullopt;
    return file.readAll();
}

TreeItemPtr MakePreviewMaterial(const CTreeItem& item)
{
    TreeItemPtr material = item.Clone();
    if (item.GetKind() != NodeKind::Material) {
        const TreeItemPtr texture = std::exchange(material, CTexFabrik::CreateItem(NodeKind::Material));
        material->AddChild(texture);
    }
    auto& node = static_cast<tdMaterial&>(material->GetData());
    node.SetName(kIdentifier);
    node.mesh2 = false;
    return material;
}

std::string MakeScene(const PreviewRequest& request, const QByteArray& baseScene, const FileResolver& resolveFile)
{
    const PreviewSettings& settings = request.settings;
    return fmt::format("//\n// Base scene for Texture Preview\n{}//\n"
                       "// Avoid adding any include files to this scene. The rendering of\n"
                       "// this file must fly!\n//\n{}"
                       "{}\n\n{}{}{}\n\nobject {{ Preview{} }}\n\n\n",
                       kGeneratedBy, kGamma,
                       CTextureDoc::WriteMaterialPOV(*MakePreviewMaterial(request.item), {.resolveFile = resolveFile}),
                       baseScene.toStdString(), settings.floor ? "\nobject { Floor }\n" : "",
                       settings.wall ? "\nobject { Backdrop }\n" : "", settings.object);
}

/// Empty for a path that no line can hold.
std::string MakeOutputLines(const std::string& picturePath)
{
    const QString path = QFileInfo(ToQString(picturePath)).absoluteFilePath();
    const bool needsQuotes = path.contains(';');
    if (picturePath.empty() || path.contains('\n') || path.contains('\r') || (needsQuotes && path.contains('"')))
        return {};
    return fmt::format("\nOutput_to_File=On\nOutput_File_Type=n\nOutput_File_Name={0}{1}{0}\n", needsQuotes ? "\"" : "",
                       path.toStdString());
}

std::string MakeIni(const PreviewRequest& request, const QByteArray& iniTemplate)
{
    QByteArrayList lines = iniTemplate.split('\n');
    for (QByteArray& line : lines) {
        if (line.startsWith("Width"))
            line = "Width=" + QByteArray::number(kThumbnailSize);
        else if (line.startsWith("Height"))
            line = "Height=" + QByteArray::number(kThumbnailSize);
        else if (line.startsWith("Display"))
            line = "Display=Off";
    }
    return lines.join('\n').toStdString() + MakeOutputLines(request.picturePath);
}

bool IsTexture(const CTreeItem& item)
{
    return IsAmong(item.GetKind(), kinds::kBlockTextures);
}

} // namespace

std::optional<std::string> WritePreviewFiles(const std::string& homeFolder, const std::string& outputFolder,
                                             const PreviewRequest& request, const FileResolver& resolveFile)
{
    const std::optional<QByteArray> iniTemplate = ReadText(homeFolder, home::kPreviewIni);
    const QByteArray baseScene = ReadText(homeFolder, home::kPreviewScene).value_or(QByteArray());
    const std::string folder = AddBackslash(outputFolder);
    if (!iniTemplate || !ReplaceFile(folder + engine::kPreviewScene, MakeScene(request, baseScene, resolveFile)) ||
        !ReplaceFile(folder + kIniFile, MakeIni(request, *iniTemplate)))
        return std::nullopt;
    return folder + kIniFile;
}

std::vector<std::string> ReadPreviewObjects(const std::string& programIniFile)
{
    std::vector<std::string> names;
    Stream ini;
    if (ini.Open(programIniFile, StreamMode::Read) && ini.FindSection("PreviewObjects"))
        while (ini.ReadLine() && !ini.AtSection())
            if (std::string name = Trim(ini.GetLine().substr(0, ini.GetLine().find(';'))); !name.empty())
                names.push_back(std::move(name));
    return names;
}

const CTreeItem* FindItemToPreview(const CTextureModel& model, bool previewNextParent)
{
    std::optional<CTreePosition> position = model.GetCurrentPosition();
    const CTreeItem* material = position ? model.GetMaterialAt(*position) : nullptr;
    if (!material)
        return nullptr;
    while (previewNextParent && &model.GetItemAt(*position) != material && !IsTexture(model.GetItemAt(*position)))
        position->GoUp();
    const CTreeItem& item = model.GetItemAt(*position);
    return IsTexture(item) && &model.GetParentItemAt(*position) != material ? &item : material;
}

} // namespace zelto
