/*
 * Writes one entry of a map as a bracketed POV-Ray block and says which children it may hold. Both
 * hang on the map above it: the child rules follow the content of the parent's kind, and the
 * export asks the parent whether to write the value and what to do with an entry that has no
 * normal type. Entries of a ColormapNoisePattern go a way of their own and stay on one line.
 */
#include "materials/nodes/patterns/tdMapEntry.h"

#include "materials/nodes/patterns/tdMap.h"
#include "materials/text/CTextStream.h"
#include "materials/text/ValueText.h"

namespace zelto {

using enum NodeKind;

std::string tdMapEntry::GetLabel() const
{
    return fmt::format("{:.5f}", values.value);
}

ChildRules tdMapEntry::GetChildRules(NodeKind parentKind) const
{
    switch (GetMapContent(parentKind)) {
    case MapContent::Color: return {{SolidColor, parentKind == ColormapNoisePattern ? 1 : 0}};
    case MapContent::Pigment: return PigmentRules();
    case MapContent::Normal: return NormalRules();
    case MapContent::Texture: return {{kinds::kEntryTextures}};
    case MapContent::Density: return DensityRules();
    default: return {};
    }
}

void tdMapEntry::ExportPOVFull(CTextStream& out, int indent, const CTexData& parent) const
{
    if (parent.GetKind() == ColormapNoisePattern)
        return WriteColorEntry(out, indent);

    const auto* map = dynamic_cast<const tdMap*>(&parent);
    const bool untyped = GetMapContent(parent.GetKind()) == MapContent::Normal && !HasNormalType();
    const bool commentedOut = untyped && map->GetUntypedEntryForm() == UntypedEntry::CommentedOut;
    // An entry that stays in the text without a normal type or a Normal child is filled with
    // `bumps 0`, a flat normal, so its brackets aren't left without one.
    const bool flat = untyped && !commentedOut && !HasWritingChild({{Normal}});

    if (commentedOut)
        out.Printf("{}/* no normal type given.\n", Indent(indent));
    out.Printf("{}[", Indent(indent));
    // The value is left out only when the map says so, as an average of normals does; under a
    // parent that is no tdMap it is written.
    if (!map || map->WritesEntryValues())
        out.Printf("{:6}", NumberText(values.value));
    if (flat)
        out.Printf("\n{}bumps 0", Indent(indent + 1));
    else if (Children().empty())
        out.WriteLine();
    ExportChildrenBelow(out, indent + 1);
    out.Printf("\n{}]", Indent(indent));
    if (commentedOut)
        out.Printf("\n{}*/", Indent(indent));
}

void tdMapEntry::WriteColorEntry(CTextStream& out, int indent) const
{
    out.Printf("{}[{:6} ", Indent(indent), NumberText(values.value));
    ExportChildrenApart(out, 0, 0);
    out.WriteString("]");
    // Runs behind the closing bracket, so that what it adds stands outside the entry.
    if (!Children().empty())
        GetItemNode(*Children().back()).WriteWithComment(out, "");
}

} // namespace zelto
