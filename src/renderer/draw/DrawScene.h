#pragma once

// The passes of the polygon renderers over a scene. Each takes a view that is set up.

#include "renderer/scene/RenderCallbacks.h"

#include <memory>

namespace vextral {

class Device;
class DrawingTarget;
class PolygonTarget;
class Prim;
class Scene;
class Viewpoint;

/// Outlines or filled polygons, as the view's mode says; on `device` where there is one and the flags allow it.
std::unique_ptr<DrawingTarget> MakeTarget(Scene& scene, Viewpoint& view, Device* device,
                                          const RenderCallbacks& callbacks);

/// Whether polygons go to the view's device, if it has one, and not through the Z-buffer.
bool DrawsOnDevice(const Viewpoint& view);

/// How far what is shown reaches along the view's direction.
double FarthestDepth(const Scene& scene, const Viewpoint& view);

/// Sends what is shown and in sight: the CSG trees, then the other shapes. False when the target stopped it.
bool DrawScene(Scene& scene, PolygonTarget& target);

void ScanScene(Scene& scene, Viewpoint& view, const RenderCallbacks& callbacks);

/// Fills the depth buffer, and then draws the edges that it does not hide.
void DrawVisibleEdges(Scene& scene, Viewpoint& view, const RenderCallbacks& callbacks);

/// Ends the frame of the view's device, and releases the scene's tree. The view may be null.
void CleanupView(Scene& scene, Viewpoint* view);

/// Sends all that is shown, wherever it lies.
void TesselateScene(Scene& scene, PolygonTarget& target);

} // namespace vextral
