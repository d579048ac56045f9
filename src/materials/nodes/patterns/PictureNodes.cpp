/*
 * Writes the nodes that use a picture as colors, as heights, as a choice of textures or as the
 * source of a map. The file and its options come from tdBitmapModifiers; the code here sets the
 * blocks around them and decides what follows.
 */
#include "materials/nodes/patterns/PictureNodes.h"

#include "materials/nodes/structure/tdStandardTexture.h"
#include "materials/text/CTextStream.h"
#include "materials/text/ValueText.h"

namespace zelto {

using enum NodeKind;

void tdImagemap::ExportPOVFull(CTextStream& out, int indent, const CTexData&) const
{
    WriteBitmapBlock(out, indent, "image_map", indent + 1);
    // These lines follow the closed block at its own depth, so they act on the whole picture.
    UprightLines(GetUpright()).Write(out, indent, true);
}

void tdBumpmap::ExportPOVFull(CTextStream& out, int indent, const CTexData&) const
{
    WriteBitmapBlock(out, indent, "bump_map", indent + 1);
    UprightLines(GetUpright()).Write(out, indent, true);
}

ChildRules tdMaterialmap::GetChildRules(NodeKind) const
{
    return {{kinds::kTextures, ChildSlot::kAnyNumber}, Trafo, Comment};
}

void tdMaterialmap::ExportPOVFull(CTextStream& out, int indent, const CTexData& parent) const
{
    // Runs over all children but writes only the wanted kinds. Two passes put textures and
    // comments inside the material_map and transformations behind it, however the children are
    // mixed.
    const auto exportChildren = [&](int depth, const auto& isWanted) {
        for (const TreeItemPtr& child : Children()) {
            if (isWanted(child->GetKind())) {
                out.WriteLine();
                ExportChild(out, depth, *child);
            }
        }
    };

    // Below a map entry the texture block is left out, and the material_map keeps the same depth
    // either way.
    const bool asBlock = parent.GetKind() != MapEntry;
    if (asBlock) {
        WriteBlockHead(out, indent, "texture");
        out.Printf("\n{0}material_map\n{0}{{", Indent(indent + 1));
    } else {
        WriteBlockHead(out, indent + 1, "material_map");
    }
    WriteBitmapLines(out, indent + 2);
    // Where no child would write a texture, an empty one fills the list.
    if (!HasWritingChild(kinds::kTextures)) {
        out.WriteLine();
        WriteEmptyTexture(out, indent + 2);
    }
    exportChildren(indent + 2, [](NodeKind kind) { return kind == Comment || IsAmong(kind, kinds::kTextures); });
    WriteBlockEnd(out, indent + 1);
    out.WriteLine();
    // The upright lines come before the node's own transformations, which thus act on a picture
    // that already stands upright.
    UprightLines(GetUpright()).Write(out, indent + 1);
    exportChildren(indent + 1, [](NodeKind kind) { return kind == Trafo; });
    if (asBlock)
        WriteBlockEnd(out, indent);
}

void tdImagePattern::ExportPOVFull(CTextStream& out, int indent, const CTexData& parent) const
{
    WriteInFrame(out, indent, parent, [&](int inner) {
        WriteBitmapBlock(out, inner, "image_pattern", inner + 2);
        WriteMapAndModifiers(out, inner);
    });
}

} // namespace zelto
