#include "materials/undo/CTaskGroup.h"

namespace zelto {

int CTaskGroup::AddTask(std::unique_ptr<CTask> task)
{
    m_members.push_back(std::move(task));
    return int(m_members.size()) - 1;
}

bool CTaskGroup::Do()
{
    for (size_t done = 0; done < m_members.size(); ++done) {
        if (!m_members[done]->Do()) {
            while (done > 0)
                m_members[--done]->Undo();
            return false;
        }
    }
    return true;
}

bool CTaskGroup::Undo()
{
    for (size_t done = m_members.size(); done > 0; --done) {
        if (!m_members[done - 1]->Undo()) {
            while (done < m_members.size())
                m_members[done++]->Do();
            return false;
        }
    }
    return true;
}

} // namespace zelto
