#pragma once

#include "renderer/scene/RenderCallbacks.h"

namespace vextral {

class Scene;
class Viewpoint;

// Both trace a view that is set up, on all cores, and release the scene's tree. The callbacks run in reading order
// on the calling thread; the depth buffer and the counters describe exactly what they were told.

/// One sample for each pixel.
void TraceView(Scene& scene, Viewpoint& view, const RenderCallbacks& callbacks);

/// Anti-aliased: each pixel is reported twice, as a preview and with its final color.
void AATraceView(Scene& scene, Viewpoint& view, const RenderCallbacks& callbacks);

} // namespace vextral
