#pragma once

#include "renderer/math/Constants.h"
#include "renderer/math/Ray.h"

#include <algorithm>

namespace vextral {

/// Where a ray meets a triangle: at p0 + b1 (p1 - p0) + b2 (p2 - p0).
struct TriangleHit {
    double t, b1, b2;

    RtVector Blend(const RtVector& at0, const RtVector& at1, const RtVector& at2) const
    {
        return at0 * (1 - b1 - b2) + at1 * b1 + at2 * b2;
    }
};

/// A triangle as rays see it.
struct TriBagTriangle {
    /// Neighbours overlap by this share of their size, so that no ray slips between them.
    static constexpr double kOverlap = 1e-5;

    TriBagTriangle() = default;

    TriBagTriangle(const RtVector& a, const RtVector& b, const RtVector& c, int number)
        : p0(a), p1(b), p2(c), index(number)
    {
        const RtVector e1 = b - a, e2 = c - a;
        const double twiceArea = e1.Cross(e2).Length();
        const bool isSliver = !(twiceArea > 1e-12 * std::max(e1.Dot(e1), e2.Dot(e2)));
        grazing = isSliver ? HUGE_VALF : float(twiceArea * EPSILON);
    }

    /// Tests the whole line: `hit.t` may be anything. The direction has unit length.
    bool Intersect(const Ray& ray, double overlap, TriangleHit& hit) const
    {
        const RtVector e1 = p1 - p0, e2 = p2 - p0, across = ray.direction.Cross(e2);
        const double determinant = e1.Dot(across);
        if (!(std::fabs(determinant) > grazing))
            return false;
        const double inverse = 1 / determinant;
        const RtVector offset = ray.origin - p0, turned = offset.Cross(e1);
        hit.b1 = offset.Dot(across) * inverse;
        hit.b2 = ray.direction.Dot(turned) * inverse;
        hit.t = e2.Dot(turned) * inverse;
        return std::min(std::min(hit.b1, hit.b2), 1 - hit.b1 - hit.b2) >= -overlap;
    }

    RtVector p0, p1, p2;
    float grazing; ///< a ray whose determinant is no larger runs along the plane
    int index;     ///< in its mesh
};

} // namespace vextral
