/*
 * Builds wire figures as numbered points and edges between pairs of them. The `MakeOutline`
 * functions choose a figure by type, and the figure functions drive a `Pen`, whose strokes append
 * points and can refer to earlier ones by number. Arrow heads therefore depend on the order of
 * drawing: a stroke put in front of them shifts the numbers that they use. `Arc` supplies the
 * points of circles and regular polygons.
 */
#include "materials/nodes/MappingOutlines.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace zelto {

namespace {

using Points = std::vector<Vector3>;

constexpr Vector3 kAxes[] = {{1, 0, 0}, {0, 1, 0}, {0, 0, 1}};
constexpr Vector3 kX = kAxes[0], kY = kAxes[1], kZ = kAxes[2];

/// Draws a figure stroke by stroke.
class Pen {
public:
    Pen& Line(const Points& points)
    {
        m_first = Count();
        for (const Vector3& point : points) {
            m_shape.points.push_back(point);
            // The first edge comes with the stroke's second point, so a new stroke is not tied to
            // the end of the one before.
            if (Count() > m_first + 1)
                Join(Count() - 2, Count() - 1);
        }
        return *this;
    }

    // `Line` sets `m_first` before the arguments of `Join` are read, an order that holds for
    // chained calls since C++17.
    Pen& Loop(const Points& points) { return Line(points).Join(m_first, Count() - 1); }

    /// A line to each of `ends` from the point that was drawn as number `from`.
    Pen& Fan(int from, const Points& ends)
    {
        for (const Vector3& end : ends) {
            m_shape.points.push_back(end);
            Join(from, Count() - 1);
        }
        return *this;
    }

    /// A closed arrow head at the point `tip`.
    Pen& Triangle(int tip, const Vector3& a, const Vector3& b)
    {
        // `Fan` has just added `a` and `b` as the last two points, so this edge closes the head.
        return Fan(tip, {a, b}).Join(Count() - 2, Count() - 1);
    }

    int Count() const { return int(m_shape.points.size()); }
    WireShape Shape() const { return m_shape; }

private:
    Pen& Join(int from, int to)
    {
        m_shape.edges.push_back({from, to});
        return *this;
    }

