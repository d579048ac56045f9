/*
 * Holds one color whose role is set by its node kind, and stores, compares and exports it. The
 * table kColorKinds ties each role to a keyword and a default color. The constructor admits only
 * kinds from that table, and the later lookups by m_kind rely on finding a row.
 */
#include "materials/nodes/surface/tdSolidColor.h"

#include "materials/nodes/PluginParamRecord.h"
#include "materials/text/CTextStream.h"
#include "materials/text/ValueText.h"

#include <algorithm>

namespace zelto {

namespace {

struct ColorKind {
    NodeKind kind;
    std::string_view keyword;
    RgbftColor prototype;
};

constexpr ColorKind kColorKinds[] = {
    {NodeKind::SolidColor, "color", {1, 1, 1}},
    {NodeKind::QuickColor, "quick_color", {1, 1, 1}},
    {NodeKind::AmbientColor, "ambient", {0.1, 0.1, 0.1}},
    {NodeKind::ReflectionColor, "reflection", {}},
    {NodeKind::AbsorptionColor, "absorption", {}},
    {NodeKind::EmissionColor, "emission", {}},
    {NodeKind::ScatteringColor, "", {}},
    {NodeKind::FadeColor, "fade_color", {}},
};

const ColorKind* FindColorKind(NodeKind kind)
{
    const ColorKind* row = std::ranges::find(kColorKinds, kind, &ColorKind::kind);
    return row == std::end(kColorKinds) ? nullptr : row;
}

} // namespace

// A kind without a row becomes SolidColor, so the lookup of m_kind succeeds from then on.
tdSolidColor::tdSolidColor(NodeKind kind) : m_kind(IsColorKind(kind) ? kind : NodeKind::SolidColor)
{
    // This happens in the body because color is declared before m_kind and is therefore
    // initialized before GetPrototype could read the kind.
    color = CTexColor(GetPrototype());
}

bool tdSolidColor::IsColorKind(NodeKind kind)
{
    return FindColorKind(kind) != nullptr;
}

const RgbftColor& tdSolidColor::GetPrototype() const
{
    return FindColorKind(m_kind)->prototype;
}

bool tdSolidColor::UsesFilterTransmit() const
{
    return m_kind != NodeKind::AmbientColor && m_kind != NodeKind::ReflectionColor;
}

bool tdSolidColor::IsEqual(const CTexData& other) const
{
    // The base comparison has to come first, as the cast needs the other node to be a
    // tdSolidColor.
    return CTexData::IsEqual(other) && color.IsEqual(static_cast<const tdSolidColor&>(other).color);
}

void tdSolidColor::Read(Stream& stream)
{
    CTexData::Read(stream);
    color.Read(stream);
}

void tdSolidColor::Write(Stream& stream) const
{
    CTexData::Write(stream);
    color.Write(stream);
}

void tdSolidColor::ExportPOVFull(CTextStream& out, int indent, const CTexData& parent) const
{
    const std::string_view keyword = FindColorKind(m_kind)->keyword;
    // A grey ambient or reflection color shrinks to a single number: 0.3, 0.3, 0.3 is written as
    // the keyword and one 0.3, while an ambient of 0.1, the default, writes nothing.
    if (!UsesFilterTransmit() && color.red == color.green && color.green == color.blue) {
        if (color.red != GetPrototype().red)
            out.Printf("{}{} {}", Indent(indent), keyword, NumberText(color.red));
        return;
    }
    const std::string text = Indent(indent) + color.ToPOV(keyword, GetPrototype());
    // In a map entry the closing bracket follows on the same line.
    if (m_kind == NodeKind::SolidColor && parent.GetKind() == NodeKind::MapEntry)
        out.WriteString(text);
    else
        WriteWithComment(out, text);
}

void tdSolidColor::GetParams(PluginParamRecord& record) const
{
    CTexData::GetParams(record);
    record.color = color;
}

void tdSolidColor::SetParams(PluginParamRecord& record)
{
    // Assigns only the RgbftColor part, so whatever else CTexColor holds stays as it was.
    static_cast<RgbftColor&>(color) = record.color;
}

} // namespace zelto
