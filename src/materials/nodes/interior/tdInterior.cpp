/*
 * Writes the interior block and reads its record. The refraction appears only when it differs from
 * the prototype, while caustics, dispersion and fading follow their switches and are then written
 * even at their defaults.
 */
#include "materials/nodes/interior/tdInterior.h"

#include "materials/text/CTextStream.h"
#include "materials/text/ValueText.h"

#include <algorithm>

namespace zelto {

namespace {

/// POV-Ray refuses fewer.
constexpr int kMinDispersionSamples = 2;

} // namespace

void tdInterior::ExportPOVFull(CTextStream& out, int indent, const CTexData&) const
{
    TextLines lines;
    lines.AddChanged("ior", values, &InteriorValues::ior);
    if (values.causticsOn)
        lines.Add("caustics", values.caustics);
    if (values.dispersionOn) {
        lines.Add("dispersion", values.dispersion);
        // A record from before dispersion leaves 0 samples here, which becomes 2 in the text while
        // the node keeps its 0.
        lines.Add("dispersion_samples ", std::max(values.dispersionSamples, kMinDispersionSamples));
    }
    if (values.fadeOn) {
        lines.Add("fade_distance", values.fadeDistance);
        lines.Add("fade_power", values.fadePower);
    }
    WriteBlockHead(out, indent, "interior");
    lines.Write(out, indent + 1, true);
    ExportChildrenBelow(out, indent + 1);
    WriteBlockEnd(out, indent);
}

void tdInterior::Read(Stream& stream)
{
    // So they stay in a record from before there was dispersion.
    values.dispersion = 0;
    values.dispersionSamples = 0;
    // Must come after the zeros: it overwrites them where the record has the fields, and otherwise
    // leaves them instead of the prototype's 1 and 7.
    ValueNode::Read(stream);
}

} // namespace zelto
