#pragma once

#include "renderer/math/Constants.h"

#include <vector>

namespace vextral {

/// The distance of what each pixel shows.
class DepthBuffer {
public:
    /// Gives it this size and fills it with kFarAway. With an unchanged size the rows stay where they are.
    void Reset(int width, int height)
    {
        m_rows.clear();
        m_width = width;
        m_values.assign(size_t(width) * size_t(height), float(kFarAway));
        m_rows.reserve(height);
        for (int row = 0; row < height; ++row)
            m_rows.push_back(m_values.data() + size_t(row) * size_t(width));
    }

    int Width() const { return m_width; }
    int Height() const { return int(m_rows.size()); }
    bool Contains(int column, int row) const { return column >= 0 && column < m_width && row >= 0 && row < Height(); }

    float& At(int column, int row) { return m_rows[row][column]; }
    /// Null while it is empty. The rows follow each other in memory.
    float** Rows() { return m_rows.empty() ? nullptr : m_rows.data(); }

private:
    int m_width = 0;
    std::vector<float> m_values;
    std::vector<float*> m_rows;
};

} // namespace vextral
