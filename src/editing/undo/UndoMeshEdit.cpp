#include "editing/undo/UndoMeshEdit.h"

#include "editing/mesh/CMeshSubController.h"
#include "editing/undo/UndoContext.h"
#include "model/objects/meshes/Mesh.h"

namespace zelto {

UndoMeshEdit::UndoMeshEdit(CMeshSubController& mode)
    : m_mode(&mode), m_mesh(&mode.GetMesh()), m_data(mode.GetMesh().GetFirstWire().GetSharedMesh()),
      m_state(mode.GetSelection()), m_removedMaterials(mode.GetMesh().CountRemovedMaterials())
{
}

UndoMeshEdit::~UndoMeshEdit() = default;

bool UndoMeshEdit::IsWorthKeeping() const
{
    return m_data->GetData() != static_cast<Mesh*>(m_mesh.Get())->GetControlMesh();
}

void UndoMeshEdit::Undo(UndoContext& scene)
{
    auto& mesh = static_cast<Mesh&>(*m_mesh.Get());
    mesh.GetFirstWire().ShareMesh(std::const_pointer_cast<WireMesh>(std::move(m_data)));
    mesh.CatchUpWithRemovedMaterials(m_removedMaterials);
    if (m_mode && m_mode->GetObject() == &mesh)
        m_mode->RestoreState(std::move(m_state));
    else
        mesh.ShowWholeMesh();
    scene.NoteChange(&mesh, Change::Shape);
}

} // namespace zelto
