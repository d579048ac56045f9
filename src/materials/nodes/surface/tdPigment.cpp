/*
 * Writes a pigment to POV-Ray code, in full or as a reference. Both ways ask TakesBarePigment
 * about the parent, because keyword and braces have to be kept or left out alike in the two.
 */
#include "materials/nodes/surface/tdPigment.h"

#include "materials/text/CTextStream.h"
#include "materials/text/ValueText.h"

namespace zelto {

namespace {

using enum NodeKind;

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
    return IsAmong(parent.GetKind(), kKinds);
}

} // namespace

void tdPigment::ExportPOVFull(CTextStream& out, int indent, const CTexData& parent) const
{
    if (TakesBarePigment(parent)) {
        if (WriteWithComment(out, Indent(indent)))
            out.WriteLine();
        // There are no braces on this path, so the children stay at the pigment's own indent and
        // nothing is closed.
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
    // A bare reference ends its own line, except in a map entry, where the closing bracket follows
    // on the same line.
    if (TakesBarePigment(parent) && parent.GetKind() != MapEntry)
        out.WriteLine();
}

} // namespace zelto
