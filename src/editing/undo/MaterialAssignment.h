#pragma once

#include "editing/undo/UndoRecord.h"
#include "model/ObjectLink.h"

#include <memory>
#include <string>

namespace zelto {

class TextureLink;

/// Gives an object a material, or with an empty name takes its own away, and back again. Its placing comes along.
class MaterialAssignment {
public:
    /// Made before it is done.
    MaterialAssignment(Object& object, std::string material);
    ~MaterialAssignment();

    // Others change the object's material too. Then there may be nothing to do, or nothing to take back.

    bool CanDo() const;
    bool CanUndo() const;
    void Do(UndoContext& scene);
    void Undo(UndoContext& scene);

    void FollowRename(const std::string& from, const std::string& to);

private:
    bool IsInScene() const;
    bool IsDone() const;
    void Assign(UndoContext& scene, const std::string& material);

    ObjectLink m_object;
    std::string m_before;
    std::string m_after;
    /// A copy of the link that went last.
    std::unique_ptr<TextureLink> m_link;
};

/// Made before the user gives an object a material or takes it away.
class UndoAssignMaterial final : public UndoRecord {
public:
    UndoAssignMaterial(Object& object, std::string material)
        : m_assignment(object, std::move(material)), m_changesObject(m_assignment.CanDo())
    {
    }

    UndoType GetType() const override { return UndoType::AssignMaterial; }
    std::string GetMenuText() const override { return MenuText("Undo Assign Material"); }
    /// The materials editor has an Undo of its own.
    bool IsValid() const override { return m_assignment.CanUndo(); }
    bool IsWorthKeeping() const override { return m_changesObject; }
    void Undo(UndoContext& scene) override { m_assignment.Undo(scene); }
    void FollowMaterialRename(const std::string& from, const std::string& to) override
    {
        m_assignment.FollowRename(from, to);
    }

private:
    MaterialAssignment m_assignment;
    bool m_changesObject;
};

} // namespace zelto
