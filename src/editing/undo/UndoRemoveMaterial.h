#pragma once

#include "editing/undo/FormerMaterial.h"
#include "editing/undo/UndoRecord.h"
#include "model/ObjectLink.h"

#include <vector>

namespace zelto {

class Mesh;

/// Made before a material leaves the list of a mesh.
class UndoRemoveMaterial final : public UndoRecord {
public:
    UndoRemoveMaterial(Mesh& mesh, int place);

    UndoType GetType() const override { return UndoType::AssignMaterial; }
    std::string GetMenuText() const override { return MenuText("Undo Remove Material"); }
    bool IsValid() const override { return m_mesh && !m_material.IsLost(*m_mesh.Get()); }
    void Undo(UndoContext& scene) override;
    /// The material has joined the list again at its end, and others may have come or gone: its faces show it again.
    /// None does once faces have joined or left the mesh.
    void ShowOnFaces(UndoContext& scene) const;
    void FollowMaterialRename(const std::string& from, const std::string& to) override
    {
        m_material.FollowRename(from, to);
    }

private:
    ObjectLink m_mesh;
    FormerMaterial m_material;
    int m_place;
    int m_removedBefore;
    std::vector<int> m_faces; ///< Those of the material.
    size_t m_faceCount;       ///< Of the mesh.
};

} // namespace zelto
