/*
 * Ties a material to its owner by name. The owner's texture space decides which matrix the link's
 * transformation builds on, and InitWire merges the outlines that the scene's materials give for
 * the name into one mesh.
 */
#include "model/objects/TextureLink.h"

#include "model/CZeltoDoc.h"

namespace zelto {

TextureLink::TextureLink(Object& owner, std::string_view material)
    : BaseObject(owner.GetDocument(), ObjectType::TextureLink)
{
    SetParent(&owner);
    SetName(material);
}

int TextureLink::Supports(Capability capability) const
{
    return capability == Capability::Transform || capability == Capability::Grouping;
}

Matrix4 TextureLink::GetParentMatrix() const
{
    const Object* owner = GetParent() ? GetParent()->AsObject() : nullptr;
    if (!owner || owner->GetTextureSpace() == TextureSpace::World)
        return {};
    // Parent space skips the owner's matrix and takes the one above it. An owner without a parent
    // leaves a default matrix.
    const BaseObject* frame = owner->GetTextureSpace() == TextureSpace::Parent ? owner->GetParent() : owner;
    return frame ? frame->GetMatrix() : Matrix4();
}

void TextureLink::InitWire()
{
    MeshData mesh;
    if (const SceneMaterials* materials = GetDocument().GetMaterials()) {
        for (WireShape& shape : materials->CollectMaterialPoints(GetName(), GetDocument().GetContext().state)) {
            MeshData outline;
            outline.vertices = std::move(shape.points);
            outline.edges = std::move(shape.edges);
            mesh.Append(outline);
        }
    }
    // An equal mesh stays in place, so SetMesh runs only for a real change. No materials give an
    // empty mesh, which removes old outlines.
    if (mesh != GetCurrentWire().GetMesh())
        GetCurrentWire().SetMesh(std::move(mesh));
}

} // namespace zelto
