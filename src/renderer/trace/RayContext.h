#pragma once

#include "renderer/fields/BlobComponent.h"
#include "renderer/math/Random.h"
#include "renderer/math/RtColor.h"
#include "renderer/scene/TraceCounters.h"
#include "renderer/trace/InsideList.h"

#include <array>

namespace vextral {

class BoundingTree;
class LightPrim;
class Viewpoint;

/// A light of the scene, with what last shut it out at each depth of the recursion.
struct LightState {
    const LightPrim* light;
    std::array<const Prim*, 10> occluders{};
};

/// A place on an area light and how much of its light arrives.
struct AreaSample {
    RtVector place;
    RtColor color;
};

/// A point on a polygon of a curved shape. It lies a little off the surface that rays find.
struct FacetPoint {
    const Prim* prim = nullptr;
    RtVector point, normal;
};

/// All that changes while rays are traced. No two threads share one, so the scene, the view and the tree are only
/// read. Its lists keep their memory: a ray allocates nothing.
struct RayContext {
    RayContext(const Scene& tracedScene, const Viewpoint& tracedView, const BoundingTree& sceneTree);

    const Scene& scene;
    const Viewpoint& view;
    const BoundingTree& tree;

    PixelCounters counters;
    std::vector<LightState> lights; ///< those that are on, the newest first
    InsideList inside;              ///< of the ray being traced
    InsideList shadow_inside;       ///< of the shadow ray being traced
    std::vector<AreaSample> area_row;
    std::vector<BlobEvent> blob_events;
    FacetPoint facet; ///< that is being shaded
    Random lens_random;
    Random light_random;
};

} // namespace vextral
