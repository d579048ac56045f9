/*
 * Traces the colors at pixel corners, then refines the pixels whose corners differ. TraceRow
 * publishes its corner row and then finishes the pixel row above, waiting if another thread still
 * traces the upper corners. Corner rows share a ring indexed by row modulo its size, so
 * ExpectRowsAtOnce must run before the first TraceRow. The mutex covers the row numbers, not the
 * colors.
 */
#include "renderer/trace/AdaptiveTracer.h"

#include "renderer/scene/Viewpoint.h"
#include "renderer/trace/RayContext.h"

namespace vextral {

int AdaptiveTracer::RowCount() const
{
    return m_view.height + 1;
}

// For 4 rows at once there are 5 places, and row 5 reuses that of row 0. Assigning also sets each
// `done` back to -1, so no earlier row passes for a published one.
void AdaptiveTracer::ExpectRowsAtOnce(int count)
{
    // The oldest row under way still reads the one before it.
    m_corners.assign(size_t(count) + 1, {std::vector<RtColor>(size_t(m_view.width) + 1)});
}

void AdaptiveTracer::TraceRow(RayContext& context, int row, ReportSink& sink)
{
    // A row that the sink breaks off is never published, so a thread waiting for it is released
    // only by GiveUp.
    if (!TraceCorners(context, row, sink))
        return;
    // Comes before the finishing work, so that the row below can go on while this one refines its
    // pixels.
    Publish(row);
    if (sink.EndRow(context) && row > 0 && WaitForCorners(row - 1))
        FinishPixels(context, row - 1, sink);
}

bool AdaptiveTracer::TraceCorners(RayContext& context, int row, ReportSink& sink)
{
    // Counts corners across the whole picture: with a width of 4, row 2 begins at 10. The light
    // numbers are seeded from this index and so do not depend on which thread traces the row.
    const uint32_t first = uint32_t(row) * uint32_t(m_view.width + 1);
    context.lens_random.Skip(first * m_plane.LensDrawsPerSample());
    std::vector<RtColor>& colors = Corners(row).colors;
    for (int column = 0; column <= m_view.width; ++column) {
        context.light_random = Random::ForIndex(first + column);
        const EyeSample sample = m_plane.TracePrimaryRay(context, column, row, 0);
        colors[column] = sample.color;
        // The last corner of a row and the whole last corner row have no pixel to preview.
        if (row < m_view.height && column < m_view.width && !sink.AddSample(context, column, row, sample))
            return false;
    }
    return true;
}

void AdaptiveTracer::FinishPixels(RayContext& context, int row, ReportSink& sink)
{
    const std::vector<RtColor>& top = Corners(row).colors;
    const std::vector<RtColor>& bottom = Corners(row + 1).colors;
    for (int column = 0; column < m_view.width; ++column) {
        // Indices that no corner has.
        const uint32_t index = ~(2 * (uint32_t(row) * uint32_t(m_view.width) + column));
        // Each pixel uses up two indices, this one and the one below it, which is why the count
        // above goes in steps of two.
        context.lens_random = Random::ForIndex(index);
        context.light_random = Random::ForIndex(index - 1);
        const Square pixel{double(column), double(row),       1, top[column], top[column + 1],
                           bottom[column], bottom[column + 1]};
        if (!sink.AddColor(context, column, row, SubdividePixel(context, pixel, 1)))
            return;
    }
}

RtColor AdaptiveTracer::SubdividePixel(RayContext& context, const Square& s, int depth) const
{
    const RenderSettings& settings = m_view.settings;
    const auto differ = [&](const RtColor& a, const RtColor& b) {
        return ColorDistance(a, b) > settings.alias_threshold;
    };
    // Compares the four sides and one diagonal. Depth starts at 1, so an alias_depth of 1 or less
    // always gives the plain mean of the corners.
    if (depth >= settings.alias_depth ||
        !(differ(s.topLeft, s.topRight) || differ(s.topLeft, s.bottomLeft) || differ(s.topRight, s.bottomRight) ||
          differ(s.bottomLeft, s.bottomRight) || differ(s.topLeft, s.bottomRight)))
        return (s.topLeft + s.topRight + s.bottomLeft + s.bottomRight) * 0.25f;

    const double half = s.side / 2;
    const auto trace = [&](int i, int j) {
        return m_plane.TraceColor(context, s.column + i * half, s.row + j * half, depth);
    };
    // Five new rays join the four known corners. A braced list is evaluated from left to right,
    // which fixes the order in which they draw random numbers.
    const RtColor grid[3][3] = {{s.topLeft, trace(1, 0), s.topRight},
                                {trace(0, 1), trace(1, 1), trace(2, 1)},
                                {s.bottomLeft, trace(1, 2), s.bottomRight}};
    RtColor sum{0, 0, 0, 0};
    // At the last level the nine samples count equally. With an alias_depth of 2, a pixel thus
    // costs at most five further rays.
    if (depth + 1 >= settings.alias_depth) {
        for (const auto& line : grid)
            for (const RtColor& color : line)
                sum += color;
        return sum * (1.0f / 9);
    }
    // Each quarter takes its corners from the grid, so rays are shared between quarters: the
    // center serves all four.
    for (int j = 0; j < 2; ++j)
        for (int i = 0; i < 2; ++i)
            sum += SubdividePixel(context,
                                  {s.column + i * half, s.row + j * half, half, grid[j][i], grid[j][i + 1],
                                   grid[j + 1][i], grid[j + 1][i + 1]},
                                  depth + 1);
    return sum * 0.25f;
}

void AdaptiveTracer::Publish(int row)
{
    const std::lock_guard lock(m_mutex);
    // Set under the lock after the colors are written, so a waiter that sees this number also sees
    // the finished colors.
    Corners(row).done = row;
    m_published.notify_all();
}

void AdaptiveTracer::GiveUp()
{
    const std::lock_guard lock(m_mutex);
    m_givenUp = true;
    m_published.notify_all();
}

bool AdaptiveTracer::WaitForCorners(int row)
{
    std::unique_lock lock(m_mutex);
    // Until the row is published, its place holds -1 or the number of an older row, hence the
    // comparison with the exact row.
    m_published.wait(lock, [&] { return Corners(row).done == row || m_givenUp; });
    return !m_givenUp;
}

} // namespace vextral
