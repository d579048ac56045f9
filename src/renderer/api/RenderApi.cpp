#include "renderer/api/Handles.h"
#include "renderer/draw/PointPainter.h"
#include "renderer/trace/RayContext.h"
#include "renderer/trace/Shade.h"
#include "renderer/trace/Trace.h"
#include "renderer/trace/TraceView.h"

#include <algorithm>
#include <climits>

using namespace vextral;

namespace {

/// Sets the view up and then runs `action`; 1 when both were done.
template <class Action>
int SetUpAnd(VxHandle scene, VxHandle view, RenderMode mode, int flags, Action action)
{
    return With<Scene>(scene, [&](Scene& s) {
        Viewpoint* v = As<Viewpoint>(view);
        if (!v || !v->SetupView(s.settings, mode, flags))
            return 0;
        action(s, *v);
        return 1;
    });
}

} // namespace

void Tracer(VxHandle scene, VxHandle view, int, int flags, AbortCallback abort_callback, PixelCallback pixel_callback,
            void* user)
{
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
    return SetUpAnd(scene, view, RenderMode::RayTrace, flags, [](Scene& s, Viewpoint&) { s.PrepareTracing(); });
}

void ShadePoint(VxHandle scene, VxHandle view, int flags, TextureRecord* record, Surface* surface, float* rgba4)
{
    Viewpoint* v = As<Viewpoint>(view);
    if (!v || !record || !rgba4)
        return;
    if (!surface)
        return kWhite.ToArray(rgba4);
    With<Scene>(scene, [&](Scene& s) {
        ShadingPoint point = ShadingPoint::FromRecord(*record);
        point.depth = point.depth > 0 ? std::min<double>(point.depth, kDeepestRecursion) : 0;
        const auto tree = s.PrepareTracing();
        RayContext context(s, *v, *tree);
        context.light_random = v->point_random;
        Shade(context, *surface, flags, point).ToArray(rgba4);
        v->point_random = context.light_random;
        v->counters += context.counters;
    });
}

int RenderSetup(VxHandle scene, VxHandle view, int device, int flags, AbortCallback, PixelCallback, void*)
{
    return device != DEVICE_OPENGL && SetUpAnd(scene, view, RenderMode::ZBuffer, flags,
                                               [](Scene& s, Viewpoint&) { s.PrepareShapes(Purpose::Polygons); });
}

int RenderCleanup(VxHandle scene, VxHandle)
{
    return With<Scene>(scene, [](Scene& s) {
        s.ReleaseBoundingTree();
        return 1;
    });
}

void GetTraceStatistics(VxHandle, VxHandle view, int* rays, int* eye, int* shadow, int* reflected, int* transmitted,
                        int* boxes, int* pops, int* tests, int* hits, int* volume)
{
    const TraceCounters counters = With<Viewpoint>(view, [](Viewpoint& v) { return v.counters; });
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
    return scene ? With<Viewpoint>(view, [](Viewpoint& v) { return v.zbuffer.Rows(); }) : nullptr;
}

void SetZBuffer(VxHandle scene, VxHandle view, const float* depths)
{
    Viewpoint* v = As<Viewpoint>(view);
    if (scene && v && depths && v->zbuffer.Rows() && v->zbuffer.Width() == v->width && v->zbuffer.Height() == v->height)
        std::copy_n(depths, size_t(v->width) * size_t(v->height), v->zbuffer.Rows()[0]);
}

float GetZBufferEntry(VxHandle scene, VxHandle view, int column, int row)
{
    Viewpoint* v = As<Viewpoint>(view);
    return scene && v && v->zbuffer.Contains(column, row) ? v->zbuffer.At(column, row) : float(kFarAway);
}

void DrawPoint(VxHandle, VxHandle view, int device, PixelCallback pixel_callback, double x, double y, double z,
               const float* rgba4, void* user)
{
    Viewpoint* v = As<Viewpoint>(view);
    if (v && rgba4 && (device != DEVICE_OPENGL || v->mode == RenderMode::RayTrace))
        PointPainter(*v, pixel_callback, user).DrawPoint({x, y, z}, RtColor::FromArray(rgba4));
}

void DrawFatPoint(VxHandle, VxHandle view, int, PixelCallback pixel_callback, double x, double y, double z, double size,
                  const float* rgba4, void* user)
{
    Viewpoint* v = As<Viewpoint>(view);
    if (v && rgba4)
        PointPainter(*v, pixel_callback, user).DrawFatPoint({x, y, z}, size, RtColor::FromArray(rgba4));
}
