#pragma once

#include "renderer/math/Ray.h"

namespace vextral {

struct RayContext;

/// What a ray looks for.
enum class RayQuery {
    Nearest,
    /// Any primitive that casts shadows.
    AnyBlocker,
    /// The nearest primitive that casts shadows; but the search ends with any that is known to be opaque.
    NearestFilter,
};

/// The question that a shape is asked: where does this stretch of a ray cross you?
struct RaySearch {
    RayContext& context;
    RayQuery query;
    Ray ray; ///< in the world; its direction has unit length
    double tmin;
    double tmax;
};

} // namespace vextral
