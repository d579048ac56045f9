#include "editing/undo/UndoMeshEdit.h"

#include "editing/mesh/CMeshSubController.h"
#include "editing/undo/MaterialListChange.h"
#include "editing/undo/UndoContext.h"
#include "editing/undo/UndoStack.h"
#include "model/objects/meshes/Mesh.h"

#include <algorithm>
#include <utility>

namespace zelto {

void MeshBefore::Store()
{
    if (live)
        stored = StoredMesh(live->GetData(), std::exchange(olderStored, {}));
    live.reset();
}

bool MeshBefore::operator==(const MeshData& mesh) const
{
    return live ? &live->GetData() == &mesh || live->GetData() == mesh : stored == mesh;
}

UndoMeshEdit::UndoMeshEdit(CMeshSubController& mode, const UndoStack& stack)
    : m_mode(&mode), m_mesh(&mode.GetMesh()), m_materials(mode.GetMesh().GetSubTextureIds())
{
    const UndoMeshEdit* older = nullptr;
    for (auto record = stack.GetRecords().rbegin(); record != stack.GetRecords().rend() && !older; ++record) {
        const auto* edit = dynamic_cast<const UndoMeshEdit*>(record->get());
        older = edit && edit->m_mesh.Get() == &mode.GetMesh() ? edit : nullptr;
    }
    m_before = std::make_shared<MeshBefore>(mode.GetMesh().GetFirstWire().GetSharedMesh(),
                                            older ? older->m_before->GetNewestStored() : StoredMesh());
    m_state = older && *older->m_state == mode.GetSelection()
                  ? older->m_state
                  : std::make_shared<const MeshEditState>(mode.GetSelection());
}

bool UndoMeshEdit::IsWorthKeeping() const
{
    return *m_before != static_cast<Mesh*>(m_mesh.Get())->GetControlMesh();
}

void UndoMeshEdit::Undo(UndoContext& scene)
{
    auto& mesh = static_cast<Mesh&>(*m_mesh.Get());
    std::vector<ListedMaterial> list = mesh.GetListedMaterials();
    std::erase_if(list, [&](const ListedMaterial& material) {
        return std::ranges::count(m_before->newMaterials, material.id) > 0;
    });
    mesh.SetListedMaterials(list); // not one by one: the faces go as well
    MeshData before = m_before->Restore();
    const MaterialPlaces places(m_materials, mesh.GetSubTextureIds()); // others have changed the list as well
    for (WireFace& face : before.faces)
        face.material = places.Find(face.material).value_or(0);
    mesh.GetFirstWire().SetMesh(std::move(before));
    if (m_mode && m_mode->GetObject() == &mesh)
        m_mode->RestoreState(*m_state);
    else
        mesh.ShowWholeMesh();
    scene.NoteChange(&mesh, Change::Shape);
}

} // namespace zelto
