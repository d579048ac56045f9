#pragma once

#include "editing/undo/MaterialAssignment.h"
#include "materials/undo/CTask.h"

namespace zelto {

class EditSession;

/// Gives an object a material, or with an empty name takes it away. The scene's Undo gets a step as well.
class CTaskAssignMaterial final : public CTask {
public:
    CTaskAssignMaterial(EditSession& session, Object& object, std::string material);

    bool Do() override;
    bool Undo() override;
    bool TakeUndoBack() override;
    bool CanRedo() const override { return m_assignment.CanDo(); }
    bool CanUndo() const override { return m_assignment.CanUndo(); }
    std::string GetName() const override { return "Assign Texture"; }
    TaskType GetType() const override { return TaskType::AssignMaterial; }

private:
    EditSession& m_session;
    MaterialAssignment m_assignment;
};

} // namespace zelto
