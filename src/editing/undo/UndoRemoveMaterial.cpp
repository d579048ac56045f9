#include "editing/undo/UndoRemoveMaterial.h"

#include "editing/undo/UndoContext.h"
#include "model/objects/meshes/Mesh.h"

namespace zelto {

UndoRemoveMaterial::UndoRemoveMaterial(Mesh& mesh, int place)
    : m_mesh(&mesh), m_material(mesh.GetSubTextureNames().at(place), mesh), m_place(place),
      m_removedBefore(mesh.CountRemovedMaterials()), m_faces(mesh.FindFacesOfMaterial(place))
{
}

void UndoRemoveMaterial::Undo(UndoContext& scene)
{
    static_cast<Mesh&>(*m_mesh.Get()).PutMaterialBack(m_material.name, m_place, m_removedBefore, m_faces);
    scene.NoteChange(m_mesh.Get(), Change::Shape);
}

} // namespace zelto
