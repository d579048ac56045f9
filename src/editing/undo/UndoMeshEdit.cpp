#include "editing/undo/UndoMeshEdit.h"

#include "editing/mesh/CMeshSubController.h"
#include "editing/undo/UndoContext.h"
#include "model/objects/meshes/Mesh.h"

#include <algorithm>

namespace zelto {

UndoMeshEdit::UndoMeshEdit(CMeshSubController& mode)
    : m_mode(&mode), m_mesh(&mode.GetMesh()), m_data(mode.GetMesh().GetFirstWire().GetSharedMesh()),
      m_state(mode.GetSelection()), m_materialCount(static_cast<int>(mode.GetMesh().GetSubTextureNames().size()))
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
    // The list of materials stays as it is, and may have become shorter.
    const auto isLost = [&, count = std::max<int64_t>(std::ssize(mesh.GetSubTextureNames()), 1)](const WireFace& face) {
        return face.material >= count && face.material < m_materialCount;
    };
    if (std::ranges::any_of(mesh.GetControlMesh().faces, isLost)) {
        for (WireFace& face : mesh.GetFirstWire().EditMesh().faces)
            face.material = isLost(face) ? 0 : face.material;
    }
    if (m_mode && m_mode->GetObject() == &mesh)
        m_mode->RestoreState(std::move(m_state));
    else
        CMeshSubController::ShowWholeMesh(mesh);
    scene.NoteChange(&mesh, Change::Shape);
}

} // namespace zelto
