/*
 * Compares, stores and writes out a halo, which is a struct of values plus a color map. In the
 * stream the map lies between the base's part and the values, so `Read` and `Write` go around
 * `ValueNode` and call the steps themselves. The text is built as an ordinary block, but inside a
 * comment.
 */
#include "materials/nodes/interior/tdHalo.h"

#include "materials/MaterialUtilities.h"
#include "materials/nodes/Keywords.h"
#include "materials/text/CTextStream.h"
#include "materials/text/ValueText.h"

namespace zelto {

namespace {

TextLines ValueLines(const HaloValues& values)
{
    using V = HaloValues;
    TextLines lines;
    // A number without a keyword adds no line, which also keeps a lone "_mapping" out of the text.
    const auto addKeyword = [&](std::string_view keyword, std::string_view ending = {}) {
        if (!keyword.empty())
            lines.Add(std::string(keyword).append(ending));
    };
    addKeyword(KeywordOf(kHaloTypeNames, values.haloType));
    addKeyword(KeywordOf(kHaloFunctionNames, values.densityFunction));
    lines.AddChanged("max_value", values, &V::maxValue);
    lines.AddChanged("exponent", values, &V::exponent);
    addKeyword(KeywordOf(kHaloMappingNames, values.mapping), "_mapping");
    // The type is written as its number, with the name behind it for the reader: `MieHazy` gives
    // "dust_type 2". The default, `Isotropic`, is left out.
    if (values.dustType != V().dustType)
        lines.Add(fmt::format("dust_type {} // {} scattering", int(values.dustType),
                              KeywordOf(kScatteringNames, values.dustType)));
    // Only this kind of scattering has an eccentricity; it is written even at its default.
    if (values.dustType == ScatteringType::HenyeyGreenstein)
        lines.Add("eccentricity", values.eccentricity);
    lines.AddChanged("samples", values, &V::samples);
    lines.AddChanged("aa_level", values, &V::aaLevel);
    lines.AddChanged("aa_threshold", values, &V::aaThreshold);
    lines.AddChanged("jitter", values, &V::jitter);
    return lines;
}

} // namespace

bool tdHalo::IsEqual(const CTexData& other) const
{
    return ValueNode::IsEqual(other) && colorMap.IsEqual(static_cast<const tdHalo&>(other).colorMap);
}

void tdHalo::Read(Stream& stream)
{
    // `ValueNode::Read` would fetch the values right here, where the stream still holds the color
    // map.
    CTexData::Read(stream);
    colorMap.Load(stream);
    ReadValues(stream, values);
}

void tdHalo::Write(Stream& stream) const
{
    CTexData::Write(stream);
    colorMap.Save(stream);
    WriteValues(stream, values);
}

void tdHalo::ExportPOVFull(CTextStream& out, int indent, const CTexData&) const
{
    constexpr int kPositionWidth = 6;

    WriteAsComment(out, indent, "\nDue to the changes in POV-Ray 3.1 halo is no longer available.",
                   [&](CTextStream& text) {
                       // From here on all text must go to `text`, the stream that `WriteAsComment`
                       // hands in, and not to `out`.
                       WriteBlockHead(text, indent, "halo");
                       ValueLines(values).Write(text, indent + 1, true);
                       text.Printf("\n{0}color_map\n{0}{{", Indent(indent + 1));
                       for (const ColorMapEntry& entry : colorMap.entries)
                           text.Printf("\n{}{}", Indent(indent + 2), ColorMapEntryText(entry, kPositionWidth));
                       WriteBlockEnd(text, indent + 1);
                       ExportChildrenBelow(text, indent + 1);
                       WriteBlockEnd(text, indent);
                   });
}

void tdHalo::GetParams(PluginParamRecord& record) const
{
    // The plugin sees the color map too, cut to the record's size, though nothing it changes comes
    // back.
    ValueNode::GetParams(record);
    ColorMapToParams(colorMap, record);
}

} // namespace zelto
