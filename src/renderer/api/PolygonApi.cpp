// The renderers that draw polygons, and drawing into the picture of any renderer.

#include "renderer/api/Handles.h"
#include "renderer/draw/CollectingTarget.h"
#include "renderer/draw/DrawScene.h"
#include "renderer/draw/DrawingTarget.h"
#include "renderer/draw/LinePainter.h"
#include "renderer/draw/PointPainter.h"
#include "renderer/draw/PolygonSetup.h"

using namespace vextral;

namespace {

int SetUpPolygons(VxHandle scene, VxHandle view, RenderMode mode, int device, int flags,
                  const RenderCallbacks& callbacks)
{
    return WithView(scene, view, [&](Scene& s, Viewpoint& v) {
        if (!v.SetupView(s.settings, mode, flags))
            return 0;
        s.PrepareShapes(Purpose::Polygons);
        auto setup = std::make_unique<PolygonSetup>();
        setup->callbacks = callbacks;
        if (Device::IsDevice(device)) {
            setup->device_number = device;
            setup->device = Device::Open(device, callbacks.user_data, v);
            if (!setup->device || !setup->device->BeginFrame(FarthestDepth(s, v)))
                return 0;
        }
        v.setup = std::move(setup);
        return 1;
    });
}

void DrawIfSetUpFor(RenderMode mode, VxHandle scene, VxHandle view)
{
    WithView(scene, view, [&](Scene& s, Viewpoint& v) {
        if (v.setup && v.mode == mode)
            DrawScene(s, *MakeTarget(s, v, v.setup->Output(), v.setup->callbacks));
    });
}

/// Runs `action` on a view that has a picture, with the device of that number or null for the callbacks: the one that
/// the view is set up for, else one over `record`. Without such a device the result is 0.
template <class Action>
int DrawInto(VxHandle scene, VxHandle view, int number, void* record, Action action)
{
    return WithView(scene, view, [&](Scene& s, Viewpoint& v) {
        if (!v.picture.Exists())
            return 0;
        if (!Device::IsDevice(number) || v.mode == RenderMode::ScanLine || v.mode == RenderMode::RayTrace)
            return action(s, v, static_cast<Device*>(nullptr));
        if (v.setup && v.setup->device_number == number)
            return action(s, v, v.setup->device.get());
        const std::unique_ptr<Device> device = Device::Open(number, record, v);
        return device ? action(s, v, device.get()) : 0;
    });
}

RtVector VectorAt(const double* values, int index)
{
    return {values[3 * index], values[3 * index + 1], values[3 * index + 2]};
}

SurfacePolygon MakeTriangle(const double* points, const double* normals, const double* uvs)
{
    const RtVector first = VectorAt(points, 0);
    const RtVector faceNormal = (VectorAt(points, 1) - first).Cross(VectorAt(points, 2) - first);
    SurfacePolygon triangle;
    triangle.n = 3;
    for (int i = 0; i < 3; ++i) {
        SurfaceVertex& vertex = triangle.v[i];
        vertex.world_point = vertex.local_point = VectorAt(points, i);
        vertex.normal = normals ? VectorAt(normals, i) : faceNormal;
        vertex.u = uvs ? uvs[3 * i] : vertex.world_point.y;
        vertex.v = uvs ? uvs[3 * i + 1] : vertex.world_point.z;
    }
    return triangle;
}

} // namespace

int RenderSetup(VxHandle scene, VxHandle view, int device, int flags, AbortCallback abort_callback,
                PixelCallback pixel_callback, void* user)
{
    return SetUpPolygons(scene, view, RenderMode::ZBuffer, device, flags, {abort_callback, pixel_callback, user});
}

void RenderScene(VxHandle scene, VxHandle view)
{
    DrawIfSetUpFor(RenderMode::ZBuffer, scene, view);
}

int RenderCleanup(VxHandle scene, VxHandle view)
{
    return With<Scene>(scene, [&](Scene& s) {
        CleanupView(s, As<Viewpoint>(view));
        return 1;
    });
}

int Render(VxHandle scene, VxHandle view, int device, int flags, AbortCallback abort_callback,
           PixelCallback pixel_callback, void* user)
{
    if (!RenderSetup(scene, view, device, flags, abort_callback, pixel_callback, user))
        return 0;
    RenderScene(scene, view);
    return RenderCleanup(scene, view);
}

int OutlineSetup(VxHandle scene, VxHandle view, int device, int flags, AbortCallback abort_callback,
                 SegmentCallback segment_callback, void* user)
{
    return SetUpPolygons(scene, view, RenderMode::Outline, device, flags & ~kFlagsWithRays,
                         {abort_callback, nullptr, user, segment_callback});
}

void OutlineScene(VxHandle scene, VxHandle view)
{
    DrawIfSetUpFor(RenderMode::Outline, scene, view);
}

int OutlineCleanup(VxHandle scene, VxHandle view)
{
    return RenderCleanup(scene, view);
}

