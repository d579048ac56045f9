#include "materials/undo/CForeman.h"

namespace zelto {

bool CForeman::AddTask(std::unique_ptr<CTask> task)
{
    if (m_saved > m_done)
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

} // namespace zelto
