/*
 * Keeps the tasks in one row, of which the first `m_done` are done and the rest can be redone.
 * Undo and Redo look for the nearest task that is willing, and Go runs it and moves the mark.
 * `m_saved` is a mark of the same kind, so the history is unmodified when the two agree.
 */
#include "materials/undo/CForeman.h"

#include <algorithm>
#include <ranges>
#include <utility>

namespace zelto {

bool CForeman::AddTask(std::unique_ptr<CTask> task)
{
    // With 5 saved and 3 done, the saved state needs tasks that are dropped next. A mark left at 5
    // would later match a different history.
    if (IsSavedStateAhead())
        m_saved.reset();
    m_tasks.resize(m_done);
    m_tasks.push_back(std::move(task));
    return m_tasks[m_done++]->Do();
}

size_t CForeman::FindUndo() const
{
    // With 4 done and the last one unwilling, this gives 3, and Undo leaves 2 done; the task
    // passed over then lies among those to redo.
    size_t count = m_done;
    while (count > 0 && !m_tasks[count - 1]->CanUndo())
        --count;
    return count;
}

size_t CForeman::FindRedo() const
{
    size_t place = m_done;
    while (place < m_tasks.size() && !m_tasks[place]->CanRedo())
        ++place;
    return place;
}

bool CForeman::Undo(const std::function<bool()>& mayStand)
{
    const size_t count = FindUndo();
    return count > 0 && Go(*m_tasks[count - 1], &CTask::Undo, &CTask::TakeUndoBack, count - 1, mayStand);
}

bool CForeman::Redo(const std::function<bool()>& mayStand)
{
    const size_t place = FindRedo();
    return place < m_tasks.size() && Go(*m_tasks[place], &CTask::Do, &CTask::Undo, place + 1, mayStand);
}

bool CForeman::Go(CTask& task, bool (CTask::*step)(), bool (CTask::*back)(), size_t done,
                  const std::function<bool()>& mayStand)
{
    // Moved first, so the step and `mayStand` already see the new count. It is put back only if
    // the step may not stand.
    const size_t before = std::exchange(m_done, done);
    const bool succeeded = (task.*step)();
    if (mayStand())
        return succeeded;
    (task.*back)();
    m_done = before;
    return false;
}

void CForeman::Reset()
{
    *this = {};
}

void CForeman::DropTasks()
{
    // Asked before Reset, which makes both marks 0 and so unmodified.
    const bool modified = IsModified();
    Reset();
    if (modified)
        SetModified();
}

bool CForeman::IsModelModified(const CTreeModel& model) const
{
    // The marks may lie either way round: saved at 2 and done at 5, or the reverse, both check
    // tasks 2 to 4.
    return !m_saved ||
           std::any_of(m_tasks.begin() + std::min(*m_saved, m_done), m_tasks.begin() + std::max(*m_saved, m_done),
                       [&](const auto& task) { return task->UsesModel(model); });
}

std::shared_ptr<CTreeItem> CForeman::FindDeleted(const std::string& material) const
{
    for (const auto& task : m_tasks | std::views::reverse)
        if (auto item = task->FindDeleted(material))
            return item;
    return nullptr;
}

} // namespace zelto
