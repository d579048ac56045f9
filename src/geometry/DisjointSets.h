#pragma once

#include <algorithm>
#include <cstddef>
#include <numeric>
#include <vector>

namespace zelto {

/// Sets of numbers that grow together. The lowest number of each stands for it.
class DisjointSets {
public:
    explicit DisjointSets(size_t count) : m_parents(count) { std::iota(m_parents.begin(), m_parents.end(), 0); }

    int RootOf(int item)
    {
        while (m_parents[item] != item)
            item = m_parents[item] = m_parents[m_parents[item]];
        return item;
    }

    void Join(int one, int other)
    {
        const auto [low, high] = std::minmax({RootOf(one), RootOf(other)});
        m_parents[high] = low;
    }

private:
    std::vector<int> m_parents;
};

} // namespace zelto
