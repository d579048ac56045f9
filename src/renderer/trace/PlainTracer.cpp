/*
 * Traces a row pixel by pixel, one level 0 sample each, and stops without an end report once the
 * sink declines a sample.
 */
#include "renderer/trace/PlainTracer.h"

#include "renderer/scene/Viewpoint.h"
#include "renderer/trace/RayContext.h"

namespace vextral {

int PlainTracer::RowCount() const
{
    return m_view.height;
}

void PlainTracer::TraceRow(RayContext& context, int row, ReportSink& sink)
{
    const uint32_t first = uint32_t(row) * uint32_t(m_view.width);
    // Each row has a fresh context, so its generator must jump over the draws of all earlier
    // pixels: row 2 of a picture 100 wide skips those of 200. Results then do not depend on which
    // thread takes the row.
    context.lens_random.Skip(first * m_plane.LensDrawsPerSample());
    for (int column = 0; column < m_view.width; ++column) {
        context.light_random = Random::ForIndex(first + column);
        if (!sink.AddSample(context, column, row, m_plane.TracePrimaryRay(context, column, row, 0)))
            return;
    }
    sink.EndRow(context);
}

} // namespace vextral
