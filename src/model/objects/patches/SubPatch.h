#pragma once

#include <array>

namespace zelto {

/// One bicubic piece of a patch: 4 x 4 of the patch's points, by index. u runs along i, v along j.
class SubPatch {
public:
    static constexpr int kSide = 4;

    int GetIndex(int i, int j) const { return m_indices.at(i).at(j); }
    void SetIndex(int i, int j, int point) { m_indices.at(i).at(j) = point; }

    /// Calls `line` with the two point indices of each of the 24 lines of the control net.
    template <class Function>
    void ForEachNetLine(Function line) const
    {
        for (int across = 0; across < kSide; ++across) {
            for (int along = 1; along < kSide; ++along) {
                line(m_indices[along - 1][across], m_indices[along][across]);
                line(m_indices[across][along - 1], m_indices[across][along]);
            }
        }
    }

private:
    std::array<std::array<int, kSide>, kSide> m_indices{};
};

} // namespace zelto
