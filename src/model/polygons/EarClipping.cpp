/*
 * Cuts triangles off a flat polygon, one corner at a time. The corners are flattened onto two axes
 * and linked into a ring by indices; a queue gives the order in which they are tested, and each
 * cut unlinks one corner and queues its two neighbours again. `TriangulatePolygon` keeps one
 * clipper until it yields nothing more, while the two single-step functions build a new one for
 * each ear and erase the middle corner from the caller's vectors.
 */
#include "model/polygons/EarClipping.h"

#include <algorithm>
#include <deque>
#include <optional>
#include <utility>

namespace zelto {

namespace {

using Ear = std::array<int, 3>;

// Adds up the cross products of a fan from the first point. Fan triangles that lie outside a
// hollow polygon run the other way and subtract themselves, so the sum is twice the enclosed area
// along the normal.
Vector3 AreaNormal(std::span<const Vector3> points)
{
    Vector3 normal;
    for (size_t index = 2; index < points.size(); ++index)
        normal += CrossProduct(points[index - 1] - points[0], points[index] - points[0]);
    return normal;
}

/// Cuts ears off a ring of corners. Only hollow corners can lie in an ear, and a cut changes only its two neighbours.
class EarClipper {
public:
    explicit EarClipper(std::span<const Vector3> points) : m_left(static_cast<int>(points.size()))
    {
        // Flattened so that the polygon runs counter-clockwise.
        const Vector3 normal = DominantAxis(AreaNormal(points));
        // The axis to drop, so that the polygon is seen from the side where it looks largest.
        const int axis = normal.x != 0.0 ? 0 : normal.y != 0.0 ? 1 : 2;
        for (int i = 0; i < m_left; ++i) {
            // Takes the two axes that follow the dropped one in cyclic order: for axis 2 these are
            // 0 and 1. A normal that points down the axis mirrors y, which turns a clockwise
            // polygon round.
            const double x = points[i][(axis + 1) % 3], y = points[i][(axis + 2) % 3] * Sign(normal[axis]);
            m_corners.push_back({x, y, (i + m_left - 1) % m_left, (i + 1) % m_left});
            // Grows with the coordinates, as their rounding errors do: a corner at (1000, 1000)
            // gives 2e-9.
            m_rounding = std::max(m_rounding, kRounding * (std::abs(x) + std::abs(y)));
        }
        // Needs a loop of its own, since `IsConvex` reads both neighbours and the final
        // `m_rounding`. Straight corners count as hollow too. Points that are not finite stay out,
        // because NaN would spoil the sort.
        for (int i = 0; i < m_left; ++i) {
            if (!IsConvex(i) && points[i].IsFinite())
                m_hollow.emplace_back(m_corners[i].x, i);
        }
        std::ranges::sort(m_hollow);
    }

    std::optional<Ear> CutNext()
    {
        // The last three corners form the last triangle without a test. Afterwards two are left,
        // so the next call finds nothing.
        if (m_left == 3)
            return Cut(m_corners[m_start].next);
        // A drained queue is filled with the whole ring again, but only if something was cut since
        // the last filling; otherwise the loop would never end on a polygon that crosses itself.
        while (m_left > 3 && (!m_queue.empty() || QueueAll())) {
            const int corner = m_queue.front();
            m_queue.pop_front();
            // A neighbour of a cut waits for its later turn: so the triangles stay small.
            if (--m_corners[corner].queued == 0 && IsEar(corner))
                return Cut(corner);
        }
        return std::nullopt;
    }

private:
    static constexpr double kRounding = 1e-12;

    struct Corner {
        double x, y;
        int previous, next;
        // How often the corner stands in `m_queue`. Only its last entry is tested, so a corner
        // that is cut here has no entries left behind.
        int queued = 0;
        bool cut = false;
    };

    /// 1 when the point lies to the left of the line, -1 to the right, 0 on it.
    int TriangleSide(const Corner& from, const Corner& to, const Corner& point) const
    {
        const double dx = to.x - from.x, dy = to.y - from.y;
        const double cross = dx * (point.y - from.y) - dy * (point.x - from.x);
        // The cross product is the side's length times the point's distance from it, so a point
        // nearer than about `m_rounding` counts as on the line.
        const double slack = m_rounding * (std::abs(dx) + std::abs(dy));
        return (cross > slack) - (cross < -slack);
    }

