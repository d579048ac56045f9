/*
 * Does the arithmetic on tree addresses. GoDown and GoUp move an index between `m_index` and the
 * end of the path. FollowRemoval and FollowInsertion use IndexBeside to find the one number that a
 * change among siblings shifts.
 */
#include "materials/tree/CTreePosition.h"

#include <algorithm>

namespace zelto {

int CTreePosition::PopLevel()
{
    // On an empty path the subtraction wraps round and `at` throws, so going up from the root
    // fails before anything is popped.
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

int* CTreePosition::IndexBeside(const CTreePosition& other)
{
    const size_t level = other.m_path.size();
    if (level > m_path.size() || !std::equal(other.m_path.begin(), other.m_path.end(), m_path.begin()))
        return nullptr;
    // For `other` with path [0], the position [0, 2] with index 1 yields the 2: its ancestor
    // stands among those siblings.
    return level < m_path.size() ? &m_path[level] : &m_index;
}

void CTreePosition::FollowRemoval(const CTreePosition& removed)
{
    if (int* index = IndexBeside(removed); index && removed.m_index < *index)
        --*index;
}

void CTreePosition::FollowInsertion(const CTreePosition& inserted)
{
    // An equal index shifts too, as the newcomer takes that place: 2 becomes 3. `kLast` is below
    // every real index and stays.
    if (int* index = IndexBeside(inserted); index && inserted.m_index <= *index)
        ++*index;
}

std::string CTreePosition::BuildText() const
{
    std::string text;
    for (const int index : m_path)
        text += std::to_string(index) + ",";
    return text + " " + std::to_string(m_index);
}

} // namespace zelto
