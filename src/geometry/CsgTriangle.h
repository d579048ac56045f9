#pragma once

#include "geometry/CsgFacet.h"

#include <concepts>

namespace zelto {

/// What CSG needs of a vertex. Equal ones are welded, and have equal hashes.
template <class Vertex>
concept CsgVertexKind = std::regular<Vertex> && requires(const Vertex& vertex)
{
    {
        vertex.Position()
        } -> std::convertible_to<CsgPoint>;
    {
        vertex.Towards(vertex, 0.5f)
        } -> std::same_as<Vertex>;
    {
        vertex.Reversed()
        } -> std::same_as<Vertex>;
    {
        vertex.MovedTo(CsgPoint())
        } -> std::same_as<Vertex>;
    {
        vertex.Hash()
        } -> std::same_as<uint64_t>;
};

/// The vertex of the modeller.
struct CsgVertex {
    CsgPoint position{};
    CsgPoint normal{};

    const CsgPoint& Position() const { return position; }
    CsgVertex Towards(const CsgVertex& other, float t) const
    {
        return {Lerp(position, other.position, t), Lerp(normal, other.normal, t)};
    }
    CsgVertex Reversed() const { return {position, {-normal[0], -normal[1], -normal[2]}}; }
    CsgVertex MovedTo(const CsgPoint& point) const { return {point, normal}; }
    uint64_t Hash() const { return HashOf(normal, HashOf(position)); }
    bool operator==(const CsgVertex&) const = default;
};

/// A triangle outside any list. The tag tells where it came from, and passes to its pieces.
template <CsgVertexKind Vertex, class Tag>
struct CsgTriangle {
    std::array<Vertex, 3> vertices{};
    Tag tag{};

    FacetPoints GetPoints() const { return {vertices[0].Position(), vertices[1].Position(), vertices[2].Position()}; }
    CsgTriangle Reversed() const
    {
        return {{vertices[0].Reversed(), vertices[2].Reversed(), vertices[1].Reversed()}, tag};
    }
    bool HasEqualCorners() const
    {
        return vertices[0] == vertices[1] || vertices[1] == vertices[2] || vertices[2] == vertices[0];
    }
};

/// On which sides of a plane a triangle has corners.
enum class PlaneSides { None = 0, Back = 1, Front = 2, Both = 3 };

/// Cuts a triangle that lies on both sides: `take` gets the one or two pieces behind the plane, then those in front.
template <class Vertex, class Tag, class Take>
PlaneSides SplitTriangle(const CsgTriangle<Vertex, Tag>& triangle, const CsgPlane& plane, Take&& take)
{
    constexpr int kBack = static_cast<int>(PlaneSides::Back), kFront = static_cast<int>(PlaneSides::Front);
    std::array<int, 3> sides;
    for (int corner = 0; corner < 3; ++corner) {
        const float distance = plane.DistanceTo(triangle.vertices[corner].Position());
        sides[corner] = distance > kCsgEpsilon ? kFront : distance < -kCsgEpsilon ? kBack : 0;
    }
    const auto seen = static_cast<PlaneSides>(sides[0] | sides[1] | sides[2]);
    if (seen != PlaneSides::Both)
        return seen;

    for (const int side : {kBack, kFront}) {
        std::array<Vertex, 4> polygon;
        int count = 0;
        for (int corner = 0, before = 2; corner < 3; before = corner++) {
            const Vertex &from = triangle.vertices[before], &to = triangle.vertices[corner];
            if ((sides[before] | sides[corner]) == (kBack | kFront))
                polygon[count++] = from.Towards(to, CrossingFraction(plane, from.Position(), to.Position()));
            if (sides[corner] == side || sides[corner] == 0)
                polygon[count++] = to;
        }
        for (int last = 2; last < count; ++last)
            take(CsgTriangle<Vertex, Tag>{{polygon[0], polygon[last - 1], polygon[last]}, triangle.tag});
    }
    return seen;
}

} // namespace zelto
