#pragma once

// The arithmetic of triangle CSG, on bare positions.

#include "geometry/DoublePoint.h"

#include <optional>
#include <vector>

namespace zelto {

/// What is nearer to a plane than this lies in it.
inline constexpr float kCsgEpsilon = 1e-6f;

using FacetPoints = std::array<CsgPoint, 3>;

struct CsgPlane {
    CsgPoint normal{1, 0, 0}; ///< Of length 1.
    float offset = 0;

    float DistanceTo(const CsgPoint& p) const
    {
        return normal[0] * p[0] + normal[1] * p[1] + normal[2] * p[2] + offset;
    }
};

/// The points run counter-clockwise about its normal, which is (1, 0, 0) when they span no plane.
CsgPlane PlaneFromPoints(const CsgPoint& p0, const CsgPoint& p1, const CsgPoint& p2);

/// A triangle with its plane. The corners run clockwise about the normal.
struct CsgFacet : CsgPlane {
    explicit CsgFacet(const FacetPoints& corners);

    FacetPoints points;
};

/// A little wider than the corners.
inline RangeBox TriangleBox(const FacetPoints& points)
{
    RangeBox box;
    for (int axis = 0; axis < 3; ++axis) {
        const float low = std::min(std::min(points[0][axis], points[1][axis]), points[2][axis]);
        const float margin = 2e-5f * std::abs(low);
        box.low[axis] = low - margin;
        box.high[axis] = std::max(std::max(points[0][axis], points[1][axis]), points[2][axis]) + margin;
    }
    return box;
}

/// Where a ray can start that tells whether a piece lies inside. Right in the middle it would often run exactly along
/// the sides of aligned solids.
CsgPoint InnerPointOf(const FacetPoints& points);

enum class Contact {
    Apart,    ///< One lies wholly on one side of the other's plane.
    Near,     ///< They lie in one plane, or each reaches the other's plane without meeting the other.
    Crossing, ///< Touching counts.
};

Contact FindContact(const CsgFacet& t, const CsgFacet& u);

inline bool TrianglesCross(const CsgFacet& t, const CsgFacet& u)
{
    return FindContact(t, u) == Contact::Crossing;
}

/// How far from `from` towards `to` the plane lies: 0 to 1.
float CrossingFraction(const CsgPlane& plane, const CsgPoint& from, const CsgPoint& to);

/// A ray in the direction of +z, which tells by its hits whether it starts inside a solid.
class UpwardRay {
public:
    /// Forgets the hits. Answers the box that holds whatever the ray can hit; nothing when it starts outside `bounds`.
    std::optional<RangeBox> Start(const DoublePoint& origin, const RangeBox& bounds);
    /// Hits that lie close together, as on the side that two triangles share, count once. But where the ray
    /// grazes the outline of a solid, it goes in and out again.
    void Meet(const CsgFacet& facet);

    bool StartsInside() const { return m_hits.size() % 2 == 1; }
    /// Some hits counted as one, which is wrong where the solid is very thin.
    bool IsDoubtful() const { return m_merged; }

private:
    struct Hit {
        double height;
        CsgPoint normal;
    };

    DoublePoint m_origin{};
    std::vector<Hit> m_hits;
    bool m_merged = false;
};

} // namespace zelto
