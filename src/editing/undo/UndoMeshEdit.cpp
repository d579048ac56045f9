#include "editing/undo/UndoMeshEdit.h"

#include "editing/mesh/CMeshSubController.h"
#include "editing/undo/UndoContext.h"
#include "editing/undo/UndoStack.h"
#include "model/objects/meshes/Mesh.h"

namespace zelto {

UndoMeshEdit::UndoMeshEdit(CMeshSubController& mode, const UndoStack& stack)
    : m_mode(&mode), m_mesh(&mode.GetMesh()), m_removedMaterials(mode.GetMesh().CountRemovedMaterials())
{
    const UndoMeshEdit* older = nullptr;
    for (auto record = stack.GetRecords().rbegin(); record != stack.GetRecords().rend() && !older; ++record) {
        const auto* edit = dynamic_cast<const UndoMeshEdit*>(record->get());
        older = edit && edit->m_mesh.Get() == &mode.GetMesh() ? edit : nullptr;
    }
    const StoredMesh nothing;
    m_data = StoredMesh(mode.GetControlMesh(), older ? older->m_data : nothing);
    m_state = older && *older->m_state == mode.GetSelection()
                  ? older->m_state
                  : std::make_shared<const MeshEditState>(mode.GetSelection());
}

bool UndoMeshEdit::IsWorthKeeping() const
{
    return m_data != static_cast<Mesh*>(m_mesh.Get())->GetControlMesh();
}

void UndoMeshEdit::Undo(UndoContext& scene)
{
    auto& mesh = static_cast<Mesh&>(*m_mesh.Get());
    mesh.GetFirstWire().SetMesh(m_data.Restore());
    mesh.CatchUpWithRemovedMaterials(m_removedMaterials);
    if (m_mode && m_mode->GetObject() == &mesh)
        m_mode->RestoreState(*m_state);
    else
        mesh.ShowWholeMesh();
    scene.NoteChange(&mesh, Change::Shape);
}

} // namespace zelto
