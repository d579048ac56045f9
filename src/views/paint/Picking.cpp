/*
 * Finds the object under a rectangle by computing, without reading back any pixels. PickObject
 * lets CObjectPainter fill a paint list, skips items that PaneArea rules out, and asks a Picker
 * for the depth of the others. The Picker works in a clip space that is zoomed to the rectangle,
 * where being inside the rectangle means being inside the clip cube. It rejects by box, then by
 * outcodes of points, and cuts what remains at the six planes to get its smallest depth.
 */
#include "views/paint/Picking.h"

#include "views/paint/CObjectPainter.h"
#include "views/paint/PaneArea.h"
#include "views/paint/SceneView.h"

#include <algorithm>
#include <limits>
#include <span>

namespace zelto {
namespace {

/// Clip coordinates x, y, z, w in which the rectangle, between the clipping planes, is the cube from -w to w.
using ClipPoint = std::array<double, 4>;

constexpr int kPlaneCount = 6;
// Infinity lets a miss pass through std::min and the final comparison without a special case.
constexpr double kMiss = std::numeric_limits<double>::infinity();

ClipPoint ToClip(const Float3& point, const Matrix4& matrix)
{
    ClipPoint clip;
    for (int i = 0; i < 4; ++i)
        clip[i] = point[0] * matrix[0][i] + point[1] * matrix[1][i] + point[2] * matrix[2][i] + matrix[3][i];
    return clip;
}

// Negative outside. Even planes are the lower bounds of x, y and z, odd ones the upper: plane 3
// gives w - y.
double DistanceInside(const ClipPoint& point, int plane)
{
    return plane % 2 ? point[3] - point[plane / 2] : point[3] + point[plane / 2];
}

/// One bit for each plane that the point lies outside of.
uint8_t Outcode(const ClipPoint& p)
{
    // Bit numbers equal the plane numbers of DistanceInside: (2, 0, 0, 1) breaks x <= w and gives
    // 2. Nothing is divided by w, so points behind the eye are sorted rightly too. If several
    // points share a bit, whatever lies between them is outside that plane as well.
    return (p[0] < -p[3]) | (p[0] > p[3]) << 1 | (p[1] < -p[3]) << 2 | (p[1] > p[3]) << 3 | (p[2] < -p[3]) << 4 |
           (p[2] > p[3]) << 5;
}

// The sign of the determinant of x, y and w tells the direction without dividing by w, so a corner
// behind the eye does not spoil it. For (0, 0, 1), (1, 0, 1), (0, 1, 1) it is 1, counterclockwise.
bool RunsCounterClockwise(const ClipPoint& a, const ClipPoint& b, const ClipPoint& c)
{
    return DotProduct(CrossProduct({a[0], a[1], a[3]}, {b[0], b[1], b[3]}), {c[0], c[1], c[3]}) > 0.0;
}

Matrix4 PickMatrix(const PaneProjection& pane, const IntRect& rectangle)
{
    const double width = std::max(rectangle.Width(), 1);
    const double height = std::max(rectangle.Height(), 1);
    Matrix4 zoom;
    zoom[0][0] = pane.width / width;
    zoom[1][1] = pane.height / height;
    zoom[3][0] = (pane.width - rectangle.left - rectangle.right) / width;
    zoom[3][1] = (rectangle.top + rectangle.bottom - pane.height) / height;
    return pane.GetWorldToClip() * zoom;
}

class Picker {
public:
    Picker(const Matrix4& worldToClip, bool cullBackFaces) : m_worldToClip(worldToClip), m_cull(cullBackFaces) {}

    /// The smallest depth of what lies of the item inside the rectangle.
    double DepthOf(const PaintItem& item)
    {
        // The instance stores columns with the translation as fourth number; here that lands in
        // row 3, as row vectors need it.
        Matrix4 placement;
        for (int column = 0; column < 3; ++column) {
            for (int row = 0; row < 4; ++row)
                placement[row][column] = item.instance.columns[column][row];
        }
        m_toClip = placement * m_worldToClip;
        const WireGeometry& geometry = *item.geometry;
        if (item.shape == PaintShape::Normals || MissesBox(geometry))
            return kMiss;

        // Computed once for each point, since triangles and lines share points. The methods below
        // rely on these outcodes and on `m_toClip` belonging to the present item.
        m_outcodes.resize(geometry.points.size());
        std::ranges::transform(geometry.points, m_outcodes.begin(),
                               [&](const Float3& point) { return Outcode(ToClip(point, m_toClip)); });
        switch (item.shape) {
        case PaintShape::Faces: return DepthOfFaces(item);
        case PaintShape::Points: return DepthOfPoints(geometry);
        default: return DepthOfLines(geometry, item.shape == PaintShape::Edges ? geometry.edges : geometry.outline);
        }
    }

private:
    bool MissesBox(const WireGeometry& geometry) const
    {
        uint8_t common = 0xff;
        for (int corner = 0; corner < 8 && common; ++corner) {
            // The bits of `corner` choose between the box's ends: 5 takes the largest x, the
            // smallest y and the largest z.
            const auto at = [&](int axis) { return (corner >> axis & 1 ? geometry.max : geometry.min)[axis]; };
            common &= Outcode(ToClip({at(0), at(1), at(2)}, m_toClip));
        }
        return common != 0;
    }

