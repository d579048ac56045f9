#pragma once

#include "editing/mesh/MeshSelection.h"
#include "editing/undo/StoredMesh.h"
#include "editing/undo/UndoRecord.h"
#include "model/ObjectLink.h"

#include <QPointer>

#include <memory>

namespace zelto {

class CMeshSubController;
class UndoStack;

/// The control mesh and its marks, before a change. The marks come back only while the mode edits that mesh. What has
/// stayed the same since the mesh's newest record of the stack is shared with that.
class UndoMeshEdit final : public UndoRecord {
public:
    UndoMeshEdit(CMeshSubController& mode, const UndoStack& stack);

    UndoType GetType() const override { return UndoType::MeshEdit; }
    std::string GetMenuText() const override { return MenuText("Undo Edit Mesh"); }
    bool IsValid() const override { return m_mesh.Get(); }
    bool IsWorthKeeping() const override;
    void Undo(UndoContext& scene) override;

private:
    QPointer<CMeshSubController> m_mode;
    ObjectLink m_mesh;
    StoredMesh m_data;
    std::shared_ptr<const MeshEditState> m_state;
    int m_removedMaterials;
};

} // namespace zelto
