#pragma once

#include "renderer/math/RtVector.h"

#include <vector>

namespace vextral {

class Prim;
class Scene;

/// The texture owners that a ray is inside of, the innermost first. It decides which volumes the ray crosses.
using InsideList = std::vector<const Prim*>;

/// The shown objects around `point` whose textures have volumes.
InsideList FindContainingPrims(const Scene& scene, const RtVector& point);

/// Notes that a ray passes the surface of a texture owner: it leaves the object when it was inside, else it enters.
/// Returns what UndoCrossing needs.
int CrossSurface(InsideList& list, const Prim& prim);
void UndoCrossing(InsideList& list, const Prim& prim, int crossing);

} // namespace vextral
