#include "foundation/settings/ColorScheme.h"

#include "foundation/files/Stream.h"
#include "foundation/text/Text.h"

#include <algorithm>

namespace zelto {

namespace {

struct BuiltInColor {
    std::string_view section;
    std::string_view entry;
    Color color;
};

constexpr BuiltInColor kBuiltInColors[] = {
    {"Viewports", "Background", 0x707070},
    {"Viewports", "Labels", 0xFFFFFF},
    {"Viewports", "GridMajor", 0x505050},
    {"Viewports", "GridMinor", 0x626262},
    {"Viewports", "GridAxis", 0x303030},
    {"Viewports", "GridLabels", 0xD0D0D0},
    {"Viewports", "RenderRegion", 0xFFE000},
    {"Viewports", "XAxis", 0xFF4040},
    {"Viewports", "YAxis", 0x40E040},
    {"Viewports", "ZAxis", 0x4080FF},
    {"Wireframe", "Default", 0xD0D0D0},
    {"Wireframe", "Texture", 0xFFA000},
    {"Wireframe", "BoundingBox", 0x00C0C0},
    {"Wireframe", "Light", 0xFFFF90},
    {"Wireframe", "IKChain", 0xFF60FF},
    {"Wireframe", "Camera", 0x80C0FF},
    {"Wireframe", "CameraSelected", 0xE0F0FF},
    {"Wireframe", "Selected", 0xFFFFFF},
    {"Wireframe", "Highlighted", 0xFFFE01},
    {"Wireframe", "BlobPositive", 0x60E060},
    {"Wireframe", "BlobPositiveSelected", 0xB0FFB0},
    {"Wireframe", "BlobNegative", 0xE06060},
    {"Wireframe", "BlobNegativeSelected", 0xFFB0B0},
    {"Browser", "Background", 0xF0F0F0},
    {"Browser", "Text", 0x000000},
    {"Browser", "SelectedText", 0xFFFFFF},
    {"Browser", "Camera", 0xB0D0F0},
    {"Browser", "BoundingBox", 0xA0E0E0},
    {"Browser", "CSGIntersection", 0xF0D0A0},
    {"Browser", "CSGDifference", 0xF0B0B0},
    {"Browser", "CSGUnion", 0xB0E0B0},
    {"Browser", "CSGText", 0x000000},
    {"Browser", "Group", 0xD0D0F0},
    {"Browser", "Light", 0xFFFFB0},
    {"Browser", "Object", 0xE0E0E0},
    {"Browser", "SelectedObject", 0x3060C0},
    {"Browser", "Disabled", 0xD8D8D8},
    {"Browser", "DisabledText", 0x909090},
    {"Browser", "DisabledSelected", 0x8090B0},
    {"Browser", "DisabledTextSelected", 0xD0D0D0},
    {"Browser", "ParentSelected", 0x90B0E0},
    {"Browser", "ParentSelectedText", 0x000000},
    {"Browser", "Connector", 0x808080},
    {"SweepEditor", "ControlMesh", 0x80C0FF},
    {"SweepEditor", "Nodes", 0xFFFFFF},
    {"SweepEditor", "NodesSelected", 0xFF4040},
    {"PatchEditor", "ControlMesh", 0x80C0FF},
    {"PatchEditor", "Nodes", 0xFFFFFF},
    {"PatchEditor", "NodesSelected", 0xFF4040},
    {"MeshEditor", "PointNodes", 0xFFFFFF},
    {"MeshEditor", "PointNodesSelected", 0xFF4040},
    {"MeshEditor", "EdgeNodes", 0xC0C0C0},
    {"MeshEditor", "EdgeNodesSelected", 0xFF4040},
    {"MeshEditor", "FaceNodes", 0x80C0FF},
    {"MeshEditor", "FaceNodesSelected", 0xFF4040},
    {"MeshEditor", "EdgeCreases", 0xFFA000},
    {"MeshEditor", "UVNodes", 0xFFFFFF},
    {"MeshEditor", "UVNodesSelected", 0xFF4040},
};

constexpr std::string_view kPalettePrefix = "Palette";
constexpr std::size_t kMaxPaletteColors = 255;
constexpr std::size_t kMaxColorName = 23;

template <typename Equal>
std::optional<std::size_t> IndexOf(std::string_view section, std::string_view entry, Equal equal)
{
    for (std::size_t i = 0; i < std::size(kBuiltInColors); ++i) {
        if (equal(kBuiltInColors[i].entry, entry) && equal(kBuiltInColors[i].section, section))
            return i;
    }
    return std::nullopt;
}

std::optional<Color> ReadColor(Stream& stream)
{
    int32_t red = 0, green = 0, blue = 0;
    if (!stream.ReadLong(red) || !stream.ReadLong(green) || !stream.ReadLong(blue))
        return std::nullopt;
    return MakeRGB(red, green, blue);
}

/// Moves to the next section that is named "head:tail".
bool NextColorSection(Stream& stream, std::string& head, std::string& tail)
{
    for (std::string name; stream.NextSection(name, true); stream.ReadLine(true)) {
        if (const auto colon = name.find(':'); colon != std::string::npos) {
            head = Trim(name.substr(0, colon));
            tail = Trim(name.substr(colon + 1));
            stream.ReadLine(true);
            return true;
        }
    }
    return false;
}

std::string TitleCase(std::string_view text)
{
    std::string title;
    for (const std::string& word : Split(text, " ")) {
        const std::string first = FirstCharacters(word, 1);
        if (!title.empty())
            title += ' ';
        title += ToUpper(first) + ToLower(word.substr(first.size()));
    }
    return title;
}

std::optional<std::vector<std::string>> ListNames(std::string_view colorFile, bool ofPalettes)
{
    Stream stream;
    if (!stream.Open(colorFile, StreamMode::Read))
        return std::nullopt;
    std::vector<std::string> names;
    for (std::string head, tail; NextColorSection(stream, head, tail);) {
        const std::string name = TitleCase(ofPalettes ? tail : head);
        if (EqualNoCase(head, kPalettePrefix) == ofPalettes && std::ranges::find(names, name) == names.end())
            names.push_back(name);
    }
    return names;
}

} // namespace

ColorScheme::ColorScheme()
{
    for (const BuiltInColor& entry : kBuiltInColors)
        m_colors.push_back(entry.color);
}

std::optional<ColorScheme> ColorScheme::Load(std::string_view colorFile, std::string_view name)
{
    Stream stream;
    stream.Open(colorFile, StreamMode::Read);
    std::optional<ColorScheme> scheme;
    for (std::string head, section; NextColorSection(stream, head, section);) {
        if (!EqualNoCase(head, name))
            continue;
        if (!scheme)
            scheme.emplace();
        for (std::string entry; !stream.AtSection(); stream.ReadLine(true)) {
            stream.ReadStr(entry);
            const auto index = IndexOf(section, entry, EqualNoCase);
            if (const auto color = ReadColor(stream); color && index)
                scheme->m_colors[*index] = *color;
        }
    }
    return scheme;
}

Color ColorScheme::Get(std::string_view section, std::string_view entry) const
{
    const auto index = IndexOf(section, entry, std::equal_to());
    return index ? m_colors[*index] : kNoColor;
}

ColorTable ColorTable::Load(std::string_view colorFile, std::string_view name)
{
    ColorTable table;
    Stream stream;
    stream.Open(colorFile, StreamMode::Read);
    if (!stream.FindSection(std::string(kPalettePrefix).append(":").append(name)))
        return table;

    while (stream.ReadLine(true) && !stream.AtSection()) {
        if (ToUpper(Trim(stream.GetLine())).starts_with("NUMCOLUMNS")) {
            stream.SkipToken();
            stream.ReadLong(table.columns);
            table.columns = std::clamp<int>(table.columns, 1, kMaxPaletteColors);
        } else if (const auto color = ReadColor(stream)) {
            if (table.colors.size() == kMaxPaletteColors)
                table.colors.pop_back();
            table.colors.push_back({FirstCharacters(stream.GetQuotedString(), kMaxColorName), *color});
        }
    }
    return table;
}

std::optional<std::vector<std::string>> ListSchemesOf(std::string_view colorFile)
{
    return ListNames(colorFile, false);
}

std::optional<std::vector<std::string>> ListPalettesOf(std::string_view colorFile)
{
    return ListNames(colorFile, true);
}

} // namespace zelto
