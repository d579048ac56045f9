/*
 * Answers separate geometric questions about polygons, quadratics, planes and segments, without
 * any shared state. Both polygon tests give IsEnclosed a lambda that finds the i-th corner, so
 * direct and indexed vertices use the same crossing count.
 */
#include "renderer/math/GeometricTests.h"

#include "renderer/math/Constants.h"

#include <algorithm>

namespace vextral {
namespace {

/// Counts the edges on the side of smaller u.
template <class VertexAt>
bool IsEnclosed(double u, double v, size_t count, VertexAt vertexAt, int uAxis, int vAxis)
{
    bool inside = false;
    // The first edge joins the last vertex to the first and closes the outline. With no vertices
    // `previous` wraps around, but the loop does not run.
    for (size_t i = 0, previous = count - 1; i < count; previous = i++) {
        const RtVector &p = vertexAt(previous), &q = vertexAt(i);
        // A vertex exactly at v counts as above, so an outline passing through it is not counted
        // twice. Level edges drop out here too, which keeps the divisor below from being 0.
        if ((p[vAxis] >= v) == (q[vAxis] >= v) || (p[uAxis] >= u && q[uAxis] >= u))
            continue;
        // For an edge from (0, 0) to (4, 2) and v = 1, the crossing is 4 - 1 * 4 / 2 = 2.
        const double crossing = q[uAxis] - (q[vAxis] - v) * (q[uAxis] - p[uAxis]) / (q[vAxis] - p[vAxis]);
        // Each crossing flips the answer, so an odd number means inside. The tolerance scales with
        // the edge's extent.
        inside ^= crossing - u <= EPSILON * (std::fabs(q[uAxis] - p[uAxis]) + std::fabs(q[vAxis] - p[vAxis]));
    }
    return inside;
}

} // namespace

bool PointInPolygon2D(double u, double v, std::span<const RtVector> vertices, int uAxis, int vAxis)
{
    const auto vertexAt = [&](size_t i) -> const RtVector& { return vertices[i]; };
    return IsEnclosed(u, v, vertices.size(), vertexAt, uAxis, vAxis);
}

bool PointInIndexedPolygon2D(double u, double v, std::span<const int> indices, std::span<const RtVector> vertices,
                             int uAxis, int vAxis)
{
    const auto vertexAt = [&](size_t i) -> const RtVector& { return vertices[indices[i]]; };
    return IsEnclosed(u, v, indices.size(), vertexAt, uAxis, vAxis);
}

int QuadraticInInterval(const RtVector& coefficients, double* roots, double lo, double hi)
{
    constexpr double kZero = 1e-30;
    const auto [a, b, c] = coefficients;
    int count = 0;
    const auto keep = [&](double root) {
        // Both bounds are inclusive, and `roots` needs room for two values.
        if (root >= lo && root <= hi)
            roots[count++] = root;
    };
    const double discriminant = b * b - 4 * a * c;
    if (std::fabs(a) < kZero) {
        if (std::fabs(b) >= kZero)
            keep(-c / b);
    } else if (discriminant > EPSILON) {
        // For 1, -3, 2 this stores 2 and then 1: with a positive `a` the larger root comes first.
        keep((-b + std::sqrt(discriminant)) / (2 * a));
        keep((-b - std::sqrt(discriminant)) / (2 * a));
    } else if (discriminant >= -EPSILON) {
        // A slightly negative discriminant is taken as rounding of a double root.
        keep(-b / (2 * a));
    }
    return count;
}

std::optional<Line> PlaneIntersectionLine(const Plane& first, const Plane& second)
{
    const RtVector direction = first.normal.Cross(second.normal);
    const RtVector squares{direction.x * direction.x, direction.y * direction.y, direction.z * direction.z};
    const int along = squares.z > squares.y && squares.z > squares.x ? 2 : squares.y > squares.x ? 1 : 0;
    // Nearly parallel planes have a cross product close to zero, which would make the divisions
    // below meaningless.
    if (!(squares[along] > EPSILON))
        return std::nullopt;
    // The point lies where the line's longest component is 0.
    const int i = (along + 1) % 3, j = (along + 2) % 3;
    RtVector point;
    // Solves the two plane equations for the remaining axes. The planes x = 2 and y = 3, with d of
    // -2 and -3, give the point (2, 3, 0) and the direction (0, 0, 1).
    point[i] = (second.d * first.normal[j] - first.d * second.normal[j]) / direction[along];
    point[j] = (first.d * second.normal[i] - second.d * first.normal[i]) / direction[along];
    return Line{point, direction.Normalized()};
}

double SegmentParameter(const RtVector& p, const RtVector& q, const RtVector& r)
{
    double sum = 0;
    int count = 0;
    for (int axis = 0; axis < 3; ++axis) {
        // Axes on which p and q nearly agree are left out, as their quotient would be mostly
        // noise. With p = (0, 0, 0), q = (2, 4, 0) and r = (1, 2, 9), z is skipped and the result
        // is 0.5.
        if (std::fabs(q[axis] - p[axis]) > 1e-6 * std::max(std::fabs(p[axis]), std::fabs(q[axis]))) {
            sum += (r[axis] - p[axis]) / (q[axis] - p[axis]);
            ++count;
        }
    }
    return count ? sum / count : 0;
}

} // namespace vextral
