#include "materials/tree/CTreePosition.h"

#include <algorithm>

namespace zelto {

int CTreePosition::PopLevel()
{
    const int index = m_path.at(m_path.size() - 1);
    m_path.pop_back();
    return index;
}

void CTreePosition::GoDown()
{
    PushLevel(IsRoot() ? 0 : m_index);
    m_index = kLast;
}

CTreePosition CTreePosition::Child(int index) const
{
    CTreePosition child = *this;
    child.GoDown();
    child.SetIndex(index);
    return child;
}

void CTreePosition::FollowRemoval(const CTreePosition& removed)
{
    const size_t level = removed.m_path.size();
    if (level > m_path.size() || !std::equal(removed.m_path.begin(), removed.m_path.end(), m_path.begin()))
        return;
    int& sibling = level < m_path.size() ? m_path[level] : m_index;
    if (removed.m_index < sibling)
        --sibling;
}

std::string CTreePosition::BuildText() const
{
    std::string text;
    for (const int index : m_path)
        text += std::to_string(index) + ",";
    return text + " " + std::to_string(m_index);
}

} // namespace zelto
