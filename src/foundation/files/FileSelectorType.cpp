#include "foundation/files/FileSelectorType.h"

#include "foundation/files/FileKind.h"
#include "foundation/files/HomeFolder.h"
#include "foundation/files/Paths.h"
#include "foundation/files/PovIncludeFolder.h"
#include "foundation/settings/GlobalState.h"
#include "foundation/settings/RegistryKey.h"
#include "foundation/text/Text.h"

#include <algorithm>
#include <fmt/format.h>
#include <fmt/ranges.h>

namespace zelto {

namespace {

constexpr char kPovImages[] = "tga bmp png jpg jpeg gif iff pgm ppm tif tiff exr hdr";
constexpr char kPovHeightImages[] = "tga bmp png jpg jpeg gif iff pgm ppm tif tiff exr hdr pot";

struct KindDefaults {
    int id;
    const char* name;
    const char* extensions;
    const char* subFolder; ///< Of the home folder; null where the folder lies elsewhere.
};

constexpr KindDefaults kKinds[] = {
    {FileKind::Scene, "Scenes", "mdl", nullptr},
    {FileKind::ImageMap, "Image Maps", kPovImages, home::kMaps},
    {FileKind::BumpMap, "Bump Maps", kPovImages, home::kMaps},
    {FileKind::HeightField, "Height Fields", kPovHeightImages, home::kMaps},
    {FileKind::UserDefinedObject, "User-Defined Objects", "udo", home::kUserObjects},
    {FileKind::TriangleMesh, "Triangle Meshes", "raw", home::kTriangles},
    {FileKind::Blob, "Blobs", "blb", home::kBlobs},
    {FileKind::Backdrop, "Backdrops", "tga bmp png jpg jpeg", home::kMaps},
    {FileKind::TrueTypeFont, "TrueType Fonts", "ttf", home::kFonts},
    {FileKind::Include, "Include Files", "inc", nullptr},
    {FileKind::Object, "Objects", "mdl", nullptr},
    {FileKind::TextureLibrary, "Texture Libraries", "ztx", home::kLibraries},
    {FileKind::Density, "Density", "df3", home::kMaps},
};

std::string MakeFilter(std::string_view description, const std::vector<std::string>& extensions)
{
    return fmt::format("{0} (*.{1})|*.{1}|", description, fmt::join(extensions, ";*."));
}

} // namespace

FileSelectorType::FileSelectorType(int id, const GlobalState& state) : id(id)
{
    SetDefaults(state);
}

FileSelectorType::FileSelectorType(int id, PluginId plugin, std::string description, std::string extension,
                                   const GlobalState& state)
    : id(id), plugin(plugin), name(description), description(std::move(description)), extension(std::move(extension))
{
    SetDefaults(state);
}

std::vector<int> FileSelectorType::BuiltInIds()
{
    std::vector<int> ids;
    for (const KindDefaults& kind : kKinds)
        ids.push_back(kind.id);
    return ids;
}

void FileSelectorType::SetDefaults(const GlobalState& state)
{
    std::vector<std::string> extensions{extension};
    folder = state.HomeFolder;
    if (const auto kind = std::ranges::find(kKinds, id, &KindDefaults::id); kind != std::end(kKinds)) {
        name = description = kind->name;
        extensions = Split(kind->extensions, " ");
        if (kind->subFolder)
            folder += kind->subFolder;
        else if (id != FileKind::Include)
            folder = state.ModelPath;
        else if (const std::string found = FindPovIncludeFolder(); !found.empty())
            folder = found;
    }
    extension = extensions.front();
    filter = MakeFilter(description, extensions);
    lastFolder = searchPath = folder;
}

std::string FileSelectorType::SettingsPath() const
{
    return RegistryKeyPath(plugin ? "File Selector (Plugins)\\" + plugin->ToString() : "File Selector\\" + name);
}

bool FileSelectorType::Load(RegistryKey& key)
{
    key.ReadString("Filter", filter);
    key.ReadString("Ext", extension);
    key.ReadString("Search", searchPath);
    if (!key.ReadString("Dir", folder))
        return false;
    lastFolder = folder = AddBackslash(folder);
    return true;
}

void FileSelectorType::Save() const
{
    RegistryKey key;
    if (!key.Create(SettingsPath()))
        return;
    if (plugin)
        key.WriteBinary("UID", plugin->bytes.data(), plugin->bytes.size());
    else
        key.WriteDword("TypeID", id);
    key.WriteString("Filter", filter);
    key.WriteString("Ext", extension);
    key.WriteString("Dir", lastFolder);
    key.WriteString("Search", searchPath);
}

std::vector<std::string> FileSelectorType::NameFilters() const
{
    std::vector<std::string> filters;
    const auto parts = Split(filter, "|");
    for (std::size_t i = 0; i + 1 < parts.size(); i += 2) {
        const std::string text = Trim(parts[i].substr(0, parts[i].find('(')));
        filters.push_back(fmt::format("{} ({})", text, fmt::join(Split(parts[i + 1], "; "), " ")));
    }
    return filters;
}

std::string FileSelectorType::WithExtension(const std::string& path) const
{
    std::vector<std::string> patterns = Split(filter, "|; ");
    patterns.push_back("*." + extension);
    const std::string lower = ToLower(path);
    const auto fits = [&](const std::string& each) {
        return each.starts_with("*.") && lower.ends_with(ToLower(each.substr(1)));
    };
    return extension.empty() || std::ranges::any_of(patterns, fits) ? path : path + '.' + extension;
}

std::vector<std::string> FileSelectorType::SearchFolders() const
{
    return Split(searchPath, ";");
}

} // namespace zelto
