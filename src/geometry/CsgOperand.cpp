/*
 * Prepares one operand of a set operation and sorts out which of its triangles can matter to the
 * other. The constructor hashes the positions, finds the bounds, drops degenerate triangles, and
 * learns from the rest whether the surface is closed and which way it faces. BuildTree then needs
 * only the bounds of the other operand; it resets the standings and fills the tree that
 * FindSelfContact searches, so it has to run before that. Tolerances grow with the largest
 * coordinate, since rounding does too.
 */
#include "geometry/CsgOperand.h"

#include "geometry/NeedleTurner.h"

namespace zelto {

namespace {

/// As a share of the largest coordinate: what reaches less far through a surface may do so by rounding.
constexpr float kClear = 1e-5f;
/// The same: the planes of lower triangles may lie anywhere, and seem to cross others.
constexpr float kThin = 3e-5f;

/// Bits for the sides of the box on which a point lies beyond it. What has all its corners beyond one side is clear
/// of the box.
uint8_t BeyondSides(const CsgPoint& point, const RangeBox& box)
{
    // Two bits per axis, the low side first: a point beyond the high side in x and the low side in
    // y gets 2 | 4 = 6.
    int sides = 0;
    for (int axis = 0; axis < 3; ++axis)
        sides |= (point[axis] < box.low[axis]) << 2 * axis | (point[axis] > box.high[axis]) << (2 * axis + 1);
    return static_cast<uint8_t>(sides);
}

RangeBox WithRoom(RangeBox box, float room)
{
    for (int axis = 0; axis < 3; ++axis) {
        box.low[axis] -= room;
        box.high[axis] += room;
    }
    return box;
}

/// Whether two triangles that look the same way cover each other in one plane by more than `clear`.
bool Cover(const CsgFacet& first, const CsgFacet& second, float clear)
{
    const auto isInPlane = [&](const CsgPoint& point) { return std::abs(first.DistanceTo(point)) <= clear; };
    const DoublePoint normal = ToDouble(first.normal);
    if (!std::ranges::all_of(second.points, isInPlane) || Dot(normal, ToDouble(second.normal)) <= 0)
        return false;
    // Two convex shapes in a plane are apart if a side of one has the other wholly beyond it. The
    // corners run clockwise about the normal, so normal x side points outwards.
    const auto liesBesideSide = [&](const FacetPoints& points, const FacetPoints& others) {
        for (int corner = 0; corner < 3; ++corner) {
            const DoublePoint start = ToDouble(points[corner]), side = ToDouble(points[(corner + 1) % 3]) - start;
            const DoublePoint outwards = Cross(normal, side);
            const auto isBeside = [&](const CsgPoint& point) {
                // The product is the distance from the side times its length, so the tolerance is
                // scaled alike. An overlap no deeper than `clear` still counts as beside.
                return Dot(outwards, ToDouble(point) - start) >= -clear * LengthOf(side);
            };
            if (std::ranges::all_of(others, isBeside))
                return true;
        }
        return false;
    };
    return !liesBesideSide(first.points, second.points) && !liesBesideSide(second.points, first.points);
}

} // namespace

CsgOperand::CsgOperand(std::vector<CsgPoint> positions, std::span<const CornerIndices> corners, CsgWatch* watch)
    : m_watch(watch), m_positions(std::move(positions)), m_hashes(m_positions.size()), m_corners(corners),
      m_standings(corners.size(), Standing::Outside), m_welded(m_positions.size(), -1)
{
    bool allFinite = true;
    for (size_t vertex = 0; vertex < m_positions.size(); ++vertex) {
        const CsgPoint& position = m_positions[vertex];
        m_hashes[vertex] = HashOf(position, 1);
        if (IsFinite(position))
            m_bounds.Widen({position, position});
        else
            allFinite = false;
    }

    // Unsigned, so the sum may wrap round harmlessly. The sides of dropped triangles stay out of
    // it.
    uint64_t border = 0;
    double volume = 0;
    // Depends on m_bounds, so it has to come after the loop over the positions.
    const double needleHeight = GetNeedleHeight();
    for (int triangle = 0; triangle < std::ssize(corners); ++triangle) {
        const auto& [a, b, c] = corners[triangle];
        const uint64_t first = m_hashes[a], second = m_hashes[b], third = m_hashes[c];
        // Hashes are compared instead of indices, because different vertices may share a position.
        if (first == second || second == third || third == first ||
            !(allFinite || std::ranges::all_of(PointsOf(triangle), IsFinite))) {
            m_standings[triangle] = Standing::Dropped;
            continue;
        }
        border += SideNumber(first, second) + SideNumber(second, third) + SideNumber(third, first);
        const FacetPoints points = PointsOf(triangle);
        m_hasNeedles = m_hasNeedles || IsNeedle(points, needleHeight);
        // Counting from a corner of the bounds keeps the products small for a solid far from zero.
        // The sum is six times the volume, and positive when corners run counter-clockwise seen
        // from outside: (1, 0, 0), (0, 1, 0), (0, 0, 1) seen from (0, 0, 0) add 1.
        const DoublePoint origin = ToDouble(m_bounds.low);
        volume += Dot(ToDouble(points[0]) - origin, Cross(ToDouble(points[1]) - origin, ToDouble(points[2]) - origin));
    }
    m_closed = border == 0;
    m_insideOut = m_closed && volume < 0;
}

float CsgOperand::GetReach() const
{
    float reach = 0;
    // Bounds that no finite point has widened have low above high, and leave the reach at 0.
    // Bounds from -5 to 3 give 5.
    for (int axis = 0; axis < 3 && m_bounds.low[0] <= m_bounds.high[0]; ++axis)
        reach = std::max({reach, -m_bounds.low[axis], m_bounds.high[axis]});
    return reach;
}

double CsgOperand::GetNeedleHeight() const
{
    constexpr double kRounding = 2.5e-7; // a few times what single precision leaves of a point on a line
    // A reach of 100 gives a height of 2.5e-5.
    return kRounding * GetReach();
}

int CsgOperand::Weld(int vertex)
{
    int& welded = m_welded[vertex];
    if (welded >= 0)
        return welded;
    const uint64_t hash = m_hashes[vertex];
    // Positions are compared as well, so that a collision of hashes can't weld two places. The
    // first vertex asked about at a position comes to stand for it, which makes the choice depend
    // on the order of calls.
    welded = m_positionTable.Find(hash, [&](int other) { return m_positions[other] == m_positions[vertex]; });
    if (welded == IndexTable::kNone) {
        m_positionTable.Insert(hash, vertex);
        welded = vertex;
    }
    return welded;
}

void CsgOperand::BuildTree(const CsgOperand& other, float room)
{
    // Boxes in a tree grow by `room`, so two of them can meet while the bare triangles are twice
    // that apart.
    RangeBox column = WithRoom(other.m_bounds, 2 * room);
    // Open at the top for the rays that run upwards; the real top is kept to tell apart what only
    // such a ray can reach.
    const float top = std::exchange(column.high[2], RangeBox::kBeyondAll);
    std::vector<uint8_t> beyond(m_positions.size());
    std::ranges::transform(m_positions, beyond.begin(), [&](const CsgPoint& p) { return BeyondSides(p, column); });

    std::vector<StaticBoxTree::Entry> entries;
    entries.reserve(m_corners.size());
    for (int triangle = 0; triangle < std::ssize(m_corners); ++triangle) {
        Standing& standing = m_standings[triangle];
        if (standing == Standing::Dropped)
            continue;
        // Overwrites any verdict from an earlier call, but leaves Dropped alone.
        standing = Standing::Outside;
        const auto& [a, b, c] = m_corners[triangle];
        // A bit left by all three means that they lie beyond the same side. Corners beyond
        // different sides may still span the box, so such a triangle is kept.
        if (beyond[a] & beyond[b] & beyond[c])
            continue;
        RangeBox box;
        for (const int vertex : m_corners[triangle])
            box.Widen({m_positions[vertex], m_positions[vertex]});
        // What lies wholly above stays Outside, yet enters the tree below, as rays need to count
        // it.
        if (box.low[2] <= top)
            standing = Standing::Undecided;
        entries.push_back({WithRoom(box, room), triangle});
    }
    m_tree = StaticBoxTree(entries);
    m_positionTable.Reserve(entries.size() / 2); // a closed surface has half as many corners as triangles
}

SelfContact CsgOperand::FindSelfContact() const
{
    // At a reach of 100 these are 0.001 and 0.003.
    const float clear = kClear * GetReach(), thin = kThin * GetReach();
    const auto reachesThrough = [clear](const FacetPoints& points, const CsgPlane& plane) {
        const auto [least, most] =
            std::minmax({plane.DistanceTo(points[0]), plane.DistanceTo(points[1]), plane.DistanceTo(points[2])});
        return least < -clear && most > clear;
    };
    // They may meet only there, and cuts leave corners that are all but one.
    const auto areNear = [clear](const CsgPoint& a, const CsgPoint& b) {
        return LengthOf(ToDouble(b) - ToDouble(a)) <= clear;
    };
    SelfContact contact = SelfContact::None;
    CsgSteps steps(m_watch);
    m_tree.VisitPairs(m_tree, [&](int one, int other) {
        steps.Step();
        // Keeps one order of a pair, and no triangle with itself. After a crossing nothing worse
        // can be found, so the remaining visits do no work.
        if (contact == SelfContact::Crossing || one >= other)
            return;
        const FacetPoints points = PointsOf(one), others = PointsOf(other);
        if (IsNeedle(points, thin) || IsNeedle(others, thin))
            return;
        const CsgFacet first(points), second(others);
        // An overlap doesn't end the search, since a later pair may still cross. Reaching through
        // each other's planes isn't proof enough: the triangles can miss each other along the
        // common line, which TrianglesCross settles.
        if (contact == SelfContact::None && Cover(first, second, clear))
            contact = SelfContact::Overlap;
        else if (reachesThrough(points, second) && reachesThrough(others, first) &&
                 std::ranges::find_first_of(points, others, areNear) == points.end() && TrianglesCross(first, second))
            contact = SelfContact::Crossing;
    });
    return contact;
}

} // namespace zelto
