/*
 * Writes a stack of textures as a #declare and refers to it by name afterwards. Until IsDeclared
 * holds, ExportLayered declares the stack itself; after that the base class takes over.
 */
#include "materials/nodes/structure/tdLayeredTexture.h"

#include "materials/nodes/structure/tdStandardTexture.h"

namespace zelto {

using enum NodeKind;

void tdLayeredTexture::ExportPOV(CTextStream& out, int indent, const CTexData& parent, ExportPass pass)
{
    ExportLayered(out, indent, parent, pass);
}

void tdLayeredTexture::ExportLayered(CTextStream& out, int indent, const CTexData& parent, ExportPass pass)
{
    if (IsDeclared()) {
        CTexData::ExportPOV(out, indent, parent, pass);
    } else if (pass == ExportPass::Declaring || (GetItem() && GetItem()->GetParentCount() > 0)) {
        // The children come first, since POV-Ray must know a name before it is used.
        DeclareChildren(out, indent);
        WriteDeclare(out, indent);
    }
}

void tdLayeredTexture::ExportPOVFull(CTextStream& out, int indent, const CTexData&) const
{
    // Keeps the #declare from being left without a texture.
    if (!HasWritingChild(kinds::kTextures))
        WriteEmptyTexture(out, indent + 1);
    ExportChildrenApart(out, indent, indent + 1);
}

void tdLayeredTexture::ExportReference(CTextStream& out, int indent, const CTexData& parent) const
{
    WriteReference(out, indent, "texture", parent.GetKind() == MapEntry);
}

} // namespace zelto
