#pragma once

#include "renderer/fields/HeightSamples.h"

#include <cmath>

namespace vextral {

/// Starts empty.
struct HeightRange {
    double low = HUGE_VAL;
    double high = -HUGE_VAL;

    bool IsEmpty() const { return !(low <= high); }

    void Add(const HeightRange& other)
    {
        low = other.low < low ? other.low : low;
        high = other.high > high ? other.high : high;
    }
};

/// Cells, or blocks, from the first up to but without the last.
struct GridArea {
    int first_column, end_column, first_row, end_row;
};

/// Of the finite samples at the corners of these cells.
HeightRange RangeOfCells(const HeightSamples& samples, const GridArea& cells);

/// The bounds of the first level's blocks, where the caller has worked them out.
struct BlockGrids {
    const float* const* min_rows = nullptr;
    const float* const* max_rows = nullptr;
};

/// A pyramid of height ranges, by which rays and views skip whole blocks of a field. Level 0 is the cells; a block of
/// any other level covers `chunk` x `chunk` of those below.
class HeightLevels {
public:
    struct Level {
        int columns, rows;
        double span; ///< the side of a block, in cells
        std::vector<float> lows{}, highs{};
    };

    /// The samples must not be empty, and `chunk` at least 2. Given grids are used in place.
    HeightLevels(const HeightSamples& samples, int chunk, const BlockGrids& given);

    int Top() const { return int(m_levels.size()) - 1; }
    /// Where to begin a way that is so many cells long: if it crosses few coarse blocks, they would cost more than they
    /// spare.
    int LevelForWay(double cells) const
    {
        int level = Top();
        while (level > 1 && cells < 2 * m_levels[level].span)
            --level;
        return level;
    }
    const Level& operator[](int level) const { return m_levels[level]; }
    /// Of all blocks.
    const HeightRange& Range() const { return m_range; }

    /// For a level above 0.
    HeightRange RangeOf(int level, int column, int row) const
    {
        if (level == 1 && m_given.min_rows)
            return {m_given.min_rows[row][column], m_given.max_rows[row][column]};
        const size_t place = size_t(row) * m_levels[level].columns + column;
        return {m_levels[level].lows[place], m_levels[level].highs[place]};
    }

    /// What a block covers on the level below.
    GridArea Below(int level, int column, int row) const
    {
        const Level& below = m_levels[level - 1];
        const int left = column * m_chunk, top = row * m_chunk;
        return {left, left + std::min(m_chunk, below.columns - left), top, top + std::min(m_chunk, below.rows - top)};
    }

    GridArea Whole(int level) const { return {0, m_levels[level].columns, 0, m_levels[level].rows}; }

private:
    void BuildLevel(int level, const HeightSamples& samples);
    HeightRange RangeOfBlocks(int level, const GridArea& blocks) const;

    int m_chunk;
    BlockGrids m_given;
    std::vector<Level> m_levels;
    HeightRange m_range;
};

} // namespace vextral
