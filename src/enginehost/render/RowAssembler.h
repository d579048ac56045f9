#pragma once

#include <QRect>

#include <array>
#include <cstdint>
#include <optional>
#include <vector>

namespace zelto {

using Rgb = std::array<std::uint8_t, 3>;

/// A finished row of the rendered region.
struct PixelRow {
    int y = 0;
    int left = 0;
    std::vector<Rgb> pixels;
    bool isLast = false;
};

/// Takes pixels in any order and gives whole rows from top to bottom.
class RowAssembler {
public:
    explicit RowAssembler(const QRect& region);

    /// Pixels outside the region, or of a row already taken, are dropped.
    void Put(int x, int y, Rgb color);
    /// The next row, once it is complete.
    std::optional<PixelRow> TakeRow();
    bool AreAllTaken() const { return m_remaining.isEmpty(); }

private:
    struct PendingRow {
        std::vector<Rgb> pixels;
        std::vector<std::uint8_t> seen;
        int missing = 0;
    };

    QRect m_remaining;
    std::vector<PendingRow> m_rows; // from the top of what remains, as far as pixels have come
};

} // namespace zelto
