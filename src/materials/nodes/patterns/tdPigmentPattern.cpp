/*
 * Writes a `pigment_pattern` block around the child pigment and puts the map and modifiers behind
 * it.
 */
#include "materials/nodes/patterns/tdPigmentPattern.h"

#include "materials/text/CTextStream.h"
#include "materials/text/ValueText.h"

namespace zelto {

ChildRules tdPigmentPattern::GetChildRules(NodeKind parentKind) const
{
    ChildRules rules = tdMap::GetChildRules(parentKind);
    // Goes in front of the rules of tdMap, because the pigment has to be the first child.
    rules.insert(rules.begin(), NodeKind::Pigment);
    return rules;
}

void tdPigmentPattern::ExportPOVFull(CTextStream& out, int indent, const CTexData& parent) const
{
    WriteInFrame(out, indent, parent, [&](int inner) {
        WriteBlockHead(out, inner, "pigment_pattern");
        out.WriteLine();
        // Without its keyword, a pigment ends its last line itself.
        ExportChildOfKind(out, inner + 2, NodeKind::Pigment);
        out.Printf("{}}}", Indent(inner));
        WriteMapAndModifiers(out, inner);
    });
}

} // namespace zelto
