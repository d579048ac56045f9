/*
 * Runs the ray tracer and gives access to its by-products: single shaded points, ray counters and
 * the depth buffer. The tracing calls go through SetUpAnd with the RayTrace mode and then act on
 * the resolved scene and view. The view carries the state shared between calls: its counters grow
 * as points are shaded and are read back by the statistics call, and its depth buffer is exchanged
 * with a drawing device when one is in use.
 */
#include "renderer/api/Handles.h"
#include "renderer/draw/DrawScene.h"
#include "renderer/draw/PolygonSetup.h"
#include "renderer/trace/RayContext.h"
#include "renderer/trace/Shade.h"
#include "renderer/trace/Trace.h"
#include "renderer/trace/TraceView.h"

#include <algorithm>
#include <climits>
#include <cstring>

using namespace vextral;

namespace {

/// The device that has the depths of the view's polygons, if any.
Device* DrawingDevice(const Viewpoint& view)
{
    // The setup is tested first because it is dereferenced for the output device; a view without
    // one has no device.
    return view.setup && DrawsOnDevice(view) ? view.setup->Output() : nullptr;
}

} // namespace

void Tracer(VxHandle scene, VxHandle view, int, int flags, AbortCallback abort_callback, PixelCallback pixel_callback,
            void* user)
{
    // The unnamed int is ignored. AATracer differs only in calling AATraceView.
    SetUpAnd(scene, view, RenderMode::RayTrace, flags, [&](Scene& s, Viewpoint& v) {
        TraceView(s, v, {abort_callback, pixel_callback, user});
    });
}

void AATracer(VxHandle scene, VxHandle view, int, int flags, AbortCallback abort_callback, PixelCallback pixel_callback,
              void* user)
{
    SetUpAnd(scene, view, RenderMode::RayTrace, flags, [&](Scene& s, Viewpoint& v) {
        AATraceView(s, v, {abort_callback, pixel_callback, user});
    });
}

int SetupTracer(VxHandle scene, VxHandle view, int flags)
{
    // Prepares the scene for tracing without sending a ray; what PrepareTracing returns is
    // discarded here.
    return SetUpAnd(scene, view, RenderMode::RayTrace, flags, [](Scene& s, Viewpoint&) { s.PrepareTracing(); });
}

void ShadePoint(VxHandle scene, VxHandle view, int flags, TextureRecord* record, Surface* surface, float* rgba4)
{
    Viewpoint* v = As<Viewpoint>(view);
    if (!v || !record || !rgba4)
        return;
    // Without a surface the answer is plain white, given before the scene is even looked at.
    if (!surface)
        return kWhite.ToArray(rgba4);
    With<Scene>(scene, [&](Scene& s) {
        ShadingPoint point = ShadingPoint::FromRecord(*record);
        // Keeps the caller's depth between 0 and kDeepestRecursion: -2 becomes 0, and anything
        // above the limit becomes the limit.
        point.depth = point.depth > 0 ? std::min<double>(point.depth, kDeepestRecursion) : 0;
        // The tree must outlive the context that refers to it, so it is held in a local declared
        // first.
        const auto tree = s.PrepareTracing();
        RayContext context(s, *v, *tree);
        // The random state is borrowed from the view and stored back after shading, so successive
        // calls continue one sequence instead of repeating it.
        context.light_random = v->point_random;
        Shade(context, *surface, flags, point).ToArray(rgba4);
        v->point_random = context.light_random;
        v->counters += context.counters;
    });
}

void GetTraceStatistics(VxHandle, VxHandle view, int* rays, int* eye, int* shadow, int* reflected, int* transmitted,
                        int* boxes, int* pops, int* tests, int* hits, int* volume)
{
    const TraceCounters counters = With<Viewpoint>(view, [](Viewpoint& v) { return v.counters; });
    // The 64-bit counts are capped to fit an int: 3000000000 is reported as 2147483647 rather than
    // wrapping.
    const auto give = [](int* place, uint64_t count) { Give(place, int(std::min<uint64_t>(count, INT_MAX))); };
    give(rays, counters.rays);
    give(eye, counters.eye);
    give(shadow, counters.shadow);
    give(reflected, counters.reflected);
    give(transmitted, counters.transmitted);
    give(boxes, counters.boxes);
    give(pops, counters.pops);
    give(tests, counters.tests);
    give(hits, counters.hits);
    give(volume, counters.volume);
}

float** GetZBuffer(VxHandle scene, VxHandle view)
{
    return WithView(scene, view, [](Scene&, Viewpoint& v) {
        // The device holds newer depths than the buffer when it draws, so they are read in before
        // the rows are handed out. The rows are the view's own storage.
        if (Device* device = DrawingDevice(v))
            device->ReadDepths(v.zbuffer);
        return v.zbuffer.Rows();
    });
}

void SetZBuffer(VxHandle scene, VxHandle view, const float* depths)
{
    WithView(scene, view, [&](Scene&, Viewpoint& v) {
        // The copy below is sized by the view, so a buffer of other dimensions is refused;
        // otherwise it could run past the end.
        if (!depths || !v.zbuffer.Rows() || v.zbuffer.Width() != v.width || v.zbuffer.Height() != v.height)
            return;
        // The source may be the very rows GetZBuffer gave out, and memmove allows such overlap. A
        // 640 by 480 view copies 307200 floats as one block.
        std::memmove(v.zbuffer.Rows()[0], depths, sizeof(float) * size_t(v.width) * size_t(v.height));
        if (Device* device = DrawingDevice(v))
            device->ResetDepths();
    });
}

float GetZBufferEntry(VxHandle scene, VxHandle view, int column, int row)
{
    Viewpoint* v = As<Viewpoint>(view);
    // Reads the buffer as it stands, without fetching from a device as GetZBuffer does. A position
    // outside it gives kFarAway.
    return scene && v && v->zbuffer.Contains(column, row) ? v->zbuffer.At(column, row) : float(kFarAway);
}
