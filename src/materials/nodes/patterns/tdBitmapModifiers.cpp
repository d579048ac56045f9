/*
 * Holds a picture with its mapping options and writes them as text for all nodes that name a
 * picture. WriteBitmapLines is the common core: it asks the node's kind which options POV-Ray
 * would take and leaves the others out, though the node keeps them. The derived nodes reach it
 * through WriteBitmapBlock or call it inside blocks of their own. Values exchanged with a plugin
 * record pass through one helper in both directions.
 */
#include "materials/nodes/patterns/tdBitmapModifiers.h"

#include "materials/MaterialUtilities.h"
#include "materials/nodes/Keywords.h"
#include "materials/nodes/MappingOutlines.h"
#include "materials/nodes/PluginParamRecord.h"
#include "materials/text/CTextStream.h"
#include "materials/text/ValueText.h"

#include <algorithm>

namespace zelto {

namespace {

using enum NodeKind;

std::string_view FileKeyword(const BitmapValues& values)
{
    // Records have no numbers for these, and hold them as "sys".
    static constexpr std::string_view kLaterTypes[] = {"jpeg", "tiff", "exr", "hdr"};
    // A type stored as Sys is looked up again by the file name, and only the four later types may
    // replace it.
    if (values.fileType == ImageType::Sys) {
        if (const std::string_view byName = ImageKeywordOf(values.fileName);
            std::ranges::count(kLaterTypes, byName) > 0)
            return byName;
    }
    const std::string_view stored = KeywordOf(kImageTypeNames, values.fileType);
    // A stored type without a keyword falls back to "sys", so the line never lacks its type.
    return stored.empty() ? "sys" : stored;
}

void AddPaletteLines(TextLines& lines, std::string_view keyword, bool allOn, double all,
                     const std::vector<BitmapIndexValue>& entries)
{
    // One amount for all colors replaces the single entries, which are then not written.
    if (allOn)
        return lines.Add(fmt::format("{} all", keyword), all);
    // Entries whose index lies at or beyond the number of palette slots are passed over.
    for (const auto& [index, value] : entries)
        if (index < int(std::tuple_size_v<PaletteSlots>))
            lines.Add(fmt::format("{} {},", keyword, index), value);
}

// Image maps take only what POV-Ray knows; the other pictures pass over the rest.

bool TakesMapType(NodeKind kind, MapType type)
{
    return kind != Imagemap || type == MapType::Spherical || type == MapType::Cylindrical || type == MapType::Toroidal;
}

bool TakesInterpolation(NodeKind kind, int interpolation)
{
    // An image map with interpolation 5 gets no such line, while a bump map with the same value
    // does.
    return kind != Imagemap || (interpolation >= 2 && interpolation <= 4);
}

/// With one amount at most for each color of a palette, in their order.
BitmapValues AsPluginsHoldIt(BitmapValues values)
{
    values.filters = FromPaletteSlots(ToPaletteSlots(values.filters));
    values.transmits = FromPaletteSlots(ToPaletteSlots(values.transmits));
    return values;
}

} // namespace

void tdBitmapModifiers::SetFile(std::string name)
{
    // The type must be read first, since the name is moved away on the next line.
    values.fileType = ImageType(ImageTypeFromFileName(name));
    values.fileName = std::move(name);
}

bool tdBitmapModifiers::IsEqual(const CTexData& other) const
{
    // The cast checks nothing itself, so the comparison of the base has to come first and end the
    // test for a node that differs.
    return tdMap::IsEqual(other) && AreEqual(values, static_cast<const tdBitmapModifiers&>(other).values);
}

void tdBitmapModifiers::ExportPOVFull(CTextStream& out, int indent, const CTexData&) const
{
    // The result tells whether the first line has been begun, and so whether the file must go
    // below it.
    WriteBitmapLines(out, indent, WriteWithComment(out, Indent(indent)));
}

void tdBitmapModifiers::WriteBitmapLines(CTextStream& out, int indent, bool lineStarted) const
{
    // What these conditions leave out, POV-Ray refuses.
    const bool hasColors = GetKind() == Imagemap || GetKind() == BitmapModifiers;

    TextLines lines;
    lines.Add(fmt::format("{}   {}", FileKeyword(values), GetQuotedFilePath()));
    if (values.mapType != MapType::Planar && TakesMapType(GetKind(), values.mapType))
        lines.Add("map_type", int(values.mapType));
    if (values.once)
        lines.Add("once");
    // The switch and the number are separate values: 0 counts as off even when the switch is on.
    if (values.interpolateOn && values.interpolation != 0 && TakesInterpolation(GetKind(), values.interpolation))
        lines.Add("interpolate", values.interpolation);
    if (hasColors) {
        AddPaletteLines(lines, "filter", values.filterAllOn, values.filterAll, values.filters);
        AddPaletteLines(lines, "transmit", values.transmitAllOn, values.transmitAll, values.transmits);
    }
    if (GetKind() == Bumpmap && values.useIndex)
        lines.Add("use_index");
    lines.Write(out, indent, lineStarted);
}

void tdBitmapModifiers::WriteBitmapBlock(CTextStream& out, int indent, std::string_view keyword, int linesIndent) const
{
    // The depth of the lines is given apart from that of the block, as image_pattern sets them two
    // deeper and image_map only one.
    WriteBlockHead(out, indent, keyword);
    WriteBitmapLines(out, linesIndent);
    WriteBlockEnd(out, indent);
}

Upright tdBitmapModifiers::GetUpright() const
{
    // Every mapping that wraps the picture around an axis needs the mirrored turn; a flat picture
    // stays as it is.
    return values.mapType == MapType::Planar ? Upright::AsBuilt : Upright::TurnedPicture;
}

void tdBitmapModifiers::AddMappingWire(std::vector<WireShape>& shapes, int wireResolution) const
{
    if (auto outline = MakeOutline(values.mapType, wireResolution))
        shapes.push_back(std::move(*outline));
}

void tdBitmapModifiers::GetParams(PluginParamRecord& record) const
{
    tdMap::GetParams(record);
    record.picture = AsPluginsHoldIt(values);
}

void tdBitmapModifiers::SetParams(PluginParamRecord& record)
{
    values = AsPluginsHoldIt(record.picture);
    tdMap::SetParams(record);
}

} // namespace zelto