int Outline(VxHandle scene, VxHandle view, int device, int flags, AbortCallback abort_callback,
            SegmentCallback segment_callback, void* user)
{
    if (!OutlineSetup(scene, view, device, flags, abort_callback, segment_callback, user))
        return 0;
    OutlineScene(scene, view);
    return OutlineCleanup(scene, view);
}

void Scanner(VxHandle scene, VxHandle view, int, int flags, AbortCallback abort_callback, PixelCallback pixel_callback,
             void* user)
{
    SetUpAnd(scene, view, RenderMode::ScanLine, flags, [&](Scene& s, Viewpoint& v) {
        ScanScene(s, v, {abort_callback, pixel_callback, user});
    });
}

int HiddenLine(VxHandle scene, VxHandle view, int, int, AbortCallback abort_callback, PixelCallback pixel_callback,
               void* user)
{
    return SetUpAnd(scene, view, RenderMode::ZBuffer, RENDER_DEPTH_ONLY, [&](Scene& s, Viewpoint& v) {
        DrawVisibleEdges(s, v, {abort_callback, pixel_callback, user});
    });
}

void TesselateAll(VxHandle scene, VxHandle view, AbortCallback abort_callback, TesselationCallback polygon_callback,
                  void* user)
{
    WithView(scene, view, [&](Scene& s, Viewpoint& v) {
        v.SetupCollecting();
        CollectingTarget target(false, polygon_callback, {abort_callback, nullptr, user});
        TesselateScene(s, target);
    });
}

void TesselatePrim(VxHandle scene, VxHandle view, VxHandle prim, AbortCallback abort_callback,
                   TesselationCallback polygon_callback, void* user)
{
    WithView(scene, view, [&](Scene&, Viewpoint& v) {
        if (Prim* shape = As<Prim>(prim)) {
            v.SetupCollecting();
            shape->Owner()->PrepareShapes(Purpose::Polygons, shape);
            CollectingTarget target(true, polygon_callback, {abort_callback, nullptr, user});
            shape->Tesselate(target, Prim::kCollectedExtent);
        }
    });
}

void DrawPoint(VxHandle scene, VxHandle view, int device, PixelCallback pixel_callback, double x, double y, double z,
               const float* rgba4, void* user)
{
    if (!rgba4)
        return;
    DrawInto(scene, view, device, user, [&](Scene&, Viewpoint& v, Device* output) {
        if (output)
            output->DrawPoint({x, y, z}, RtColor::FromArray(rgba4), std::nullopt);
        else
            PointPainter(v, pixel_callback, user).DrawPoint({x, y, z}, RtColor::FromArray(rgba4));
        return 0;
    });
}

void DrawFatPoint(VxHandle scene, VxHandle view, int, PixelCallback pixel_callback, double x, double y, double z,
                  double size, const float* rgba4, void* user)
{
    if (!rgba4)
        return;
    WithView(scene, view, [&](Scene&, Viewpoint& v) {
        if (v.setup && v.setup->Output())
            v.setup->device->DrawPoint({x, y, z}, RtColor::FromArray(rgba4),
                                       size > 0 ? std::min(size, PointPainter::kLargestSize) : 1);
        else
            PointPainter(v, pixel_callback, user).DrawFatPoint({x, y, z}, size, RtColor::FromArray(rgba4));
    });
}

int DrawLine(VxHandle scene, VxHandle view, int device, PixelCallback pixel_callback, double x0, double y0, double z0,
             double x1, double y1, double z1, const float* rgba4, void* user)
{
    if (!rgba4)
        return 0;
    return DrawInto(scene, view, device, user, [&](Scene&, Viewpoint& v, Device* output) -> int {
        const RtVector from{x0, y0, z0}, to{x1, y1, z1};
        if (output)
            return !output->DrawLine(from, to, RtColor::FromArray(rgba4));
        const auto ends = ClipLine(v.picture.projection, from, to);
        if (ends) {
            const LinePainter painter(v, pixel_callback, user);
            const auto endAt = [&](const SurfaceVertex& end) {
                return painter.EndAt(end.projected.x / end.w, end.projected.y / end.w, end.projected.z);
            };
            painter.DrawDepthTestedLine(endAt(ends->front()), endAt(ends->back()), RtColor::FromArray(rgba4));
        }
        return !ends;
    });
}

int DrawTriangle(VxHandle scene, VxHandle view, int device, PixelCallback pixel_callback, const double* vertices9,
                 const double* normals9, const double* uvs9, void* user)
{
    if (!vertices9)
        return 0;
    return DrawInto(scene, view, device, user, [&](Scene& s, Viewpoint& v, Device* output) -> int {
        RenderCallbacks callbacks = v.setup ? v.setup->callbacks : RenderCallbacks();
        callbacks.pixel = pixel_callback;
        callbacks.user_data = user;
        if (v.setup) {
            v.setup->callbacks = callbacks;
            v.setup->bypasses_device = !output;
        }
        return MakeTarget(s, v, output, callbacks)->ScanPolygon(nullptr, MakeTriangle(vertices9, normals9, uvs9));
    });
}
