#include "editing/undo/UndoMeshEdit.h"

#include "editing/mesh/CMeshSubController.h"
#include "editing/undo/UndoContext.h"
#include "model/objects/meshes/Mesh.h"

#include <algorithm>

namespace zelto {

UndoMeshEdit::UndoMeshEdit(CMeshSubController& mode)
    : m_mode(&mode), m_mesh(&mode.GetMesh()), m_data(mode.GetMesh().GetFirstWire().GetSharedMesh()),
      m_state(mode.GetSelection()), m_materials(mode.GetMesh().GetSubTextureNames())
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
    FindMaterialsAgain(mesh);
    if (m_mode && m_mode->GetObject() == &mesh)
        m_mode->RestoreState(std::move(m_state));
    else
        mesh.ShowWholeMesh();
    scene.NoteChange(&mesh, Change::Shape);
}

void UndoMeshEdit::FindMaterialsAgain(Mesh& mesh) const
{
    const std::vector<std::string>& names = mesh.GetSubTextureNames();
    if (names.size() >= m_materials.size())
        return;
    std::vector<int> places;
    for (const std::string& name : m_materials) {
        const auto found = std::ranges::find(names, name);
        places.push_back(found == names.end() ? 0 : static_cast<int>(found - names.begin()));
    }
    for (WireFace& face : mesh.GetFirstWire().EditMesh().faces) {
        if (static_cast<std::size_t>(face.material) < places.size())
            face.material = places[face.material];
    }
}

} // namespace zelto
