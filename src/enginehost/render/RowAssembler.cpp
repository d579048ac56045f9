#include "enginehost/render/RowAssembler.h"

#include <utility>

namespace zelto {

RowAssembler::RowAssembler(const QRect& region) : m_remaining(region) {}

void RowAssembler::Put(int x, int y, Rgb color)
{
    if (x < m_remaining.left() || x > m_remaining.right() || y < m_remaining.top() || y > m_remaining.bottom())
        return;

    const auto index = std::size_t(y - m_remaining.top());
    if (index >= m_rows.size())
        m_rows.resize(index + 1);
    PendingRow& row = m_rows[index];
    if (row.pixels.empty()) {
        row.missing = m_remaining.width();
        row.pixels.resize(std::size_t(row.missing));
        row.seen.resize(std::size_t(row.missing));
    }
    const auto column = std::size_t(x - m_remaining.left());
    row.pixels[column] = color;
    if (!std::exchange(row.seen[column], 1))
        --row.missing;
}

std::optional<PixelRow> RowAssembler::TakeRow()
{
    if (m_rows.empty() || m_rows.front().pixels.empty() || m_rows.front().missing > 0)
        return std::nullopt;

    PixelRow row{m_remaining.top(), m_remaining.left(), std::move(m_rows.front().pixels)};
    m_rows.erase(m_rows.begin());
    m_remaining.setTop(row.y + 1);
    row.isLast = AreAllTaken();
    return row;
}

} // namespace zelto
