#pragma once

#include "editing/mesh/MeshSelection.h"
#include "editing/undo/UndoRecord.h"
#include "model/ObjectLink.h"

#include <QPointer>

#include <memory>
#include <string>
#include <vector>

namespace zelto {

class CMeshSubController;
class Mesh;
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
    /// The mesh's list of materials stays as it is. When some have left it, the others may have moved up.
    void FindMaterialsAgain(Mesh& mesh) const;

    QPointer<CMeshSubController> m_mode;
    ObjectLink m_mesh;
    std::shared_ptr<const WireMesh> m_data;
    MeshEditState m_state;
    std::vector<std::string> m_materials;
};

} // namespace zelto
