#include "materials/undo/CForeman.h"

#include <algorithm>

namespace zelto {

bool CForeman::AddTask(std::unique_ptr<CTask> task)
{
    if (IsSavedStateAhead())
        m_saved.reset();
    m_tasks.resize(m_done);
    m_tasks.push_back(std::move(task));
    return Redo();
}

bool CForeman::Undo()
{
    return CanUndo() && m_tasks[--m_done]->Undo();
}

bool CForeman::Redo()
{
    return CanRedo() && m_tasks[m_done++]->Do();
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
