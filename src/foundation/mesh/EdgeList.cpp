#include "foundation/mesh/EdgeList.h"

#include <algorithm>

namespace zelto {

namespace {

uint64_t KeyOf(int a, int b)
{
    return static_cast<uint64_t>(std::min(a, b)) << 32 | static_cast<uint32_t>(std::max(a, b));
}

} // namespace

void EdgeList::Add(int a, int b)
{
    m_edges.push_back({std::min(a, b), std::max(a, b)});
    m_present.insert(KeyOf(a, b));
}

bool EdgeList::Find(int a, int b) const
{
    return m_present.contains(KeyOf(a, b));
}

void EdgeList::Clear()
{
    m_edges.clear();
    m_present.clear();
}

} // namespace zelto
