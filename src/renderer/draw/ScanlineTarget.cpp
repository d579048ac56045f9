#include "renderer/draw/ScanlineTarget.h"

#include "renderer/scene/Scene.h"
#include "renderer/support/OrderedPipeline.h"
#include "renderer/support/Pqueue.h"
#include "renderer/support/Threads.h"

#include <cstring>
#include <ranges>

namespace vextral {
namespace {

constexpr int kRowsAheadPerThread = 4;

/// A row that waits for its turn. On a cache line of its own, as threads fill them side by side.
struct alignas(64) ShadedRow {
    struct Pixel {
        int column;
        float depth;
        PixelRecord record;
    };

    ScanRow layers;
    std::vector<Pixel> pixels = {};
};

ScanBuffers& BuffersOf(Viewpoint& view)
{
    if (!view.scan_buffers)
        view.scan_buffers = std::make_unique<ScanBuffers>();
    return *view.scan_buffers;
}

} // namespace

ScanlineTarget::ScanlineTarget(Scene& scene, Viewpoint& view, const RenderCallbacks& callbacks)
    : ScreenTarget(scene, view, callbacks, ShadingFor(view.flags & ~RENDER_DEPTH_ONLY)),
      m_callsBack(scene.CallsBack(view.flags)), m_buffers(BuffersOf(view))
{
    m_buffers.Reset(Projection().height);
}

uint32_t ScanlineTarget::Keep(const ShapeTraits& shape, const ScreenVertex& vertex)
{
    // Under flat shading the first vertex has values of its polygon's own.
    if (vertex.shared_index < 0 || m_shading == Shading::Flat)
        return m_buffers.vertices.Add(vertex);
    std::vector<ScanBuffers::SharedPlace>& places = m_buffers.shared_places;
    if (size_t(vertex.shared_index) >= places.size())
        places.resize(size_t(vertex.shared_index) + 1);
    ScanBuffers::SharedPlace& place = places[vertex.shared_index];
    if (place.shape != &shape)
        place = {&shape, m_buffers.vertices.Add(vertex)};
    return place.number;
}

bool ScanlineTarget::Rasterize(const ShapeTraits& shape, ScreenPolygon polygon)
{
    m_numbers.clear();
    ForEachSegment(polygon, Projection().height, [&](const ScanSegment& segment) {
        if (m_numbers.empty())
            for (const ScreenVertex& vertex : polygon)
                m_numbers.push_back(Keep(shape, vertex));
        const auto number = [&](const ScreenVertex* vertex) { return m_numbers[vertex - polygon.data()]; };
        m_buffers.segment_buckets[segment.start].push_back({{number(segment.first.from), number(segment.first.to),
                                                             number(segment.second.from), number(segment.second.to)},
                                                            m_numbers[0],
                                                            segment.end,
                                                            &shape});
        return false;
    });
    return false;
}

std::vector<std::vector<const FiledSegment*>> ScanlineTarget::ActiveSegmentsByRow() const
{
    std::vector<std::vector<const FiledSegment*>> rows(m_buffers.segment_buckets.size());
    Pqueue<const FiledSegment> active;
    for (size_t row = 0; row < rows.size(); ++row) {
        for (const FiledSegment& segment : std::views::reverse(m_buffers.segment_buckets[row]))
            active.Insert(&segment, segment.end);
        rows[row].resize(active.Size());
        for (size_t i = 0; i < active.Size(); ++i)
            rows[row][i] = active.ItemAt(i);
        active.DiscardUpTo(int(row) + 1);
    }
    return rows;
}

bool ScanlineTarget::Deliver(int column, int row, const PixelRecord& record, float depth)
{
    if (m_callbacks.ReportPixel(column, row, record))
        return true;
    m_view.zbuffer.At(column, row) = depth;
    return false;
}

void ScanlineTarget::ScanlineRender()
{
    const auto active = ActiveSegmentsByRow();
    const int height = Projection().height;
    const int threads = m_callsBack ? 1 : std::min(ThreadCount(), height);
    ScanRow blank(m_shader, m_buffers.vertices, m_shading, Projection().width, m_view.scanline_depth);

    // Nothing is shaded before the pixels ahead of it are delivered, as the caller's textures expect.
    if (threads == 1) {
        bool stopped = false;
        for (int row = 0; row < height && !stopped; ++row) {
            stopped = blank.Render(row, active[row], [&](int column, const PixelRecord& record, float depth) {
                return Deliver(column, row, record, depth);
            });
            m_view.counters += blank.Work();
        }
        return;
    }

    const int window = threads * kRowsAheadPerThread;
    std::vector<ShadedRow> buffers(window, {blank});
    OrderedPipeline pipeline(height, window, [] {});
    const auto produce = [&](int row) {
        ShadedRow& buffer = buffers[row % window];
        buffer.pixels.clear();
        buffer.layers.Render(row, active[row], [&](int column, const PixelRecord& record, float depth) {
            auto& pixel = buffer.pixels.emplace_back();
            pixel.column = column;
            pixel.depth = depth;
            std::memcpy(&pixel.record, &record, sizeof record);
            return pipeline.IsStopped();
        });
    };
    pipeline.Run(threads, produce, [&](int row) {
        const ShadedRow& buffer = buffers[row % window];
        m_view.counters += buffer.layers.Work();
        return std::ranges::none_of(
            buffer.pixels, [&](const auto& pixel) { return Deliver(pixel.column, row, pixel.record, pixel.depth); });
    });
}

} // namespace vextral
