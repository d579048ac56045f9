#pragma once

#include "materials/undo/CTask.h"

#include <functional>
#include <memory>
#include <optional>
#include <vector>

namespace zelto {

/// The undo history of one set of materials. A task that fails still counts as done or undone. A step is made good
/// again, and false answered, when `mayStand` says no to what it has led to.
class CForeman {
public:
    /// Drops what could be redone, then runs the task.
    bool AddTask(std::unique_ptr<CTask> task);
    bool Undo(const std::function<bool()>& mayStand = [] { return true; });
    bool Redo(const std::function<bool()>& mayStand = [] { return true; });
    /// Empty and unmodified.
    void Reset();
    /// Empty, but still modified if it was.
    void DropTasks();

    bool CanUndo() const { return FindUndo() > 0; }
    bool CanRedo() const { return FindRedo() < m_tasks.size(); }
    std::string GetUndoName() const { return CanUndo() ? m_tasks[FindUndo() - 1]->GetName() : std::string(); }
    std::string GetRedoName() const { return CanRedo() ? m_tasks[FindRedo()]->GetName() : std::string(); }

    bool IsModified() const { return m_saved != m_done; }
    void SetSaved() { m_saved = m_done; }
    /// For a change that no task has made: no Undo leads back to the saved state.
    void SetModified() { m_saved.reset(); }
    /// Only Redo leads to the saved state, so the next task would put it out of reach.
    bool IsSavedStateAhead() const { return m_saved > m_done; }
    /// Whether a task between the saved and the present state `UsesModel`; once the saved state is out of reach, true
    /// for every model.
    bool IsModelModified(const CTreeModel& model) const;
    /// The last that was deleted of those with that name and can come back; null when there is none.
    std::shared_ptr<CTreeItem> FindDeleted(const std::string& material) const;

private:
    /// Runs `step` of the task, which leaves so many tasks done; `back` is the way back.
    bool Go(CTask& task, bool (CTask::*step)(), bool (CTask::*back)(), size_t done,
            const std::function<bool()>& mayStand);
    /// How many tasks are done up to the one that Undo takes back, itself included; 0 for none.
    size_t FindUndo() const;
    /// The place of the task that Redo repeats, or the end.
    size_t FindRedo() const;

    std::vector<std::unique_ptr<CTask>> m_tasks;
    size_t m_done = 0;
    /// None once the saved state can no longer be reached.
    std::optional<size_t> m_saved = 0;
};

} // namespace zelto
