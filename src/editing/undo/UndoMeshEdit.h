#pragma once

#include "editing/mesh/MeshSelection.h"
#include "editing/undo/StoredMesh.h"
#include "editing/undo/UndoRecord.h"
#include "model/ObjectLink.h"
#include "model/wires/WireMesh.h"

#include <QPointer>

#include <memory>
#include <vector>

namespace zelto {

class CMeshSubController;
class UndoStack;

/// A control mesh before a change. It is the mesh itself as long as that stays, so a mere click costs nothing.
struct MeshBefore {
    /// Lets go of the mesh, which is about to change.
    void Store();
    MeshData Restore() const { return live ? live->GetData() : stored.Restore(); }
    bool operator==(const MeshData& mesh) const;
    const StoredMesh& GetNewestStored() const { return live ? olderStored : stored; }

    std::shared_ptr<const WireMesh> live;
    StoredMesh olderStored;        ///< While there is a live mesh: what `Store` will share blocks with.
    StoredMesh stored;             ///< Empty as long as there is a live mesh.
    std::vector<int> newMaterials; ///< Ids of those that the change has added to the mesh's list.
};

/// The control mesh and its marks, before a change. The marks come back only while the mode edits that mesh. What has
/// stayed the same since the mesh's newest record of the stack is shared with that.
class UndoMeshEdit final : public UndoRecord {
public:
    UndoMeshEdit(CMeshSubController& mode, const UndoStack& stack);

    const std::shared_ptr<MeshBefore>& GetMeshBefore() const { return m_before; }

    UndoType GetType() const override { return UndoType::MeshEdit; }
    std::string GetMenuText() const override { return MenuText("Undo Edit Mesh"); }
    bool IsValid() const override { return m_mesh.Get(); }
    bool IsWorthKeeping() const override;
    void Undo(UndoContext& scene) override;

private:
    QPointer<CMeshSubController> m_mode;
    ObjectLink m_mesh;
    std::shared_ptr<MeshBefore> m_before;
    std::shared_ptr<const MeshEditState> m_state;
    std::vector<int> m_materials; ///< Ids of those that the faces show.
};

} // namespace zelto
