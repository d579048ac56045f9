#pragma once

#include "model/curves/SectionCurve.h"

#include <optional>

namespace zelto {

class Sweep;

/// A sweep's curve, and how finely it is made into polygons.
struct SweepSampling {
    SectionCurve curve;
    SplineType type = SplineType::Linear;
    int steps = 1; ///< Of each piece; for Linear more than 1 only where a picture needs them.
    int rings = 1; ///< Round the axis of a rotational sweep.
    bool smoothing = true;
};

/// With the sweep's own divisions, or with fewer where they would give more faces than that. Without a number, the
/// scene's `FaceBudget` grants them.
SweepSampling SampleSweep(const Sweep& sweep, std::optional<int64_t> maxFaces = {});

/// Where a tapering sweep has a point of its section at that height.
constexpr Vector3 OnCone(const Vector3& point, double z)
{
    return {point.x * z, point.y * z, z};
}

/// Bottom and top of each cone of a tapering sweep: two when the apex lies between its heights.
std::vector<std::pair<double, double>> SplitAtApex(double bottom, double top);

/// Where a rotational sweep has a point of its profile, or a direction, at the angle with that cosine and sine.
constexpr Vector3 OnLathe(const Vector3& point, double cosine, double sine)
{
    return {point.x * cosine, point.x * sine, point.y};
}

} // namespace zelto
