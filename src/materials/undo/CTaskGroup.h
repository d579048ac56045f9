#pragma once

#include "materials/undo/CTask.h"

#include <algorithm>
#include <memory>
#include <vector>

namespace zelto {

/// Several tasks as one step: when one of them fails, the others are rolled back.
class CTaskGroup final : public CTask {
public:
    explicit CTaskGroup(std::string name) : m_name(std::move(name)) {}

    /// Does not run the task. Returns its index.
    int AddTask(std::unique_ptr<CTask> task);

    bool Do() override;
    bool Undo() override;
    bool TakeUndoBack() override;
    bool CanRedo() const override { return std::ranges::any_of(m_members, &CTask::CanRedo); }
    bool CanUndo() const override { return std::ranges::any_of(m_members, &CTask::CanUndo); }
    std::string GetName() const override { return m_name; }
    TaskType GetType() const override { return TaskType::Group; }
    bool UsesModel(const CTreeModel& model) const override;
    std::shared_ptr<CTreeItem> FindDeleted(const std::string& material) const override;

private:
    std::string m_name;
    std::vector<std::unique_ptr<CTask>> m_members;
    /// By the last `Undo`, in its order.
    std::vector<CTask*> m_takenBack;
    /// The history counts the failed step as made, so the way back from it has nothing to do.
    bool m_rolledBack = false;
};

} // namespace zelto
