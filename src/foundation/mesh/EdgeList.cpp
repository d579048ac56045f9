/*
 * Keeps edges in the order they were added, lower vertex first, and finds them by their two
 * vertices. The index of an edge goes into a few slots at its higher vertex, or into a hash table
 * when those are full.
 */
#include "foundation/mesh/EdgeList.h"

#include <algorithm>

namespace zelto {

namespace {

uint64_t HashOf(int low, int high)
{
    return MixHash(MixHash(0, low), high);
}

} // namespace

void EdgeList::Add(int a, int b)
{
    if (Find(a, b))
        m_edges.push_back({std::min(a, b), std::max(a, b)});
    else
        Append(a, b);
}

int EdgeList::FindOrAdd(int a, int b)
{
    const int index = IndexOf(a, b);
    return index >= 0 ? index : Append(a, b);
}

std::vector<WireEdge> EdgeList::Detach()
{
    return std::exchange(*this, {}).m_edges;
}

void EdgeList::Reserve(size_t vertices, size_t edges)
{
    // The larger size wins, so slots already in use are never cut off.
    m_first.resize(std::max(vertices, m_first.size()));
    m_edges.reserve(edges);
}

int EdgeList::IndexOf(int a, int b) const
{
    const auto [low, high] = std::minmax(a, b);
    if (high >= std::ssize(m_first))
        return -1;
    for (const int index : m_first[high].indices) {
        // Slots fill from the front, so a free one (-1) proves that the edge is neither here nor
        // in `m_others`.
        if (index < 0 || m_edges[index].from == low)
            return index;
    }
    const WireEdge sought{low, high};
    return m_others.Find(HashOf(low, high), [&](int index) { return m_edges[index] == sought; });
}

int EdgeList::Append(int a, int b)
{
    // Edge (7, 3) is stored as 3, 7 and entered at vertex 7.
    const auto [low, high] = std::minmax(a, b);
    const int index = GetCount();
    m_edges.emplace_back(low, high);
    if (high >= std::ssize(m_first))
        m_first.resize(high + 1);
    auto& first = m_first[high].indices;
    if (const auto free = std::ranges::find(first, -1); free != first.end())
        *free = index;
    else
        m_others.Insert(HashOf(low, high), index);
    return index;
}

} // namespace zelto
