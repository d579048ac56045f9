/*
 * Runs its members forwards on Do and backwards on Undo, and reverses the finished ones when a
 * member fails. `m_rolledBack` carries such a failure over to the next Do, Undo or TakeUndoBack,
 * which clears it and succeeds without touching the members.
 */
#include "materials/undo/CTaskGroup.h"

#include <algorithm>
#include <ranges>
#include <utility>

namespace zelto {

int CTaskGroup::AddTask(std::unique_ptr<CTask> task)
{
    m_members.push_back(std::move(task));
    return int(m_members.size()) - 1;
}

bool CTaskGroup::Do()
{
    if (std::exchange(m_rolledBack, false))
        return true;
    for (size_t done = 0; done < m_members.size(); ++done) {
        if (!m_members[done]->Do()) {
            // Only the members before the failed one are undone, the latest first.
            while (done > 0)
                m_members[--done]->Undo();
            m_rolledBack = true;
            return false;
        }
    }
    return true;
}

bool CTaskGroup::Undo()
{
    if (std::exchange(m_rolledBack, false))
        return true;
    m_takenBack.clear();
    for (size_t done = m_members.size(); done > 0; --done) {
        // Asked before the member's Undo, which may change the answer. A member with nothing to
        // take back must not be repeated by TakeUndoBack.
        if (m_members[done - 1]->CanUndo())
            m_takenBack.push_back(m_members[done - 1].get());
        if (!m_members[done - 1]->Undo()) {
            // `done` is one past the failed member here, so just those already undone are done
            // again, in their first order.
            while (done < m_members.size())
                m_members[done++]->Do();
            m_rolledBack = true;
            return false;
        }
    }
    return true;
}

bool CTaskGroup::TakeUndoBack()
{
    if (std::exchange(m_rolledBack, false))
        return true;
    // Reversing the order of Undo gives the order of Do; the first failure ends it.
    return std::ranges::all_of(m_takenBack | std::views::reverse, &CTask::TakeUndoBack);
}

bool CTaskGroup::UsesModel(const CTreeModel& model) const
{
    return std::ranges::any_of(m_members, [&](const auto& member) { return member->UsesModel(model); });
}

std::shared_ptr<CTreeItem> CTaskGroup::FindDeleted(const std::string& material) const
{
    for (const auto& member : m_members | std::views::reverse)
        if (auto item = member->FindDeleted(material))
            return item;
    return nullptr;
}

} // namespace zelto
