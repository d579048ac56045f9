#pragma once

#include "renderer/draw/SurfacePolygon.h"

#include <array>
#include <span>
#include <vector>

namespace vextral {

using Vertices = std::span<const SurfaceVertex>;

/// Nothing is divided by a smaller w.
constexpr double kSmallestW = 1e-6f;

/// Whether all projected coordinates are finite.
bool AreFinite(Vertices vertices);

/// Cuts projected polygons to what the picture shows, before they are divided by w.
class PolygonClipper {
public:
    explicit PolygonClipper(const ViewProjection& projection);

    /// The polygon itself when it lies inside; else what is left of it, until the next call.
    Vertices ClipPolygonToBox(Vertices polygon);

private:
    /// Keeps what has sign * coordinate <= k * w.
    struct HalfSpace {
        int axis;
        double sign, k;

        double Distance(const SurfaceVertex& vertex) const { return sign * vertex.projected[axis] - k * vertex.w; }
    };

    static void ClipPolygonToHalfSpace(Vertices polygon, const HalfSpace& plane, std::vector<SurfaceVertex>& result);
    /// A bit for each plane that the vertex lies beyond.
    unsigned PlanesPassed(const SurfaceVertex& vertex) const;

    /// The picture's four sides, and a little before the eye. Nothing is too far away.
    std::array<HalfSpace, 5> m_clipBox;
    std::vector<SurfaceVertex> m_results[2];
};

} // namespace vextral
