/*
 * Keeps the layers of a layered texture together and exports them as a declaration. The children
 * are declared before the layered texture itself, because POV-Ray code can only refer to what has
 * been declared above it.
 */
#include "materials/nodes/tdLayeredTexture.h"

namespace zelto {

using enum NodeKind;

std::vector<NodeKind> tdLayeredTexture::CollectChildKinds(NodeKind) const
{
    std::vector<NodeKind> kinds{StandardTexture};
    AddChildKindIfAbsent(Comment, kinds);
    return kinds;
}

int tdLayeredTexture::ChildInsertIndex(const CTreeData& child, NodeKind) const
{
    // Layers and the comment both go behind the existing layers. With three layers present each
    // gets index 3, so a new layer lands ahead of the comment.
    const bool behindLayers = child.GetKind() == StandardTexture || child.GetKind() == Comment;
    return IndexOrAppend(behindLayers ? CountChildren({{StandardTexture}}) : 0);
}

void tdLayeredTexture::ExportPOV(CTextStream& out, int indent, const CTexData& parent, ExportPass pass)
{
    ExportLayered(out, indent, parent, pass);
}

void tdLayeredTexture::ExportLayered(CTextStream& out, int indent, const CTexData& parent, ExportPass pass)
{
    // Nothing is written for an undeclared texture without parents unless the pass is Declaring.
    if (IsDeclared()) {
        CTexData::ExportPOV(out, indent, parent, pass);
    } else if (pass == ExportPass::Declaring || (GetItem() && GetItem()->GetParentCount() > 0)) {
        DeclareChildren(out, indent);
        WriteDeclare(out, indent);
    }
}

void tdLayeredTexture::ExportPOVFull(CTextStream& out, int indent, const CTexData&) const
{
    ExportChildrenApart(out, indent, indent + 1);
}

void tdLayeredTexture::ExportReference(CTextStream& out, int indent, const CTexData& parent) const
{
    WriteReference(out, indent, "texture", parent.GetKind() == MapEntry);
}

} // namespace zelto
