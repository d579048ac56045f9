#pragma once

// A polygon in pixels, and the way from its edges to the pixels between them.

#include "renderer/math/RtColor.h"
#include "renderer/math/RtVector.h"

#include <algorithm>
#include <span>

namespace vextral {

enum class Shading { DepthOnly, Flat, Gouraud, Phong };

/// What changes across a polygon. Under smooth shading all but the normal is divided by w.
struct SurfaceValues {
    RtColor color;
    RtVector world_point, local_point, normal;
    double u = 0, v = 0;
};

/// Only what this shading reads is mixed; the rest is a's.
template <Shading shading>
SurfaceValues Mix(const SurfaceValues& a, const SurfaceValues& b, double t)
{
    const auto mix = [t](const auto& from, const auto& to) { return from + (to - from) * t; };
    return {shading == Shading::Gouraud ? a.color + (b.color - a.color) * float(t) : a.color,
            mix(a.world_point, b.world_point),
            mix(a.local_point, b.local_point),
            shading == Shading::Phong ? mix(a.normal, b.normal) : a.normal,
            mix(a.u, b.u),
            mix(a.v, b.v)};
}

/// All but the normal times a factor: 1 / w at a vertex, w at a pixel.
inline SurfaceValues Scaled(const SurfaceValues& values, double w)
{
    return {values.color * float(w), values.world_point * w, values.local_point * w,
            values.normal,           values.u * w,           values.v * w};
}

struct ScreenVertex {
    double x, y;
    double z;  ///< divided by w
    double iw; ///< 1 / w
    SurfaceValues values;
    int shared_index; ///< as in SurfaceVertex
    bool starts_cut;  ///< likewise
};

using ScreenPolygon = std::span<const ScreenVertex>;

/// A coordinate as a whole number within these limits; the lower one for what is not a number.
inline int ClampedToPixels(double coordinate, int low, int high)
{
    return coordinate > low ? coordinate < high ? int(coordinate) : high : low;
}

/// The first pixel with its middle at this coordinate or behind it. So what ends on an edge and what begins there share
/// no pixel.
inline int FirstPixelFrom(double coordinate, int limit)
{
    return ClampedToPixels(std::ceil(coordinate - 0.5), 0, limit);
}

/// An edge of a polygon, from its upper end to its lower.
struct ScanEdge {
    const ScreenVertex *from, *to;
};

/// The rows in which a polygon lies between one pair of its edges.
struct ScanSegment {
    ScanEdge first, second;
    int start, end;
};

/// Walks down both sides of a polygon from its top. `visit` gets each segment, and answers true to stop.
template <class Visit>
bool ForEachSegment(ScreenPolygon polygon, int height, Visit visit)
{
    const auto n = unsigned(polygon.size());
    const auto top = unsigned(std::ranges::min_element(polygon, {}, &ScreenVertex::y) - polygon.begin());
    int y = FirstPixelFrom(polygon[top].y, height);
    unsigned remaining = n;

    struct Walker {
        unsigned at;
        ScanEdge edge;
        int end;
    } left{top, {}, y}, right = left;
    const auto advance = [&](Walker& walker, bool forwards) {
        for (; walker.end <= y && remaining > 0; --remaining) {
            const ScreenVertex* from = &polygon[walker.at];
            walker.at = forwards ? (walker.at + 1 == n ? 0 : walker.at + 1) : (walker.at == 0 ? n : walker.at) - 1;
            walker.edge = {from, &polygon[walker.at]};
            walker.end = FirstPixelFrom(walker.edge.to->y, height);
        }
    };
    while (remaining > 0) {
        advance(left, false);
        advance(right, true);
        if (const int end = std::min(left.end, right.end); end > y) {
            if (visit(ScanSegment{left.edge, right.edge, y, end}))
                return true;
            y = end;
        }
    }
    return false;
}

/// Where a segment crosses the middle of one row. A place t runs from 0 at its left end to 1 at its right.
class ScanSpan {
public:
    ScanSpan(const ScanEdge& first, const ScanEdge& second, int row, int width)
        : m_left(first, row), m_right(second, row)
    {
        if (m_right.x < m_left.x)
            std::swap(m_left, m_right);
        m_first = FirstPixelFrom(m_left.x, width);
        m_end = FirstPixelFrom(m_right.x, width);
        m_step = m_right.x == m_left.x ? 1 : 1 / (m_right.x - m_left.x);
    }

    int First() const { return m_first; }
    int End() const { return m_end; }

    double PlaceOf(int column) const { return (column + 0.5 - m_left.x) * m_step; }
    double WAt(double t) const { return 1 / (m_left.iw + (m_right.iw - m_left.iw) * t); }
    /// The depth along the view's direction.
    double DepthAt(double t, double w) const { return w * (m_left.z + (m_right.z - m_left.z) * t); }

    /// The values at both ends, to be mixed for a pixel.
    template <Shading shading>
    std::pair<SurfaceValues, SurfaceValues> Ends() const
    {
        return {m_left.Values<shading>(), m_right.Values<shading>()};
    }

private:
    struct Crossing {
        Crossing(const ScanEdge& edge, int row)
            : a(edge.from), b(edge.to), share((row + 0.5 - a->y) / (b->y == a->y ? 1 : b->y - a->y)),
              x(a->x + (b->x - a->x) * share), z(a->z + (b->z - a->z) * share), iw(a->iw + (b->iw - a->iw) * share)
        {
        }

        template <Shading shading>
        SurfaceValues Values() const
        {
            return Mix<shading>(a->values, b->values, share);
        }

        const ScreenVertex *a, *b;
        double share, x, z, iw;
    };

    Crossing m_left, m_right;
    int m_first, m_end;
    double m_step;
};

} // namespace vextral