    double DepthOfFaces(const PaintItem& item)
    {
        const WireGeometry& geometry = *item.geometry;
        const WireGeometry::Part& part = geometry.parts[item.part];
        double depth = kMiss;
        for (int i = part.firstIndex; i < part.firstIndex + part.indexCount; i += 3) {
            // Triangles number corners, while outcodes and points go by point number;
            // `cornerPoints` leads from one to the other.
            const auto point = [&](int k) { return geometry.cornerPoints[geometry.triangles[i + k]]; };
            if (m_outcodes[point(0)] & m_outcodes[point(1)] & m_outcodes[point(2)])
                continue;
            const auto clip = [&](int k) { return ToClip(geometry.points[point(k)], m_toClip); };
            m_polygon = {clip(0), clip(1), clip(2)};
            // A mirroring placement turns the faces around, so there the clockwise ones are the
            // fronts.
            if (!m_cull || item.twoSided ||
                RunsCounterClockwise(m_polygon[0], m_polygon[1], m_polygon[2]) != item.mirrored)
                depth = std::min(depth, DepthOfPolygon());
        }
        return depth;
    }

    double DepthOfLines(const WireGeometry& geometry, std::span<const uint32_t> ends)
    {
        double depth = kMiss;
        for (size_t i = 0; i < ends.size(); i += 2) {
            if (m_outcodes[ends[i]] & m_outcodes[ends[i + 1]])
                continue;
            m_polygon = {ToClip(geometry.points[ends[i]], m_toClip), ToClip(geometry.points[ends[i + 1]], m_toClip)};
            depth = std::min(depth, DepthOfPolygon());
        }
        return depth;
    }

    double DepthOfPoints(const WireGeometry& geometry)
    {
        double depth = kMiss;
        for (size_t i = 0; i < geometry.points.size(); ++i) {
            if (m_outcodes[i])
                continue;
            const ClipPoint point = ToClip(geometry.points[i], m_toClip);
            depth = std::min(depth, point[2] / point[3]);
        }
        return depth;
    }

    /// Cuts the polygon, or line, at each plane in turn.
    double DepthOfPolygon()
    {
        // The result of one plane is the input of the next. A second buffer is needed because
        // `from` and `to` refer into the first. A line is walked there and back, so its cut may
        // appear twice, which does not alter the minimum.
        for (int plane = 0; plane < kPlaneCount; ++plane) {
            m_clipped.clear();
            for (size_t i = 0; i < m_polygon.size(); ++i) {
                const ClipPoint& from = m_polygon[i];
                const ClipPoint& to = m_polygon[(i + 1) % m_polygon.size()];
                const double fromInside = DistanceInside(from, plane);
                const double toInside = DistanceInside(to, plane);
                if (fromInside >= 0.0)
                    m_clipped.push_back(from);
                if ((fromInside >= 0.0) == (toInside >= 0.0))
                    continue;
                ClipPoint& cut = m_clipped.emplace_back();
                // Distances 3 and -1 cut at 0.75 of the way. One is negative and the other is not,
                // so the divisor cannot be zero.
                for (int k = 0; k < 4; ++k)
                    cut[k] = std::lerp(from[k], to[k], fromInside / (fromInside - toInside));
            }
            m_polygon.swap(m_clipped);
        }
        // Depth is smallest at a corner of the cut polygon, so no inner point needs a look. A
        // polygon cut away entirely has no corners and stays a miss.
        double depth = kMiss;
        for (const ClipPoint& point : m_polygon)
            depth = std::min(depth, point[2] / point[3]);
        return depth;
    }

    Matrix4 m_worldToClip;
    bool m_cull;
    Matrix4 m_toClip; ///< from the present item's frame
    std::vector<uint8_t> m_outcodes;
    std::vector<ClipPoint> m_polygon;
    std::vector<ClipPoint> m_clipped;
};

} // namespace

BaseObject* PickObject(const SceneView& view, GeometryCache& geometry, const IntRect& rectangle)
{
    constexpr double kSameDepth = 1e-9;

    if (view.projection.type == ViewType::UV)
        return nullptr;
    PaintList list;
    CObjectPainter(view, geometry, list).PaintScene();

    const PaneArea area(view.projection, rectangle);
    Picker picker(PickMatrix(view.projection, rectangle), view.settings.doBackFaceCull);
    BaseObject* nearest = nullptr;
    double nearestDepth = kMiss;
    for (const PaintItem& item : list.items) {
        if (area.Misses(item))
            continue;
        // A later item must be nearer by more than the tolerance; otherwise rounding could decide
        // between coincident objects.
        if (const double depth = picker.DepthOf(item); depth < nearestDepth - kSameDepth) {
            nearest = item.picked;
            nearestDepth = depth;
        }
    }
    return nearest;
}

} // namespace zelto
