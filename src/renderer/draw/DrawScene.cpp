#include "renderer/draw/DrawScene.h"

#include "renderer/devices/DeviceTarget.h"
#include "renderer/draw/OutlineTarget.h"
#include "renderer/draw/PolygonSetup.h"
#include "renderer/draw/ScanlineTarget.h"
#include "renderer/draw/ZBufferTarget.h"
#include "renderer/scene/Scene.h"

namespace vextral {
namespace {

/// What has no extent is left out. False when the target stopped the walk.
template <class Extent>
bool DrawPrimList(Scene& scene, PolygonTarget& target, Extent extentOf)
{
    scene.PrepareShapes(Purpose::Polygons);
    for (const ItemList<Prim>* list : {&scene.CSGTrees(), &scene.Prims()})
        for (const auto& prim : *list)
            if (const int extent = prim->IsShown() ? extentOf(*prim) : 0; extent > 0 && prim->Tesselate(target, extent))
                return false;
    return true;
}

} // namespace

bool DrawsOnDevice(const Viewpoint& view)
{
    return view.mode == RenderMode::Outline || (view.mode == RenderMode::ZBuffer && !(view.flags & RENDER_PHONG));
}

std::unique_ptr<DrawingTarget> MakeTarget(Scene& scene, Viewpoint& view, Device* device,
                                          const RenderCallbacks& callbacks)
{
    if (device && DrawsOnDevice(view))
        return std::make_unique<DeviceTarget>(scene, view, callbacks, *device);
    if (view.mode == RenderMode::Outline)
        return std::make_unique<OutlineTarget>(scene, view, callbacks);
    return std::make_unique<ZBufferTarget>(scene, view, callbacks);
}

double FarthestDepth(const Scene& scene, const Viewpoint& view)
{
    double farthest = 0;
    for (const Prim* shape : scene.ShownShapes())
        for (int corner = 0; corner < 8; ++corner)
            farthest = std::max(farthest, (shape->Bounds().Corner(corner) - view.location).Dot(view.Direction()));
    return farthest;
}

bool DrawScene(Scene& scene, PolygonTarget& target)
{
    return DrawPrimList(scene, target, [&](const Prim& prim) { return prim.ScreenExtent(target.Projection()); });
}

void ScanScene(Scene& scene, Viewpoint& view, const RenderCallbacks& callbacks)
{
    ScanlineTarget target(scene, view, callbacks);
    if (DrawScene(scene, target))
        target.ScanlineRender();
    CleanupView(scene, &view);
}

void DrawVisibleEdges(Scene& scene, Viewpoint& view, const RenderCallbacks& callbacks)
{
    if (ZBufferTarget depths(scene, view, callbacks); !DrawScene(scene, depths))
        return;
    view.mode = RenderMode::Outline;
    OutlineTarget edges(scene, view, callbacks);
    DrawScene(scene, edges);
}

void CleanupView(Scene& scene, Viewpoint* view)
{
    if (const std::unique_ptr<PolygonSetup> setup = view ? std::move(view->setup) : nullptr; setup && setup->device)
        setup->device->EndFrame();
    scene.ReleaseBoundingTree();
}

void TesselateScene(Scene& scene, PolygonTarget& target)
{
    DrawPrimList(scene, target, [](const Prim&) { return Prim::kCollectedExtent; });
}

} // namespace vextral
