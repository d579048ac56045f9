/*
 * Turns traced pixels into reports. Begin takes a slot from the sink, moves the context's counters
 * into it and fills in a background pixel; the public functions then overwrite what they know and
 * commit. The result of the commit goes back to the tracer as the sign to continue or stop.
 */
#include "renderer/trace/RowTracer.h"

#include "renderer/prims/Prim.h"
#include "renderer/trace/ImagePlane.h"
#include "renderer/trace/RayContext.h"

#include <cstring>
#include <utility>

namespace vextral {

Report& ReportSink::Begin(Report::Kind kind, RayContext& context, int column, int row)
{
    Report& report = Next();
    report.kind = kind;
    report.column = column;
    report.row = row;
    // Moves the counters out and resets them, so that work is reported once, with the report that
    // follows it.
    report.work = std::exchange(context.counters, {});
    std::memset(&report.record, 0, sizeof report.record); // with its padding: equal pixels are equal bytes
    report.record.kind = PIXEL_BACKGROUND;
    report.record.distance = float(kFarAway);
    return report;
}

bool ReportSink::AddSample(RayContext& context, int column, int row, const EyeSample& sample)
{
    Report& report = Begin(Report::Kind::Sample, context, column, row);
    report.depth = float(sample.depth);
    PixelRecord& record = report.record;
    sample.color.ToArray(record.rgba);
    // A ray that hit nothing keeps the background kind and far distance set by Begin, but still
    // delivers its color.
    if (const HitRecord& hit = sample.hit; hit.prim) {
        record.distance = float(hit.t);
        for (int axis = 0; axis < 3; ++axis) {
            record.local[axis] = float(hit.local_point[axis]);
            record.normal[axis] = float(hit.normal[axis]);
        }
        record.uv[0] = float(hit.uv.x);
        record.uv[1] = float(hit.uv.y);
        record.kind = PIXEL_HIT;
        record.prim = ToHandle(hit.prim);
        record.texture = ToHandle(hit.prim->GetEffectiveTexture());
    }
    return Commit();
}

bool ReportSink::AddColor(RayContext& context, int column, int row, const RtColor& color)
{
    // Only the color is meaningful here: kind and distance remain those of a background pixel,
    // even if the pixel shows a shape.
    color.ToArray(Begin(Report::Kind::Color, context, column, row).record.rgba);
    return Commit();
}

bool ReportSink::EndRow(RayContext& context)
{
    // The report exists for its kind and its remaining counters; its column and row are just
    // zeros.
    Begin(Report::Kind::RowEnd, context, 0, 0);
    return Commit();
}

} // namespace vextral
