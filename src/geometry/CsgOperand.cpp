#include "geometry/CsgOperand.h"

namespace zelto {

namespace {

/// Triangles that hang together by the positions of their corners.
class Patches {
public:
    explicit Patches(std::span<const CsgPoint> positions) : m_positions(positions), m_parents(positions.size(), kUnseen)
    {
    }

    void Join(const CornerIndices& corners)
    {
        const int root = RootOf(corners[0]);
        for (const int vertex : {corners[1], corners[2]})
            m_parents[RootOf(vertex)] = root;
    }

    /// The vertex that stands for the whole patch.
    int RootOf(int vertex)
    {
        if (m_parents[vertex] == kUnseen)
            m_parents[vertex] = FirstAtSamePosition(vertex);
        while (m_parents[vertex] != vertex)
            vertex = m_parents[vertex] = m_parents[m_parents[vertex]];
        return vertex;
    }

private:
    static constexpr int kUnseen = -1;

    int FirstAtSamePosition(int vertex)
    {
        const uint64_t hash = HashOf(m_positions[vertex]);
        const int first = m_seen.Find(hash, [&](int other) { return m_positions[other] == m_positions[vertex]; });
        if (first != IndexTable::kNone)
            return first;
        m_seen.Insert(hash, vertex);
        return vertex;
    }

    std::span<const CsgPoint> m_positions;
    std::vector<int> m_parents;
    IndexTable m_seen;
};

/// A number for a side between two hashed positions. That of the same side the other way round cancels it.
uint64_t SideNumber(uint64_t from, uint64_t to)
{
    return from * std::rotl(to, 32) - to * std::rotl(from, 32);
}

/// Wide enough to meet whatever counts as lying in the triangle's plane.
RangeBox WithTolerance(RangeBox box)
{
    for (int axis = 0; axis < 3; ++axis) {
        box.low[axis] -= 2 * kCsgEpsilon;
        box.high[axis] += 2 * kCsgEpsilon;
    }
    return box;
}

Standing StandingOf(bool inside)
{
    return inside ? Standing::Inside : Standing::Outside;
}

} // namespace

CsgOperand::CsgOperand(std::vector<CsgPoint> positions, std::span<const CornerIndices> corners)
    : m_positions(std::move(positions)), m_corners(corners), m_standings(corners.size(), Standing::Outside)
{
    std::vector<uint64_t> hashes(m_positions.size());
    RangeBox box;
    bool allFinite = true;
    for (size_t vertex = 0; vertex < hashes.size(); ++vertex) {
        const CsgPoint& position = m_positions[vertex];
        hashes[vertex] = HashOf(position, 1);
        if (IsFinite(position))
            box.Widen({position, position});
        else
            allFinite = false;
    }
    if (box != RangeBox()) {
        m_bounds = TriangleBox({box.low, box.low, box.low});
        m_bounds.Widen(TriangleBox({box.high, box.high, box.high}));
    }

    uint64_t border = 0;
    for (int triangle = 0; triangle < std::ssize(corners); ++triangle) {
        const auto& [a, b, c] = corners[triangle];
        if (allFinite || std::ranges::all_of(PointsOf(triangle), IsFinite))
            border +=
                SideNumber(hashes[a], hashes[b]) + SideNumber(hashes[b], hashes[c]) + SideNumber(hashes[c], hashes[a]);
        else
            m_standings[triangle] = Standing::Dropped;
    }
    m_closed = border == 0;
}

void CsgOperand::BuildTree(const CsgOperand& other)
{
    RangeBox column = other.m_bounds;
    column.high[2] = RangeBox::kBeyondAll;

    std::vector<StaticBoxTree::Entry> entries;
    entries.reserve(m_corners.size());
    for (int triangle = 0; triangle < std::ssize(m_corners); ++triangle) {
        const RangeBox box = WithTolerance(TriangleBox(PointsOf(triangle)));
        if (!box.Overlaps(column) || m_standings[triangle] == Standing::Dropped)
            continue;
        entries.push_back({box, triangle});
        if (box.low[2] <= other.m_bounds.high[2])
            m_standings[triangle] = Standing::Undecided;
    }
    m_tree = StaticBoxTree(entries);
}

void CsgOperand::FindSeam(CsgOperand& a, CsgOperand& b)
{
    a.m_tree.VisitPairs(b.m_tree, [&](int ofA, int ofB) {
        Standing &first = a.m_standings[ofA], &second = b.m_standings[ofB];
        if (first == Standing::Seam && second == Standing::Seam)
            return;
        const Contact contact = FindContact(CsgFacet(a.PointsOf(ofA)), CsgFacet(b.PointsOf(ofB)));
        if (contact == Contact::Apart)
            return;
        for (Standing* standing : {&first, &second})
            *standing = contact == Contact::Crossing || *standing == Standing::Seam ? Standing::Seam : Standing::Near;
    });
}

void CsgOperand::Classify(const CsgOperand& other, const CsgPlane* plane)
{
    InsideTest test(other, plane);
    if (other.m_closed && !plane)
        ClassifyPatches(test);
    for (int triangle = 0; triangle < std::ssize(m_standings); ++triangle) {
        Standing& standing = m_standings[triangle];
        // A plane also reaches those that lie outside the other's box.
        if (standing == Standing::Undecided || standing == Standing::Near || (plane && standing == Standing::Outside))
            standing = StandingOf(test.HoldsCentroidOf(PointsOf(triangle)));
    }
}

/// No patch passes through a closed surface, so one ray decides it: the first that leaves no doubt.
void CsgOperand::ClassifyPatches(InsideTest& test)
{
    Patches patches(m_positions);
    std::vector<int> members;
    for (int triangle = 0; triangle < std::ssize(m_standings); ++triangle) {
        if (m_standings[triangle] == Standing::Undecided) {
            patches.Join(m_corners[triangle]);
            members.push_back(triangle);
        }
    }

    std::vector<Standing> byRoot(m_positions.size(), Standing::Undecided);
    for (const int triangle : members) {
        Standing& patch = byRoot[patches.RootOf(m_corners[triangle][0])];
        if (patch != Standing::Undecided)
            continue;
        const bool inside = test.HoldsCentroidOf(PointsOf(triangle));
        if (!test.WasDoubtful())
            patch = StandingOf(inside);
    }
    for (const int triangle : members)
        m_standings[triangle] = byRoot[patches.RootOf(m_corners[triangle][0])];
}

bool CsgOperand::InsideTest::HoldsCentroidOf(const FacetPoints& points)
{
    const CsgPoint centroid = CentroidOf(points);
    if (m_plane)
        return m_plane->DistanceTo(centroid) >= 0;
    if (const auto column = m_ray.Start({centroid[0], centroid[1], centroid[2]}, m_solid.m_bounds)) {
        m_candidates.clear();
        m_solid.m_tree.Query(*column, m_candidates);
        for (const int triangle : m_candidates)
            m_ray.Meet(CsgFacet(m_solid.PointsOf(triangle)));
    }
    return m_ray.StartsInside();
}

} // namespace zelto
