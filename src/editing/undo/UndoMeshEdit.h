#pragma once

#include "editing/mesh/MeshSelection.h"
#include "editing/undo/UndoRecord.h"
#include "model/ObjectLink.h"

#include <QPointer>

#include <memory>

namespace zelto {

class CMeshSubController;
class WireMesh;

/// The control mesh and its marks, before a change. The marks come back only while the mode edits that mesh.
class UndoMeshEdit final : public UndoRecord {
public:
    explicit UndoMeshEdit(CMeshSubController& mode);
    ~UndoMeshEdit() override;

    UndoType GetType() const override { return UndoType::MeshEdit; }
    std::string GetMenuText() const override { return MenuText("Undo Edit Mesh"); }
    bool IsValid() const override { return m_mesh.Get(); }
    bool IsWorthKeeping() const override;
    void Undo(UndoContext& scene) override;

private:
    QPointer<CMeshSubController> m_mode;
    ObjectLink m_mesh;
    std::shared_ptr<const WireMesh> m_data;
    MeshEditState m_state;
    int m_removedMaterials;
};

} // namespace zelto
