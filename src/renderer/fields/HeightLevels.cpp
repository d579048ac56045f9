#include "renderer/fields/HeightLevels.h"

#include <algorithm>
#include <limits>

namespace vextral {
namespace {

int CountLevels(int side, int chunk)
{
    int levels = 1;
    for (; side > chunk; side /= chunk)
        ++levels;
    return std::max(levels, 2);
}

template <class Sample>
HeightRange RangeOfRows(Sample* const* rows, const GridArea& cells)
{
    Sample low = std::numeric_limits<Sample>::max(), high = std::numeric_limits<Sample>::lowest();
    for (int row = cells.first_row; row <= cells.end_row; ++row) {
        for (int column = cells.first_column; column <= cells.end_column; ++column) {
            if (const Sample sample = rows[row][column]; std::isfinite(sample)) {
                low = std::min(low, sample);
                high = std::max(high, sample);
            }
        }
    }
    return low <= high ? HeightRange{HeightOf(low), HeightOf(high)} : HeightRange{};
}

} // namespace

HeightRange RangeOfCells(const HeightSamples& samples, const GridArea& cells)
{
    return samples.WithRows([&](auto rows) { return RangeOfRows(rows, cells); });
}

HeightLevels::HeightLevels(const HeightSamples& samples, int chunk, const BlockGrids& given)
    : m_chunk(chunk), m_given(given), m_levels{{samples.GetWidth() - 1, samples.GetLength() - 1, 1}}
{
    const int count = CountLevels(std::max(samples.GetWidth(), samples.GetLength()), chunk);
    for (int level = 1; level < count; ++level) {
        const Level& below = m_levels.back();
        m_levels.push_back({(below.columns - 1) / chunk + 1, (below.rows - 1) / chunk + 1, below.span * chunk});
        if (level > 1 || !given.min_rows)
            BuildLevel(level, samples);
    }
    m_range = RangeOfBlocks(Top(), Whole(Top()));
}

void HeightLevels::BuildLevel(int level, const HeightSamples& samples)
{
    constexpr double kMargin = 1e-6;
    Level& built = m_levels[level];
    built.lows.reserve(size_t(built.columns) * built.rows);
    built.highs.reserve(built.lows.capacity());
    for (int row = 0; row < built.rows; ++row) {
        for (int column = 0; column < built.columns; ++column) {
            const GridArea area = Below(level, column, row);
            const HeightRange range = level == 1 ? RangeOfCells(samples, area) : RangeOfBlocks(level - 1, area);
            built.lows.push_back(float(range.low - kMargin));
            built.highs.push_back(float(range.high + kMargin));
        }
    }
}

HeightRange HeightLevels::RangeOfBlocks(int level, const GridArea& blocks) const
{
    HeightRange range;
    for (int row = blocks.first_row; row < blocks.end_row; ++row)
        for (int column = blocks.first_column; column < blocks.end_column; ++column)
            range.Add(RangeOf(level, column, row));
    return range;
}

} // namespace vextral
