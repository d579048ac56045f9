/*
 * Traces a picture row by row and passes the results to the caller in order. The two entry points
 * differ only in their RowTracer; TracePicture prepares the scene, picks serial or parallel work
 * and releases the tree. A tracer writes reports into a ReportSink: serially that is the Delivery
 * itself, in parallel a RowBuffer that is emptied into the Delivery when its row is due. A refusal
 * by the caller travels back as false from Deliver and ends the work.
 */
#include "renderer/trace/TraceView.h"

#include "renderer/scene/Scene.h"
#include "renderer/support/OrderedPipeline.h"
#include "renderer/support/Threads.h"
#include "renderer/trace/AdaptiveTracer.h"
#include "renderer/trace/PlainTracer.h"
#include "renderer/trace/RayContext.h"

#include <algorithm>
#include <utility>

namespace vextral {
namespace {

constexpr int kRowsAheadPerThread = 4;
/// A thread is worth starting for about this many pixels.
constexpr int kPixelsPerThread = 64;

/// Hands reports to the caller, at once.
class Delivery final : public ReportSink {
public:
    Delivery(Viewpoint& view, const RenderCallbacks& callbacks) : m_view(view), m_callbacks(callbacks) {}

    /// False when the caller wants no more.
    bool Deliver(const Report& report)
    {
        // The work is added before the callback runs, so a report that makes the caller stop still
        // counts.
        m_view.counters += report.work;
        if (report.kind == Report::Kind::Sample)
            m_view.zbuffer.At(report.column, report.row) = report.depth;
        // Each report overwrites `m_stopped`, so nothing may be delivered after the first false,
        // or the stop could be forgotten.
        if (report.kind == Report::Kind::RowEnd)
            m_stopped = m_callbacks.WantsToStop();
        else
            m_stopped = m_callbacks.pixel && m_callbacks.ReportPixel(report.column, report.row, report.record);
        return !m_stopped;
    }

    bool IsStopped() const { return m_stopped; }

private:
    // The same report is handed out again after each Commit and still holds its old values, which
    // the tracer must overwrite.
    Report& Next() override { return m_report; }
    bool Commit() override { return Deliver(m_report); }

    Viewpoint& m_view;
    const RenderCallbacks m_callbacks;
    Report m_report{};
    bool m_stopped = false;
};

/// Keeps the reports of a row until its turn comes. On a cache line of its own, as threads fill them side by side.
class alignas(64) RowBuffer final : public ReportSink {
public:
    explicit RowBuffer(const OrderedPipeline& pipeline) : m_pipeline(pipeline) {}

    bool DeliverTo(Delivery& delivery)
    {
        // The count is reset even if delivery stops halfway; the reports themselves stay allocated
        // for a later row.
        const size_t count = std::exchange(m_count, 0);
        for (size_t i = 0; i < count; ++i)
            if (!delivery.Deliver(m_reports[i]))
                return false;
        return true;
    }

private:
    Report& Next() override
    {
        // Growing may move the reports, so a reference from Next holds only until the next call.
        if (m_count == m_reports.size())
            m_reports.emplace_back();
        return m_reports[m_count++];
    }

    bool Commit() override { return !m_pipeline.IsStopped(); }

    const OrderedPipeline& m_pipeline;
    std::vector<Report> m_reports;
    size_t m_count = 0;
};

/// No ray is traced before the pixels ahead of it are delivered, as the caller's textures and volumes expect.
void TraceSerially(RowTracer& tracer, const RayContext& start, Delivery& delivery)
{
    tracer.ExpectRowsAtOnce(1);
    for (int row = 0; row < tracer.RowCount() && !delivery.IsStopped(); ++row) {
        // A copy for each row, as in TraceInParallel, so that a row does not start from the
        // context its predecessor left.
        RayContext context = start;
        tracer.TraceRow(context, row, delivery);
    }
}

void TraceInParallel(RowTracer& tracer, const RayContext& start, Delivery& delivery, int threads)
{
    const int window = threads * kRowsAheadPerThread;
    tracer.ExpectRowsAtOnce(window);
    OrderedPipeline pipeline(tracer.RowCount(), window, [&] { tracer.GiveUp(); });
    // Rows a window apart share a buffer: with 2 threads the window is 8, and rows 3 and 11 both
    // use buffer 3. Row 11 may therefore start only after row 3 is delivered.
    std::vector<RowBuffer> buffers(window, RowBuffer(pipeline));
    const auto produce = [&](int row) {
        RayContext context = start;
        tracer.TraceRow(context, row, buffers[row % window]);
    };
    pipeline.Run(threads, produce, [&](int row) { return buffers[row % window].DeliverTo(delivery); });
}

void TracePicture(RowTracer& tracer, Scene& scene, Viewpoint& view, const RenderCallbacks& callbacks)
{
    const auto tree = scene.PrepareTracing();
    RayContext start(scene, view, *tree);
    // The eye may already be inside some volumes, and each row's context starts with them.
    if (view.flags & RENDER_VOLUMES)
        start.inside = FindContainingPrims(scene, view.location);

    Delivery delivery(view, callbacks);
    // A picture of 16 by 8 pixels gets at most 2 threads; a smaller one comes to 1 or 0 and is
    // traced serially.
    const int threads = std::min({ThreadCount(), view.height, view.width * view.height / kPixelsPerThread});
    if (threads <= 1 || scene.CallsBack(view.flags))
        TraceSerially(tracer, start, delivery);
    else
        TraceInParallel(tracer, start, delivery, threads);
    // Only now, as `start` and the contexts copied from it refer to the tree.
    scene.ReleaseBoundingTree();
}

} // namespace

void TraceView(Scene& scene, Viewpoint& view, const RenderCallbacks& callbacks)
{
    PlainTracer tracer(view);
    TracePicture(tracer, scene, view, callbacks);
}

void AATraceView(Scene& scene, Viewpoint& view, const RenderCallbacks& callbacks)
{
    AdaptiveTracer tracer(view);
    TracePicture(tracer, scene, view, callbacks);
}

} // namespace vextral
