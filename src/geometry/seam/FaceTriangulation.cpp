/*
 * Keeps a triangle divided into smaller ones while points and lines are added. Each triangle has
 * its corners counter-clockwise, and entry i of beyond and isLine belongs to the side opposite
 * corner i. Adding a point splits one or two triangles, puts them in m_waiting and lets Improve
 * turn sides until the triangles are well shaped. Lines come from AddLine, which turns the sides
 * in the way until the line is a side itself, and marks it so that it is not turned again.
 * Neighbours and m_triangleAt have to be kept right at each change, as all searches walk along
 * them.
 */
#include "geometry/seam/FaceTriangulation.h"

#include <algorithm>

namespace zelto {

namespace {

/// Points that lie on one circle but for this share leave the side as it is.
constexpr double kSameCircle = 1e-12;

// With Before, names the other two corners: the side from a corner to the one after it is opposite
// the one before it.
int After(int corner)
{
    return corner == 2 ? 0 : corner + 1;
}

int Before(int corner)
{
    return corner == 0 ? 2 : corner - 1;
}

int CornerAt(const FaceTriangulation::Triangle& triangle, int point)
{
    // The point has to be a corner of the triangle, for whatever is not 0 or 1 is taken as 2.
    return triangle.corners[0] == point ? 0 : triangle.corners[1] == point ? 1 : 2;
}

} // namespace

void FaceTriangulation::Start(const std::array<Point, 3>& corners)
{
    m_points.assign(corners.begin(), corners.end());
    m_triangleAt.assign(3, 0);
    m_triangles.assign(1, {{0, 1, 2}, {kNone, kNone, kNone}, {}});
    m_waiting.clear();
    m_faults = 0;
}

int FaceTriangulation::AddOnBorder(const Point& point, int from, int to)
{
    const int added = AddPoint(point);
    // The side from `from` to `to` must exist. Points on the border go in by this name and not by
    // their position, so rounding can't put them elsewhere.
    SplitAtSide(FindSide(from, to), added);
    Improve();
    return added;
}

int FaceTriangulation::AddInside(const Point& point)
{
    const int added = AddPoint(point);
    const int triangle = FindTriangleAt(added);
    const auto& [corners, beyond, isLine] = m_triangles[triangle];
    Side under;
    for (int corner = 0; corner < 3; ++corner) {
        // A point exactly on an inner side would leave a triangle without area if only one
        // triangle were split. Border sides don't count here; AddOnBorder divides those.
        if (beyond[corner] != kNone && AreaOf(corners[After(corner)], corners[Before(corner)], added) == 0)
            under = {triangle, corner};
    }
    if (under)
        SplitAtSide(under, added);
    else
        SplitInside(triangle, added);
    Improve();
    return added;
}

void FaceTriangulation::AddLine(int from, int to)
{
    for (size_t stretches = 0; from != to; ++stretches) {
        // A line may run through points on its way and is then laid in stretches, at most as many
        // as there are points.
        const int reached = stretches < m_points.size() ? AddStretch(from, to) : kNone;
        // Counts a stretch that ends at a point in between as well as one that fails.
        m_faults += reached != to;
        if (reached == kNone)
            return;
        from = reached;
    }
}

/// Its sign doesn't depend on the order in which the points are asked for.
double FaceTriangulation::AreaOf(int a, int b, int c) const
{
    // Twice the area, above 0 when counter-clockwise. The points are put in order of their index
    // and the sign is restored after, so the same three give the same rounding. (2, 0, 1) takes
    // two swaps and keeps its sign, (1, 0, 2) takes one and changes it.
    bool isTurned = false;
    const auto sort = [&](int& low, int& high) {
        if (low > high) {
            std::swap(low, high);
            isTurned = !isTurned;
        }
    };
    sort(a, b);
    sort(b, c);
    sort(a, b);
    const Point &p = m_points[a], &q = m_points[b], &r = m_points[c];
    const double area = (q[0] - p[0]) * (r[1] - p[1]) - (q[1] - p[1]) * (r[0] - p[0]);
    return isTurned ? -area : area;
}

bool FaceTriangulation::IsInCircle(const std::array<int, 3>& corners, int point) const
{
    // Coordinates relative to the point keep the products small and make the test a single
    // determinant, above 0 inside when the corners run counter-clockwise.
    const Point& centre = m_points[point];
    double x[3], y[3], square[3];
    for (int corner = 0; corner < 3; ++corner) {
        x[corner] = m_points[corners[corner]][0] - centre[0];
        y[corner] = m_points[corners[corner]][1] - centre[1];
        square[corner] = x[corner] * x[corner] + y[corner] * y[corner];
    }
    const double determinant = x[0] * (y[1] * square[2] - square[1] * y[2]) -
                               y[0] * (x[1] * square[2] - square[1] * x[2]) + square[0] * (x[1] * y[2] - y[1] * x[2]);
    // Both sides of the comparison grow with the fourth power of length, so the share means the
    // same at any scale. For (0, 0), (1, 0), (0, 1) the point (1, 1) gives exactly 0 and the side
    // stays; otherwise it could turn back and forth.
    const double size = square[0] + square[1] + square[2];
    return determinant > kSameCircle * size * size;
}

int FaceTriangulation::AddPoint(const Point& point)
{
    m_points.push_back(point);
    m_triangleAt.push_back(kNone);
    return static_cast<int>(m_points.size()) - 1;
}

void FaceTriangulation::Relink(int triangle, int old, int now)
{
    // Nothing lies beyond the border. Elsewhere `old` has to be a neighbour already, since the
    // place found is written to unchecked.
    if (triangle != kNone)
        *std::ranges::find(m_triangles[triangle].beyond, old) = now;
}

FaceTriangulation::Side FaceTriangulation::Opposite(Side side) const
{
    const int beyond = m_triangles[side.triangle].beyond[side.corner];
    if (beyond == kNone)
        return {};
    const auto& back = m_triangles[beyond].beyond;
    // The side is found by its neighbour's number, which is clear only while two triangles share
    // no more than one side. CanTurn sees to that.
    return {beyond, static_cast<int>(std::ranges::find(back, side.triangle) - back.begin())};
}

template <class Visit>
void FaceTriangulation::VisitAround(int point, Visit visit) const
{
    // Goes counter-clockwise from any triangle at the point, until `visit` returns true or the
    // round is complete.
    const int first = m_triangleAt[point];
    int triangle = first;
    do {
        const int corner = CornerAt(m_triangles[triangle], point);
        if (visit(triangle, corner))
            return;
        triangle = m_triangles[triangle].beyond[After(corner)];
    } while (triangle != kNone && triangle != first);
    if (triangle == first)
        return;
    // The border ended the round. The rest lies the other way.
    const auto goBack = [&](int from) { return m_triangles[from].beyond[Before(CornerAt(m_triangles[from], point))]; };
    for (triangle = goBack(first); triangle != kNone; triangle = goBack(triangle)) {
        if (visit(triangle, CornerAt(m_triangles[triangle], point)))
            return;
    }
}

FaceTriangulation::Side FaceTriangulation::FindSide(int end, int otherEnd) const
{
    Side found;
    VisitAround(end, [&](int triangle, int corner) {
        const auto& corners = m_triangles[triangle].corners;
        // Either triangle at the side may be returned; Opposite gives the other one. If the points
        // aren't joined, the side stays empty.
        if (corners[After(corner)] == otherEnd)
            found = {triangle, Before(corner)};
        else if (corners[Before(corner)] == otherEnd)
            found = {triangle, After(corner)};
        return bool(found);
    });
    return found;
}

/// Walks there from the point that was added last.
int FaceTriangulation::FindTriangleAt(int point) const
{
    int triangle = m_triangleAt[point - 1], before = kNone;
    // The bound ends a walk that rounding sends in circles; the triangle reached by then is
    // returned.
    for (size_t steps = 0; steps < 4 * m_triangles.size() + 10; ++steps) {
        const auto& [corners, beyond, isLine] = m_triangles[triangle];
        int next = kNone;
        double farthest = 0;
        for (int corner = 0; corner < 3; ++corner) {
            // Neither leaves across the border nor goes straight back, so a point slightly outside
            // ends in a triangle at the border.
            if (beyond[corner] == kNone || beyond[corner] == before)
                continue;
            const double area = AreaOf(corners[After(corner)], corners[Before(corner)], point);
            // Of the sides that have the point beyond them, the one with the largest area to it is
            // crossed.
            if (area < farthest) {
                farthest = area;
                next = beyond[corner];
            }
        }
        if (next == kNone)
            break;
        before = std::exchange(triangle, next);
    }
    return triangle;
}

void FaceTriangulation::SplitInside(int triangle, int point)
{
    // A copy, because the triangle is overwritten and the vector may move.
    const auto [corners, beyond, isLine] = m_triangles[triangle];
    const auto [a, b, c] = corners;
    const int second = static_cast<int>(m_triangles.size()), third = second + 1;
    // The new point is corner 0 in all three, so the old side is opposite it and takes entry 0.
    // The triangle keeps the side b-c, so only the neighbours beyond the other two need relinking.
    m_triangles[triangle] = {{point, b, c}, {beyond[0], second, third}, {isLine[0]}};
    m_triangles.push_back({{point, c, a}, {beyond[1], third, triangle}, {isLine[1]}});
    m_triangles.push_back({{point, a, b}, {beyond[2], triangle, second}, {isLine[2]}});
    Relink(beyond[1], triangle, second);
    Relink(beyond[2], triangle, third);
    m_triangleAt[point] = m_triangleAt[b] = m_triangleAt[c] = triangle;
    // The old number no longer has a as a corner.
    m_triangleAt[a] = second;
    m_waiting.insert(m_waiting.end(), {triangle, second, third});
}

void FaceTriangulation::SplitAtSide(Side side, int point)
{
    // Must come before Halve, which puts the corners in another order and so makes side.corner
    // stale.
    const Side opposite = Opposite(side);
    const int half = Halve(side, point);
    m_waiting.insert(m_waiting.end(), {side.triangle, half});
    if (!opposite)
        return;
    const int oppositeHalf = Halve(opposite, point);
    m_waiting.insert(m_waiting.end(), {opposite.triangle, oppositeHalf});
    const auto link = [this](int one, int other) {
        m_triangles[one].beyond[0] = other;
        m_triangles[other].beyond[0] = one;
    };
    // The two triangles run along the side in opposite directions, so the first half of one
    // borders on the second half of the other.
    link(side.triangle, oppositeHalf);
    link(half, opposite.triangle);
}

int FaceTriangulation::Halve(Side side, int point)
{
    const auto [corners, beyond, isLine] = m_triangles[side.triangle];
    const int at = side.corner, next = After(at), last = Before(at), half = static_cast<int>(m_triangles.size());
    // Both halves begin with the corner opposite the side, which puts the halved side at entry 0.
    // They inherit its line mark, while the new side between them has none.
    m_triangles[side.triangle] = {
        {corners[at], corners[next], point}, {beyond[at], half, beyond[last]}, {isLine[at], false, isLine[last]}};
    m_triangles.push_back({{corners[at], point, corners[last]},
                           {beyond[at], beyond[next], side.triangle},
                           {isLine[at], isLine[next], false}});
    Relink(beyond[next], side.triangle, half);
    m_triangleAt[corners[at]] = m_triangleAt[corners[next]] = m_triangleAt[point] = side.triangle;
    m_triangleAt[corners[last]] = half;
    return half;
}

bool FaceTriangulation::CanTurn(Side side) const
{
    const Side opposite = Opposite(side);
    const Triangle& own = m_triangles[side.triangle];
    if (!opposite || own.isLine[side.corner])
        return false;
    const Triangle& other = m_triangles[opposite.triangle];
    const auto isEnclosed = [](int beyondOwn, int beyondOther) {
        return beyondOwn != kNone && beyondOwn == beyondOther; // a point with three triangles needs them
    };
    // Turning there would leave two triangles with two sides in common, and Opposite couldn't tell
    // them apart.
    if (isEnclosed(own.beyond[Before(side.corner)], other.beyond[After(opposite.corner)]) ||
        isEnclosed(own.beyond[After(side.corner)], other.beyond[Before(opposite.corner)]))
        return false;
    const int a = own.corners[side.corner], b = own.corners[After(side.corner)], c = own.corners[Before(side.corner)];
    const int d = other.corners[opposite.corner];
    // Both new triangles need a real area, so the four points must form a convex outline. A corner
    // that is straight or points inwards forbids the turn.
    return AreaOf(a, b, d) > 0 && AreaOf(a, d, c) > 0;
}

void FaceTriangulation::Turn(Side side)
{
    const Side opposite = Opposite(side);
    // Copies again, since both triangles are overwritten. Before, the pair is a-b-c and d-c-b with
    // b-c in common; after it, a-b-d and a-d-c share a-d.
    const Triangle own = m_triangles[side.triangle], other = m_triangles[opposite.triangle];
    const int i = side.corner, j = opposite.corner;
    const int a = own.corners[i], b = own.corners[After(i)], c = own.corners[Before(i)], d = other.corners[j];
    m_triangles[side.triangle] = {{a, b, d},
                                  {other.beyond[After(j)], opposite.triangle, own.beyond[Before(i)]},
                                  {other.isLine[After(j)], false, own.isLine[Before(i)]}};
    m_triangles[opposite.triangle] = {{a, d, c},
                                      {other.beyond[Before(j)], own.beyond[After(i)], side.triangle},
                                      {other.isLine[Before(j)], own.isLine[After(i)], false}};
    // Two outer sides change hands between the triangles, the other two stay where they were. Only
    // the neighbours beyond the former have to learn the new number.
    Relink(other.beyond[After(j)], opposite.triangle, side.triangle);
    Relink(own.beyond[After(i)], side.triangle, opposite.triangle);
    m_triangleAt[a] = m_triangleAt[b] = m_triangleAt[d] = side.triangle;
    m_triangleAt[c] = opposite.triangle;
}

void FaceTriangulation::Improve()
{
    // Rounding could have sides turned to and fro for ever.
    for (size_t left = 64 + 32 * m_triangles.size(); !m_waiting.empty() && left > 0; --left) {
        const int triangle = m_waiting.back();
        m_waiting.pop_back();
        for (int corner = 0; corner < 3; ++corner) {
            // The opposite corner inside the circle means that the other diagonal gives better
            // triangles. With (0, 0), (1, 0), (0, 1) and (0.9, 0.9) beyond, the side is turned to
            // run from (0, 0) to (0.9, 0.9).
            const Side side{triangle, corner}, opposite = Opposite(side);
            if (opposite &&
                IsInCircle(m_triangles[triangle].corners, m_triangles[opposite.triangle].corners[opposite.corner]) &&
                CanTurn(side)) {
                Turn(side);
                // Both have new sides now, so they are looked at again from the start.
                m_waiting.insert(m_waiting.end(), {triangle, opposite.triangle});
                break;
            }
        }
    }
    // When the bound ends the loop, the rest is dropped and doesn't reach the next call.
    m_waiting.clear();
}

int FaceTriangulation::AddStretch(int from, int to)
{
    if (const Side side = FindSide(from, to)) {
        MarkLine(side);
        return to;
    }
    // An area of 0 also holds for a point straight behind `from`, which this tells apart.
    const auto isAhead = [&](int point) {
        const Point &start = m_points[from], &end = m_points[to], &p = m_points[point];
        return (p[0] - start[0]) * (end[0] - start[0]) + (p[1] - start[1]) * (end[1] - start[1]) > 0;
    };
    int reached = kNone;
    Side leaving;
    VisitAround(from, [&](int triangle, int corner) {
        const auto& corners = m_triangles[triangle].corners;
        const int right = corners[After(corner)], left = corners[Before(corner)];
        const double toRight = AreaOf(from, to, right), toLeft = AreaOf(from, to, left);
        if (toRight == 0 && isAhead(right))
            reached = right;
        else if (toLeft == 0 && isAhead(left))
            reached = left;
        else if (toRight < 0 && toLeft > 0)
            leaving = {triangle, corner};
        return reached != kNone || leaving;
    });
    if (reached != kNone) {
        MarkLine(FindSide(from, reached));
        return reached;
    }

    // The crossed sides are kept by their end points, because turning changes the triangles'
    // numbers and corners.
    m_across.clear();
    while (leaving) {
        const Triangle& triangle = m_triangles[leaving.triangle];
        const Side beyond = Opposite(leaving);
        // A line can't leave the face or cross another line, as neither side may be turned.
        if (!beyond || triangle.isLine[leaving.corner] || m_across.size() > m_triangles.size())
            return kNone;
        m_across.emplace_back(triangle.corners[After(leaving.corner)], triangle.corners[Before(leaving.corner)]);
        const int point = m_triangles[beyond.triangle].corners[beyond.corner];
        const double side = AreaOf(from, to, point);
        // The way ends at the goal or at a point exactly on the line, where the next stretch
        // begins.
        if (point == to || side == 0)
            return ClearWay(from, point) ? point : kNone;
        // With the point on the left, the line goes on between it and the right end of the side
        // just crossed, which is opposite the corner after the point.
        leaving = {beyond.triangle, side > 0 ? After(beyond.corner) : Before(beyond.corner)};
    }
    return kNone;
}

void FaceTriangulation::MarkLine(Side side)
{
    // Both triangles carry the mark, as CanTurn asks only the one it is given.
    m_triangles[side.triangle].isLine[side.corner] = true;
    if (const Side opposite = Opposite(side))
        m_triangles[opposite.triangle].isLine[opposite.corner] = true;
}

bool FaceTriangulation::ClearWay(int from, int to)
{
    const size_t most = 50 + m_across.size() * m_across.size(); // rounding could have them turned for ever
    size_t inVain = 0;
    // m_across works as a queue: what still crosses after its turn goes to the back, so the size
    // grows during the loop.
    for (size_t next = 0; next < m_across.size(); ++next) {
        const auto [end, otherEnd] = m_across[next];
        const Side side = FindSide(end, otherEnd);
        if (!side || next > most)
            return false;
        if (!CanTurn(side)) {
            // It may be possible when others are turned, as long as any are.
            if (++inVain > m_across.size() - next)
                return false;
            m_across.emplace_back(end, otherEnd);
            continue;
        }
        inVain = 0;
        const Side opposite = Opposite(side);
        // The corners must be read before Turn, which makes the side that joins them.
        const int one = m_triangles[side.triangle].corners[side.corner];
        const int other = m_triangles[opposite.triangle].corners[opposite.corner];
        Turn(side);
        // A side that ends at `from` or `to` can't cross the line, and rounding in the areas is
        // not asked about it.
        const bool endsThere = one == from || one == to || other == from || other == to;
        if (!endsThere && AreaOf(from, to, one) * AreaOf(from, to, other) < 0)
            m_across.emplace_back(one, other);
        else
            m_waiting.insert(m_waiting.end(), {side.triangle, opposite.triangle});
    }
    const Side cleared = FindSide(from, to);
    if (!cleared)
        return false;
    // Marked before Improve, which might otherwise turn the new side away again.
    MarkLine(cleared);
    Improve();
    return true;
}

} // namespace zelto
