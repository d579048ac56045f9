/*
 * Decides which children a pigment accepts and where they go, and writes it to POV-Ray code. The
 * order is body, quick color, noise modifiers, then warps and transformations as they were added.
 * That last order matters, since POV-Ray applies them one after another.
 */
#include "materials/nodes/tdPigment.h"

#include "materials/text/CTextStream.h"
#include "materials/text/PovText.h"

#include <algorithm>

namespace zelto {

namespace {

using enum NodeKind;

/// A pigment has one of these.
constexpr NodeKind kBodyKinds[] = {
    SolidColor, BlockPatternSolidColor,   BlockPatternPigment,    ColormapNoisePattern,   PigmentmapNoisePattern,
    Imagemap,   PigmentmapPigmentPattern, ColormapPigmentPattern, PigmentmapImagePattern, ColormapImagePattern};

/// Inside these POV-Ray wants a pigment without keyword and braces.
bool TakesBarePigment(const CTexData& parent)
{
    static constexpr NodeKind kKinds[] = {MapEntry,
                                          ColormapImagePattern,
                                          TexturemapImagePattern,
                                          ColormapPigmentPattern,
                                          PigmentmapPigmentPattern,
                                          NormalmapPigmentPattern,
                                          TexturemapPigmentPattern};
    return std::ranges::count(kKinds, parent.GetKind()) > 0;
}

} // namespace

std::vector<NodeKind> tdPigment::CollectChildKinds(NodeKind) const
{
    std::vector<NodeKind> kinds;
    // A single body, be it a color or a pattern, withdraws all body kinds from the offer.
    if (CountChildren(kBodyKinds) == 0)
        kinds.assign(std::begin(kBodyKinds), std::end(kBodyKinds));
    AddChildKindIfAbsent(QuickColor, kinds);
    AddChildKindIfAbsent(NoiseModifiers, kinds);
    // Warps and transformations may repeat, so they are offered whatever is already there.
    kinds.push_back(Warp);
    kinds.push_back(Trafo);
    return kinds;
}

int tdPigment::ChildInsertIndex(const CTreeData& child, NodeKind) const
{
    // Capped at one, so the positions below allow for a single leading body.
    const int bodies = std::min(CountChildren(kBodyKinds), 1);
    switch (child.GetKind()) {
    case QuickColor: return bodies;
    // With a body and a quick color present this gives 1 + 1 = 2, and with neither it gives 0.
    case NoiseModifiers: return bodies + (HasChild(QuickColor) ? 1 : 0);
    case Warp:
    case Trafo: return kAppend;
    default: return 0;
    }
}

void tdPigment::ExportPOVFull(CTextStream& out, int indent, const CTexData& parent) const
{
    if (TakesBarePigment(parent)) {
        if (WriteWithComment(out, Indent(indent)))
            out.WriteLine();
        // The children keep the pigment's own indent here, as no braces surround them.
        return ExportChildLines(out, indent);
    }
    WriteBlockHead(out, indent, "pigment");
    out.WriteLine();
    ExportChildLines(out, indent + 1);
    out.Printf("{}}}", Indent(indent));
}

void tdPigment::ExportReference(CTextStream& out, int indent, const CTexData& parent) const
{
    WriteReference(out, indent, "pigment", TakesBarePigment(parent));
}

} // namespace zelto
