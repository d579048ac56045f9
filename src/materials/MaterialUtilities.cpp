#include "materials/MaterialUtilities.h"

#include "foundation/QtText.h"
#include "foundation/Text.h"
#include "foundation/files/FileSelector.h"
#include "foundation/files/Paths.h"
#include "foundation/settings/GlobalState.h"
#include "imaging/ColorMap.h"
#include "materials/text/CTextStream.h"
#include "materials/text/PovText.h"

#include <QDir>
#include <QRegularExpression>

namespace zelto {

namespace {

constexpr const char* kImageTypes[] = {"gif", "tga", "iff", "ppm", "pgm", "png", "sys", "jpg"};
constexpr const char* kPatternTypes[] = {"agate",     "bozo",         "crackle", "gradient", "granite",     "leopard",
                                         "fractal",   "marble",       "onion",   "radial",   "spiral1",     "spiral2",
                                         "spotted",   "wood",         "bumps",   "ripples",  "dents",       "waves",
                                         "wrinkles",  "quilted",      "average", "boxed",    "cylindrical", "planar",
                                         "spherical", "density_file", "cells",   "facets",   "slope"};

int IndexNoCase(std::span<const char* const> names, std::string_view name)
{
    for (size_t i = 0; i < names.size(); ++i)
        if (qstrnicmp(name.data(), qsizetype(name.size()), names[i]) == 0)
            return int(i);
    return -1;
}

} // namespace

std::vector<const CTreeItem*> CollectItemsInFolders(const CTreeItem& item, NodeKind kind)
{
    std::vector<const CTreeItem*> items;
    if (item.GetKind() == kind)
        items.push_back(&item);
    if (item.GetKind() == NodeKind::Root)
        for (const TreeItemPtr& child : item.GetChildren())
            std::ranges::copy(CollectItemsInFolders(*child, kind), std::back_inserter(items));
    return items;
}

std::vector<const CTreeItem*> CollectMaterials(const CTreeItem& item)
{
    return CollectItemsInFolders(item, NodeKind::Material);
}

void WriteColorMapText(CTextStream& out, int indent, const CTexData& node, const ColorMap& map)
{
    node.WriteWithComment(out, Indent(indent) + "color_map");
    out.Printf("\n{}{{\n", Indent(indent));
    for (const ColorMapEntry& entry : map.entries)
        out.Printf("{}[ {}  rgbft <{}, {}, {}, {}, {}> ]\n", Indent(indent + 1), NumberText(entry.GetPosition()),
                   NumberText(entry.GetRed()), NumberText(entry.GetGreen()), NumberText(entry.GetBlue()),
                   NumberText(entry.GetFilter()), NumberText(entry.GetTransmit()));
    out.Printf("{}}}", Indent(indent));
}

std::string ResolveNodeFileName(FileSelector& files, NodeKind kind, const std::string& name)
{
    switch (kind) {
        using enum NodeKind;
    case TexturemapNoisePattern:
    case ColormapNoisePattern:
    case PigmentmapNoisePattern:
    case NormalmapNoisePattern:
    case NormalNoisePattern:
    case DensityNoisePattern:
    case DensitymapNoisePattern: return files.ResolveFile(FileKind::Density, name);
    case Materialmap:
    case Imagemap:
    case ColormapImagePattern:
    case PigmentmapImagePattern:
    case NormalmapImagePattern:
    case TexturemapImagePattern: return files.ResolveFile(FileKind::ImageMap, name);
    case Bumpmap: return files.ResolveFile(FileKind::BumpMap, name);
    default: return {};
    }
}

int ImageTypeFromFileName(std::string_view name)
{
    const int type = IndexNoCase(kImageTypes, GetExtension(name));
    return type >= 0 ? type : IndexNoCase(kImageTypes, "sys");
}

int PatternTypeFromName(std::string_view name)
{
    return IndexNoCase(kPatternTypes, name);
}

int GetWireResolution(const GlobalState& state)
{
    return state.WireframeDivs[WireDivs::Sphere];
}

std::vector<std::string> SplitText(std::string_view text, std::string_view separator)
{
    const std::string trimmed(Trim(text));
    std::vector<std::string> parts;
    for (size_t start = 0, end = 0; !trimmed.empty() && end != std::string::npos; start = end + separator.size()) {
        end = separator.empty() ? std::string::npos : trimmed.find(separator, start);
        parts.push_back(trimmed.substr(start, end - start));
    }
    return parts;
}

std::string NormalizeLineEnds(std::string_view text)
{
    static const QRegularExpression lineEnd("\r\n?|\n");
    return ToQString(Trim(text)).replace(lineEnd, "\r\n").toStdString();
}

std::string ChangeFileExtension(std::string_view path, std::string_view extension)
{
    return SetExtension(path, extension.substr(extension.starts_with('.') ? 1 : 0));
}

bool CreateFolderPath(const std::string& path)
{
    return QDir().mkpath(ToQString(path).trimmed().replace('\\', '/'));
}

} // namespace zelto