    bool IsConvex(int index) const
    {
        const Corner& corner = m_corners[index];
        // In the square (0,0), (1,0), (1,1), (0,1) the corner (1,0) lies left of the line from
        // (1,1) to (0,0), with a cross product of 1. A straight corner gives 0 and is not convex.
        return TriangleSide(m_corners[corner.next], m_corners[corner.previous], corner) > 0;
    }

    /// A point on a side spoils an ear, one on a corner does not: the bridges to holes double their ends.
    bool IsEar(int index) const
    {
        if (!IsConvex(index))
            return false;
        const Corner &b = m_corners[index], &a = m_corners[b.previous], &c = m_corners[b.next];
        const double left = std::min({a.x, b.x, c.x}) - m_rounding, right = std::max({a.x, b.x, c.x}) + m_rounding;
        const double low = std::min({a.y, b.y, c.y}) - m_rounding, high = std::max({a.y, b.y, c.y}) + m_rounding;
        // The list is sorted by x, so only the hollow corners within the triangle's width are
        // visited. It is not pruned, hence the check for `cut` below.
        auto hollow = std::ranges::lower_bound(m_hollow, std::pair(left, 0));
        for (; hollow != m_hollow.end() && hollow->first <= right; ++hollow) {
            const Corner& point = m_corners[hollow->second];
            const auto isAt = [&](const Corner& corner) { return point.x == corner.x && point.y == corner.y; };
            if (point.cut || point.y < low || point.y > high || isAt(a) || isAt(b) || isAt(c))
                continue;
            if (TriangleSide(a, b, point) >= 0 && TriangleSide(b, c, point) >= 0 && TriangleSide(c, a, point) >= 0)
                return false;
        }
        return true;
    }

    Ear Cut(int index)
    {
        Corner& corner = m_corners[index];
        corner.cut = true;
        // The cut corner keeps its own links, which is why they can still be used for queueing and
        // for the result.
        m_corners[corner.previous].next = corner.next;
        m_corners[corner.next].previous = corner.previous;
        // `QueueAll` walks the ring from here, so the start has to be a corner that is still in
        // it.
        if (m_start == index)
            m_start = corner.next;
        Queue(corner.previous);
        Queue(corner.next);
        --m_left;
        return {corner.previous, index, corner.next};
    }

    void Queue(int index)
    {
        ++m_corners[index].queued;
        m_queue.push_back(index);
    }

    /// False when nothing was cut since the last time.
    bool QueueAll()
    {
        if (std::exchange(m_leftWhenQueued, m_left) == m_left)
            return false;
        for (int i = 0, corner = m_start; i < m_left; ++i)
            Queue(corner = m_corners[corner].next);
        return true;
    }

    std::vector<Corner> m_corners;
    std::vector<std::pair<double, int>> m_hollow; // by x
    std::deque<int> m_queue;
    double m_rounding = 0.0; // a distance that counts as none
    int m_start = 0;
    int m_left;
    int m_leftWhenQueued = 0;
};

template <class Value>
void CutOff(const Ear& ear, std::vector<Value>& values, Value& a, Value& b, Value& c)
{
    // Copied before the erasure, which moves all later values down by one.
    a = values[ear[0]];
    b = values[ear[1]];
    c = values[ear[2]];
    values.erase(values.begin() + ear[1]);
}

} // namespace

std::vector<std::array<int, 3>> TriangulatePolygon(std::span<const Vector3> points)
{
    std::vector<Ear> ears;
    EarClipper clipper(points);
    while (const auto ear = clipper.CutNext())
        ears.push_back(*ear);
    return ears;
}

bool ClipPolygonEar(std::vector<Vector3>& points, std::vector<int>& labels, int& a, int& b, int& c)
{
    // Vectors of different lengths give no ear and stay unchanged.
    const auto ear = labels.size() == points.size() ? EarClipper(points).CutNext() : std::nullopt;
    if (ear) {
        CutOff(*ear, labels, a, b, c);
        points.erase(points.begin() + (*ear)[1]);
    }
    return ear.has_value();
}

bool TriangulateNextEar(std::vector<Vector3>& points, Vector3& a, Vector3& b, Vector3& c)
{
    const auto ear = EarClipper(points).CutNext();
    if (ear)
        CutOff(*ear, points, a, b, c);
    return ear.has_value();
}

} // namespace zelto
