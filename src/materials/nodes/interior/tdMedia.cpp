/*
 * Writes a media block: the sampling values first, then absorption and emission, the scattering
 * block, and the remaining children. Numbers that POV-Ray would not take are limited on the way
 * out only. `hasItems` follows whether something already stands in the block, which decides about
 * an extra line break before the children.
 */
#include "materials/nodes/interior/tdMedia.h"

#include "materials/nodes/Keywords.h"
#include "materials/text/CTextStream.h"
#include "materials/text/ValueText.h"

#include <algorithm>

namespace zelto {

namespace {

using enum NodeKind;

constexpr NodeKind kColors[] = {AbsorptionColor, EmissionColor, ScatteringColor};
/// POV-Ray refuses 1.
constexpr double kMaxConfidence = 0.9999;
/// With more, POV-Ray gives up in the middle of the render.
constexpr int kMaxIntervals = 256;

// Takes the values as a copy, so the limits below reach the text but not the node.
TextLines SamplingLines(MediaValues values)
{
    const MediaValues prototype;
    values.confidence = std::clamp(values.confidence, 0.0, kMaxConfidence);
    // 0 intervals become 1, and 1000 become 256.
    values.intervals = std::clamp(values.intervals, 1, kMaxIntervals);
    // POV-Ray refuses a minimum below 1, and a maximum below the minimum.
    values.samplesMinimum = std::max(values.samplesMinimum, 1);
    // Needs the minimum already raised: 0 and 0 become 1 and 1, while in the other order the
    // maximum would stay at 0.
    values.samplesMaximum = std::max(values.samplesMaximum, values.samplesMinimum);
    TextLines lines;
    lines.AddChanged("intervals", values, &MediaValues::intervals);
    // One keyword carries both numbers, so a change to either writes the pair.
    if (values.samplesMinimum != prototype.samplesMinimum || values.samplesMaximum != prototype.samplesMaximum)
        lines.Add(fmt::format("samples {},{}", values.samplesMinimum, values.samplesMaximum));
    lines.AddChanged("confidence", values, &MediaValues::confidence);
    // The variance is written as a fraction, 0.01 as 1.0 over 100. A zero can't be inverted, and a
    // reciprocal that prints as zero would leave a division by zero in the text, so these are
    // written directly.
    if (values.variance == 0 || IsWrittenAsZero(1 / values.variance))
        lines.Add("variance", values.variance);
    else if (values.variance != prototype.variance)
        lines.Add("variance 1.0/" + NumberText(1 / values.variance));
    lines.AddChanged("ratio", values, &MediaValues::ratio);
    return lines;
}

} // namespace

ChildRules tdMedia::GetChildRules(NodeKind) const
{
    return {AbsorptionColor, EmissionColor, ScatteringColor, {Density, ChildSlot::kAnyNumber}};
}

void tdMedia::ExportPOVFull(CTextStream& out, int indent, const CTexData&) const
{
    WriteBlockHead(out, indent, "media");
    const TextLines sampling = SamplingLines(values);
    sampling.Write(out, indent + 1, true);
    bool hasItems = !sampling.IsEmpty();
    // The scattering color is missing here because it belongs inside the scattering block.
    for (const NodeKind color : {AbsorptionColor, EmissionColor}) {
        if (HasChild(color)) {
            out.WriteLine();
            hasItems = ExportChildOfKind(out, indent + 1, color);
        }
    }
    // A file may hold a type that has no keyword; like `NotUsed`, it gets no block.
    if (values.scatteringOn && !KeywordOf(kScatteringNames, values.scatteringType).empty() &&
        values.scatteringType != ScatteringType::NotUsed) {
        WriteScattering(out, indent + 1);
        hasItems = true;
    }
    if (!hasItems && !Children().empty())
        out.WriteLine();
    ExportChildrenBelow(out, indent + 1, kColors);
    WriteBlockEnd(out, indent);
}

void tdMedia::WriteScattering(CTextStream& out, int indent) const
{
    // The enumerator's number is the type number in POV-Ray's text, from 1 for `Isotropic` to 5
    // for `HenyeyGreenstein`, so `ScatteringType` must keep its order.
    out.Printf("\n{0}scattering\n{0}{{\n{1}{2}", Indent(indent), Indent(indent + 1), int(values.scatteringType));
    if (HasChild(ScatteringColor)) {
        out.WriteString(" , ");
        // No indent, since the color continues the line of the type number.
        ExportChildOfKind(out, 0, ScatteringColor);
    }
    // This comment runs to the end of the line, so it has to follow the color, and what comes next
    // must start a new line.
    out.Printf(" // {} scattering", KeywordOf(kScatteringNames, values.scatteringType));

    TextLines lines;
    if (values.scatteringType == ScatteringType::HenyeyGreenstein)
        lines.Add("eccentricity", values.eccentricity);
    if (values.extinctionOn)
        lines.Add("extinction", values.extinction);
    lines.Write(out, indent + 1, true);
    WriteBlockEnd(out, indent);
}

} // namespace zelto
