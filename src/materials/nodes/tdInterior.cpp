/*
 * Keeps the refraction, caustics, dispersion and fading of an interior and moves them between
 * streams, plugin records and POV-Ray code. Read and Write have to keep the same field order, with
 * dispersion last because older streams do not have it. Fade color and media are child nodes,
 * which export writes after the node's own values.
 */
#include "materials/nodes/tdInterior.h"

#include "materials/nodes/PluginParamRecord.h"
#include "materials/nodes/RecordFields.h"
#include "materials/text/CTextStream.h"
#include "materials/text/PovText.h"

namespace zelto {

namespace {

constexpr int kDispersionVersion = 67;

} // namespace

std::vector<NodeKind> tdInterior::CollectChildKinds(NodeKind) const
{
    std::vector<NodeKind> kinds;
    // There is at most one fade color, while media may repeat and so are offered without a check.
    AddChildKindIfAbsent(NodeKind::FadeColor, kinds);
    kinds.push_back(NodeKind::Media);
    return kinds;
}

int tdInterior::ChildInsertIndex(const CTreeData& child, NodeKind) const
{
    return child.GetKind() == NodeKind::FadeColor ? 0 : kAppend;
}

void tdInterior::ExportPOVFull(CTextStream& out, int indent, const CTexData&) const
{
    WriteBlockHead(out, indent, "interior");
    out.WriteLine();
    // Refraction has no switch and is left out at its default. The other groups go by their flags,
    // so they are written even with default numbers.
    if (values.ior != InteriorValues().ior)
        WriteValueLine(out, indent + 1, "ior", values.ior);
    if (values.causticsOn)
        WriteValueLine(out, indent + 1, "caustics", values.caustics);
    if (values.dispersionOn) {
        WriteValueLine(out, indent + 1, "dispersion", values.dispersion);
        out.Printf("{}dispersion_samples  {}\n", Indent(indent + 1), values.dispersionSamples);
    }
    if (values.fadeOn) {
        WriteValueLine(out, indent + 1, "fade_distance", values.fadeDistance);
        WriteValueLine(out, indent + 1, "fade_power", values.fadePower);
    }
    ExportChildLines(out, indent + 1);
    out.Printf("{}}}", Indent(indent));
}

bool tdInterior::IsEqual(const CTexData& other) const
{
    return CTexData::IsEqual(other) && values.IsEqual(static_cast<const tdInterior&>(other).values);
}

void tdInterior::Read(Stream& stream)
{
    CTexData::Read(stream);
    InteriorValues& v = values;
    ReadFields(stream, v.ior, v.causticsOn, v.caustics, v.fadeOn, v.fadeDistance, v.fadePower);
    // With an older stream the dispersion fields keep the values they had before the read.
    if (stream.GetVersion() >= kDispersionVersion)
        ReadFields(stream, v.dispersionOn, v.dispersion, v.dispersionSamples);
}

void tdInterior::Write(Stream& stream) const
{
    CTexData::Write(stream);
    const InteriorValues& v = values;
    WriteFields(stream, v.ior, v.causticsOn, v.caustics, v.fadeOn, v.fadeDistance, v.fadePower);
    WriteFields(stream, v.dispersionOn, v.dispersion, v.dispersionSamples);
}

void tdInterior::GetParams(PluginParamRecord& record) const
{
    CTexData::GetParams(record);
    record.interior = values;
}

void tdInterior::SetParams(const PluginParamRecord& record)
{
    // Unlike in tdFinish, the values are taken whole, whatever version the record has.
    values = record.interior;
}

} // namespace zelto
