#include "materials/undo/CForeman.h"

#include <algorithm>

namespace zelto {

bool CForeman::AddTask(std::unique_ptr<CTask> task)
{
    if (IsSavedStateAhead())
        m_saved.reset();
    m_tasks.resize(m_done);
    m_tasks.push_back(std::move(task));
    return m_tasks[m_done++]->Do();
}

size_t CForeman::FindUndo() const
{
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

bool CForeman::Undo()
{
    if (!CanUndo())
        return false;
    m_done = FindUndo() - 1;
    return m_tasks[m_done]->Undo();
}

bool CForeman::Redo()
{
    if (!CanRedo())
        return false;
    m_done = FindRedo() + 1;
    return m_tasks[m_done - 1]->Do();
}

void CForeman::Reset()
{
    *this = {};
}

void CForeman::DropTasks()
{
    const bool modified = IsModified();
    Reset();
    if (modified)
        SetModified();
}

bool CForeman::IsModelModified(const CTreeModel& model) const
{
    return !m_saved ||
           std::any_of(m_tasks.begin() + std::min(*m_saved, m_done), m_tasks.begin() + std::max(*m_saved, m_done),
                       [&](const auto& task) { return task->UsesModel(model); });
}

} // namespace zelto
