/*
 * Gathers the active lights in scene order, each with no remembered occluders; inactive ones never
 * get a state here.
 */
#include "renderer/trace/RayContext.h"

#include "renderer/scene/Scene.h"

namespace vextral {

RayContext::RayContext(const Scene& tracedScene, const Viewpoint& tracedView, const BoundingTree& sceneTree)
    : scene(tracedScene), view(tracedView), tree(sceneTree)
{
    for (const auto& light : scene.Lights())
        if (light->Has(RT_ACTIVE))
            lights.push_back({light.get()});
}

} // namespace vextral
