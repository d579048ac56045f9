#pragma once

#include "editing/undo/MaterialListChange.h"

#include <memory>
#include <optional>
#include <string>

namespace zelto {

/// Gives an object a material, or with an empty name takes its own away, and back again. Its placing comes along. An
/// object with a list of materials, such as a mesh, gets it there.
///
/// The scene's undo stack and the history of the materials editor each hold a copy, with the names that the materials
/// have at its place there. Once one has taken it back, there is nothing left for the other to take back.
class MaterialAssignment {
public:
    /// Does nothing yet.
    MaterialAssignment(Object& object, std::string material);
    ~MaterialAssignment();

    // Others change the object's material too, and the earlier one may leave the scene. Then there may be nothing to
    // do, or nothing to take back.

    bool CanDo() const;
    bool CanUndo() const;
    void Do(UndoContext& scene);
    void Undo(UndoContext& scene);
    /// Right after an `Undo` that `CanUndo` allowed. The object is again as it was, and the Undo of the scene too.
    void TakeUndoBack(UndoContext& scene);

    /// False once it was taken back, even when another copy is done again.
    bool IsDone() const;
    void FollowRename(const std::string& from, const std::string& to);

private:
    struct Deed;

    bool IsInScene() const;
    bool IsInEffect() const;
    void Assign(UndoContext& scene, const std::string& material);

    ObjectLink m_object;
    std::string m_after;
    FormerMaterial m_before;
    std::optional<MaterialListChange> m_change; ///< Of a list.
    /// Shared with the copies made since it was done.
    std::shared_ptr<Deed> m_deed;
};

/// Made after the user has given an object a material or taken it away.
class UndoAssignMaterial final : public UndoRecord {
public:
    explicit UndoAssignMaterial(const MaterialAssignment& assignment) : m_assignment(assignment) {}

    UndoType GetType() const override { return UndoType::AssignMaterial; }
    std::string GetMenuText() const override { return MenuText("Undo Assign Material"); }
    /// The materials editor has an Undo of its own.
    bool IsValid() const override { return m_assignment.CanUndo(); }
    bool IsSpent() const override { return !m_assignment.IsDone(); }
    void Undo(UndoContext& scene) override { m_assignment.Undo(scene); }
    void FollowMaterialRename(const std::string& from, const std::string& to) override
    {
        m_assignment.FollowRename(from, to);
    }

private:
    MaterialAssignment m_assignment;
};

} // namespace zelto
