#include "renderer/java/ArgbCanvas.h"

#include <cstdlib>
#include <utility>

namespace vextral::java {

namespace {

/// One coordinate of a segment.
struct Run {
    int64_t from, to;

    uint64_t Length() const { return uint64_t(std::abs(to - from)); }
    int At(uint64_t steps) const { return int(to < from ? from - int64_t(steps) : from + int64_t(steps)); }
    /// The part between 0 and `size`, without its end.
    int First() const { return int(std::max<int64_t>(std::min(from, to), 0)); }
    int End(int size) const { return int(std::min<int64_t>(std::max(from, to) + 1, size)); }
};

/// Where Bresenham's walk has the shorter run when the longer is at `position`. Worked out, not walked to, so that a
/// segment costs no more than its part in the image.
int Across(const Run& longer, const Run& shorter, int position)
{
    const uint64_t length = longer.Length();
    if (length == 0)
        return shorter.At(0);
    const uint64_t product = uint64_t(std::abs(position - longer.from)) * shorter.Length();
    return shorter.At(product / length + (2 * (product % length) >= length));
}

} // namespace

void ArgbCanvas::DrawSegment(int x0, int y0, int x1, int y1, uint32_t argb)
{
    const Run xs{x0, x1}, ys{y0, y1};
    const PixelRectangle box{xs.First(), ys.First(), xs.End(m_width), ys.End(m_height)};
    if (box.x0 >= box.x1 || box.y0 >= box.y1)
        return;
    if (ys.Length() < xs.Length()) {
        for (int x = box.x0; x < box.x1; ++x)
            Plot(x, Across(xs, ys, x), argb);
    } else {
        for (int y = box.y0; y < box.y1; ++y)
            Plot(Across(ys, xs, y), y, argb);
    }
    Merge(box);
}

std::optional<PixelRectangle> ArgbCanvas::TakeDirtyRectangle()
{
    if (m_dirty == kNothing)
        return std::nullopt;
    return std::exchange(m_dirty, kNothing);
}

} // namespace vextral::java