    WireShape m_shape;
    int m_first = 0;
};

/// `count` points of a circle of `segments` sides, from `start` on towards `quarter`.
Points Arc(const Vector3& start, const Vector3& quarter, int segments, int count, const Vector3& centre = {})
{
    Points points;
    for (int k = 0; k < count; ++k) {
        // The angle depends on `segments` alone, and `count` says how far the arc goes. With 8
        // segments, k = 2 is a quarter turn and gives `quarter` itself. A closed circle takes as
        // many points as segments, since one more would repeat the start.
        const double angle = 2 * std::numbers::pi * k / segments;
        points.push_back(centre + start * std::cos(angle) + quarter * std::sin(angle));
    }
    return points;
}

Points Octagon(const Vector3& first, const Vector3& second, const Vector3& centre = {})
{
    return Arc(-first, second, 8, 8, centre);
}

WireShape Gradient(int axis)
{
    // The remainders keep the axes in cyclic order: axis 1 gives y for `along`, z for `u` and x
    // for `v`.
    const Vector3 along = kAxes[axis], u = kAxes[(axis + 1) % 3], v = kAxes[(axis + 2) % 3];
    Pen pen;
    pen.Line({along, -along});
    // The axis line made `along` point 0 and `-along` point 1, so `end` is a point number. With
    // the necks at 0.8 and -0.8, both heads point outwards.
    for (const int end : {0, 1}) {
        const Vector3 neck = along * (end == 0 ? 0.8 : -0.8);
        pen.Fan(end, {neck + u * 0.1, neck - u * 0.1, neck + v * 0.1, neck - v * 0.1});
    }
    for (const Vector3& centre : {-along, Vector3(), along})
        pen.Line({centre - u, centre + u}).Line({centre - v, centre + v});
    return pen.Shape();
}

WireShape Fractal()
{
    // clang-format off
    return Pen()
        .Loop({{-1.4, 0, 0}, {-1.25, 0.2, 0}, {-1, 0.25, 0}, {-0.8, 0.1, 0}, {-0.5, 0.5, 0}, {0, 0.7, 0},
               {0.4, 0.35, 0}, {0.3, 0, 0}, {0.4, -0.35, 0}, {0, -0.7, 0}, {-0.5, -0.5, 0}, {-0.8, -0.1, 0},
               {-1, -0.25, 0}, {-1.25, -0.2, 0}})
        .Loop({{-2, 0, 0}, {-1.5, 1, 0}, {-0.5, 1.3, 0}, {0.5, 1, 0}, {1, 0, 0}, {0.5, -1, 0}, {-0.5, -1.3, 0},
               {-1.5, -1, 0}})
        .Shape();
    // clang-format on
}

WireShape Onion()
{
    return Pen().Loop(Octagon(kX, kY)).Loop(Octagon(kX, kZ)).Loop(Octagon(kY, kZ)).Shape();
}

WireShape Radial()
{
    // Point 1 is the outer end of the spoke. Both barbs lie at positive y, so the head points
    // along the circle towards negative y.
    return Pen().Line({{}, kX}).Fan(1, {{0.84, 0.17, 0}, {1, 0.23, 0}}).Loop(Octagon(kX, kY)).Line({kZ, -kZ}).Shape();
}

WireShape Wood()
{
    Pen pen;
    for (const Vector3& centre : {kZ, -kZ})
        pen.Loop(Octagon(kX, kY, centre)).Loop(Octagon(kX * 0.5, kY * 0.5, centre));
    return pen.Line({kZ, -kZ}).Shape();
}

WireShape Checker()
{
    Pen pen;
    for (int axis = 0; axis < 3; ++axis) {
        const Vector3 along = kAxes[axis], u = kAxes[(axis + 1) % 3], v = kAxes[(axis + 2) % 3];
        // Each line runs from -1 to 2 along its axis, so the unit cell from 0 to 1 shows with the
        // start of a neighbour on either side.
        for (const Vector3& corner : {Vector3(), u, v, u + v})
            pen.Line({corner - along, corner + along * 2});
    }
    return pen.Shape();
}

/// The digits 1, 2 and 3 stand in the cells of the three elements.
WireShape Hexagon()
{
    const Points corners = Arc(-kX, kY, 6, 6);
    Pen pen;
    pen.Loop(corners);
    // The loop was drawn first, so corner k is also point k, and its spoke runs on from radius 1
    // to radius 2.
    for (int k = 0; k < 6; ++k)
        pen.Fan(k, {corners[k] * 2});
    return pen.Line({{-0.1, 0.1, 0}, {0, 0.2, 0}, {0, -0.2, 0}})
        .Line({{-0.1, 1.5, 0}, {0.1, 1.5, 0}, {0.1, 1.4, 0}, {-0.1, 1.1, 0}, {0.1, 1.1, 0}})
        .Line({{-0.1, -1.1, 0}, {0.1, -1.1, 0}, {0.1, -1.5, 0}, {-0.1, -1.5, 0}})
        .Line({{-0.1, -1.3, 0}, {0.1, -1.3, 0}})
        .Shape();
}

// On a picture, a closed arrow head points to its right and an open one to its top.

WireShape Planar()
{
    // Points 1 and 3 are the corners on the y and x axes, where the open and the closed head sit.
    return Pen()
        .Loop({{}, kY, kX + kY, kX})
        .Triangle(3, {0.8, 0.05, 0}, {0.8, -0.05, 0})
        .Fan(1, {{-0.05, 0.8, 0}, {0.05, 0.8, 0}})
        .Shape();
}

WireShape Spherical(int segments)
{
    // The circle takes the numbers 0 to `segments` - 1, so the half circle starts with number
    // `segments`, at +z. It ends at -z only for an even number of sides: with 5 it has 3 points
    // and stops at 144 degrees.
    return Pen()
        .Loop(Arc(-kX, kY, segments, segments))
        .Line(Arc(kZ, -kX, segments, segments / 2 + 1))
        .Fan(segments, {{-0.2, 0.1, 0.974}, {-0.2, -0.1, 0.974}})
        .Triangle(0, {-0.974, 0.2, 0.1}, {-0.974, 0.2, -0.1})
        .Shape();
}

WireShape Cylindrical(int segments)
{
    // After the circle, number `segments` repeats -x and `segments` + 1 is the far end of the
    // upright line, which carries the open head.
    return Pen()
        .Loop(Arc(-kX, kY, segments, segments))
        .Line({-kX, kZ - kX})
        .Fan(segments + 1, {{-0.995, 0.1, 0.8}, {-0.995, -0.1, 0.8}})
        .Triangle(0, {-0.995, 0.2, 0.1}, {-0.995, 0.2, -0.1})
        .Shape();
}

} // namespace

std::optional<int> GetGradientAxis(const Vector3& gradient)
{
    const double parts[] = {gradient.x, gradient.y, gradient.z};
    const double* largest = std::ranges::max_element(parts);
    // Two parts must be exactly zero and the third positive. (0, 2, 0) gives 1; (0, -1, 0) has 0
    // as its largest part and (1, 1, 0) has a single zero, so both give nothing.
    return *largest > 0 && std::ranges::count(parts, 0.0) == 2 ? std::optional(int(largest - parts)) : std::nullopt;
}

std::optional<WireShape> MakeOutline(const PatternValues& pattern)
{
    switch (pattern.type) {
    case PatternType::Gradient: {
        const std::optional<int> axis = GetGradientAxis(pattern.gradient);
        return axis ? std::optional(Gradient(*axis)) : std::nullopt;
    }
    case PatternType::Fractal: return Fractal();
    case PatternType::Onion: return Onion();
    case PatternType::Radial: return Radial();
    case PatternType::Wood: return Wood();
    default: return {};
    }
}

std::optional<WireShape> MakeOutline(BlockType type)
{
    switch (type) {
    case BlockType::Checker: return Checker();
    case BlockType::Hexagon: return Hexagon();
    default: return {};
    }
}

std::optional<WireShape> MakeOutline(MapType type, int segments)
{
    // A closed figure needs at least three sides, and `Arc` divides by this number.
    segments = std::max(segments, 3);
    switch (type) {
    case MapType::Planar: return Planar();
    case MapType::Spherical: return Spherical(segments);
    case MapType::Cylindrical: return Cylindrical(segments);
    default: return {};
    }
}

} // namespace zelto
