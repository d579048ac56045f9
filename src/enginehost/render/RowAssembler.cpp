#include "enginehost/render/RowAssembler.h"

#include <utility>

namespace zelto {

RowAssembler::RowAssembler(const QRect& region) : m_remaining(region) {}

void RowAssembler::Put(int x, int y, Rgb colour)
{
    if (x < m_remaining.left() || x > m_remaining.right() || y < m_remaining.top() || y > m_remaining.bottom())
        return;

    PendingRow& row = m_rows[y];
    if (row.pixels.empty()) {
        row.missing = m_remaining.width();
        row.pixels.resize(std::size_t(row.missing));
        row.seen.resize(std::size_t(row.missing));
    }
    const auto column = std::size_t(x - m_remaining.left());
    row.pixels[column] = colour;
    if (!std::exchange(row.seen[column], 1))
        --row.missing;
}

std::optional<PixelRow> RowAssembler::TakeRow()
{
    const auto next = m_rows.find(m_remaining.top());
    if (next == m_rows.end() || next->second.missing > 0)
        return std::nullopt;

    PixelRow row{next->first, m_remaining.left(), std::move(next->second.pixels)};
    m_rows.erase(next);
    m_remaining.setTop(row.y + 1);
    return row;
}

} // namespace zelto
