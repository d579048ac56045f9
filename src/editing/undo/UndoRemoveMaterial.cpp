#include "editing/undo/UndoRemoveMaterial.h"

#include "editing/undo/UndoContext.h"
#include "model/objects/meshes/Mesh.h"

namespace zelto {

UndoRemoveMaterial::UndoRemoveMaterial(Mesh& mesh, int place)
    : m_mesh(&mesh), m_material(mesh.GetSubTextureNames().at(place), mesh), m_place(place),
      m_removedBefore(mesh.CountRemovedMaterials()), m_faces(mesh.FindFacesOfMaterial(place)),
      m_faceCount(mesh.GetControlMesh().faces.size())
{
}

void UndoRemoveMaterial::Undo(UndoContext& scene)
{
    static_cast<Mesh&>(*m_mesh.Get()).PutMaterialBack(m_material.name, m_place, m_removedBefore, m_faces);
    scene.NoteChange(m_mesh.Get(), Change::Shape);
}

void UndoRemoveMaterial::ShowOnFaces(UndoContext& scene) const
{
    auto& mesh = static_cast<Mesh&>(*m_mesh.Get());
    const int place = static_cast<int>(mesh.GetSubTextureNames().size()) - 1;
    if (place == 0 || m_faces.empty() || mesh.GetControlMesh().faces.size() != m_faceCount)
        return; // with no other material, all faces show it anyway
    mesh.SetMaterialOfFaces(m_faces, place);
    scene.NoteChange(&mesh, Change::Shape);
}

} // namespace zelto
