#pragma once

#include "editing/undo/FormerMaterial.h"
#include "editing/undo/UndoRecord.h"
#include "model/ObjectLink.h"

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <vector>

namespace zelto {

class Mesh;

/// Where the materials of one list are in another, both given by their ids.
class MaterialPlaces {
public:
    MaterialPlaces(const std::vector<int>& from, const std::vector<int>& to);

    /// None when the other list lacks it. A face may have a place outside its list, and keeps that.
    std::optional<int16_t> Find(int16_t place) const;

private:
    std::vector<std::optional<int16_t>> m_places;
};

/// A change of an object's list of materials, and of the place in it that each face of a mesh shows.
///
/// Others change both without a record on the same stack: the materials editor with its own Undo, plugins, and whoever
/// deletes a material. Taking the change back keeps what they have done since; if that is nothing, all is as before.
class MaterialListChange {
public:
    /// Runs `change`, and tells the scene of it.
    MaterialListChange(UndoContext& scene, Object& object, const std::function<void()>& change);

    /// Whether there is anything left of it.
    bool CanTakeBack(const Object& object) const;
    /// Not when others have taken a material out since, nor when they have added it once more.
    bool HasWhatItAdded(const Object& object) const;
    void TakeBack(UndoContext& scene, Object& object) const;
    void FollowRename(const std::string& from, const std::string& to);

private:
    using Faces = std::vector<int16_t>;

    std::vector<ListedMaterial> FindList(const Object& object) const;
    Faces FindFaces(const Object& object, const std::vector<int>& list) const;

    std::vector<int> m_listBefore, m_listAfter;
    std::vector<FormerMaterial> m_namesBefore;
    std::shared_ptr<const Faces> m_facesBefore;
    std::shared_ptr<const Faces> m_facesAfter; ///< The same when they have kept their places.
};

/// Carries the change out when it is made.
class UndoMeshMaterials final : public UndoRecord {
public:
    UndoMeshMaterials(UndoContext& scene, Mesh& mesh, const char* menuText, const std::function<void()>& change);

    UndoType GetType() const override { return UndoType::AssignMaterial; }
    std::string GetMenuText() const override { return MenuText(m_menuText); }
    bool IsValid() const override;
    void Undo(UndoContext& scene) override;
    void FollowMaterialRename(const std::string& from, const std::string& to) override
    {
        m_change.FollowRename(from, to);
    }

private:
    ObjectLink m_mesh;
    const char* m_menuText;
    MaterialListChange m_change;
};

} // namespace zelto
