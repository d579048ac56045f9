/*
 * Writes checker, hexagon and brick patterns together with the children that fill their cells. The
 * block type sets how many elements are needed, and this number steers the child rules, the
 * writing and the filling of gaps. ExportPOVFull adds a frame for textures only; WritePattern then
 * writes the keyword, the elements and last the lines that turn or size the pattern.
 */
#include "materials/nodes/patterns/tdBlockPattern.h"

#include "materials/nodes/Keywords.h"
#include "materials/nodes/MappingOutlines.h"
#include "materials/text/CTextStream.h"
#include "materials/text/ValueText.h"

#include <algorithm>

namespace zelto {

namespace {

using enum NodeKind;

/// What stands for an element that is missing or has no pattern. Empty where POV-Ray has a default of its own.
std::string_view StandInFor(NodeKind block)
{
    return block == BlockPatternNormal ? "normal { bumps 0 }" : block == BlockPatternDensity ? "density { }" : "";
}

} // namespace

int tdBlockPattern::GetElementsNeeded(BlockType type)
{
    // An unknown type needs 0, so every element below it counts as surplus and is not written.
    return type == BlockType::Hexagon ? 3 : type == BlockType::Checker || type == BlockType::Brick ? 2 : 0;
}

bool tdBlockPattern::IsElement(const CTreeItem& child) const
{
    // A texture block may also hold modifiers, which must not be counted as cells. In the other
    // kinds each child is an element.
    return !HoldsTextures() || IsAmong(child.GetKind(), kinds::kBlockTextures);
}

int tdBlockPattern::CountElements() const
{
    return int(std::ranges::count_if(Children(), [this](const TreeItemPtr& child) { return IsElement(*child); }));
}

ChildRules tdBlockPattern::GetChildRules(NodeKind) const
{
    // The number needed is also the limit for the parent's slots, so it changes with the block
    // type.
    const int needed = GetElementsNeeded();
    switch (m_kind) {
    case BlockPatternTexture: return WithTextureModifiers({{kinds::kBlockTextures, needed}});
    case BlockPatternPigment: return {{Pigment, needed}};
    case BlockPatternNormal: return {{Normal, needed}};
    case BlockPatternDensity: return {{Density, needed}};
    default: return {{SolidColor, needed}};
    }
}

std::string tdBlockPattern::GetDescription() const
{
    return std::string(KeywordOf(kBlockNames, values.blockType)) + CTexData::GetDescription();
}

void tdBlockPattern::ExportPOVFull(CTextStream& out, int indent, const CTexData& parent) const
{
    if (!HoldsTextures())
        return WritePattern(out, indent);

    const bool asBlock = parent.GetKind() != MapEntry;
    if (asBlock)
        WriteBlockHead(out, indent, "texture");
    // After a block head the line is always begun. Without one, a new line is needed only if a
    // comment was written.
    if (asBlock || WriteWithComment(out, Indent(indent)))
        out.WriteLine();
    WritePattern(out, indent + 1);
    if (asBlock)
        WriteBlockEnd(out, indent);
}

void tdBlockPattern::WritePattern(CTextStream& out, int indent) const
{
    WriteWithComment(out, Indent(indent).append(KeywordOf(kBlockNames, values.blockType)));
    WriteChildren(out, indent + 1);

    // Only a hexagon is turned and only a brick has sizes, so these two groups of lines never
    // meet.
    TextLines lines = UprightLines(GetUpright());
    if (values.blockType == BlockType::Brick) {
        if (values.brickSizeIsVector)
            lines.AddChanged("brick_size", values, &BlockValues::brickSizeVector);
        else
            lines.AddChanged("brick_size", values, &BlockValues::brickSize);
        lines.AddChanged("mortar", values, &BlockValues::mortar);
    }
    lines.Write(out, indent, true);
}

Upright tdBlockPattern::GetUpright() const
{
    return values.blockType == BlockType::Hexagon ? Upright::Turned : Upright::AsBuilt;
}

void tdBlockPattern::WriteChildren(CTextStream& out, int indent) const
{
    const std::string_view standIn = StandInFor(m_kind);
    int missing = GetElementsNeeded();
    for (const TreeItemPtr& child : Children()) {
        // A checker with three elements counts 2, 1, 0, -1 and drops the third. Children that are
        // no elements leave the count alone and are still written.
        if (IsElement(*child) && --missing < 0)
            continue;
        out.WriteLine();
        // A child without code is replaced in its own place, so the elements after it keep their
        // cells.
        if (standIn.empty() || GetItemNode(*child).WritesCode())
            ExportChild(out, indent, *child);
        else
            out.WriteString(Indent(indent).append(standIn));
    }
    for (; missing > 0 && !standIn.empty(); --missing)
        out.Printf("\n{}{}", Indent(indent), standIn);
}

void tdBlockPattern::AddMappingWire(std::vector<WireShape>& shapes, int) const
{
    if (auto outline = MakeOutline(values.blockType))
        shapes.push_back(std::move(*outline));
}

} // namespace zelto
