/*
 * Sorts the triangles of two operands by where they lie to each other. `FindSeam` has to run
 * first, with both trees built: it marks triangles that cross as `Seam` and those with a lesser
 * contact as `Near`. `ClassifyUncut` then leaves the seam alone and settles the rest through
 * `InsideTest`, by whole patches where the other surface is closed and one at a time otherwise.
 */
#include "geometry/OpenCsgSteps.h"

#include "geometry/DisjointSets.h"

namespace zelto {

namespace {

Standing StandingOf(bool inside)
{
    return inside ? Standing::Inside : Standing::Outside;
}

bool HasArea(const FacetPoints& points)
{
    const DoublePoint a = ToDouble(points[0]);
    return Cross(ToDouble(points[1]) - a, ToDouble(points[2]) - a) != DoublePoint{};
}

/// No patch passes through a closed surface, so one ray decides it: the first that leaves no doubt.
void ClassifyPatches(CsgOperand& own, InsideTest& test)
{
    const std::span<Standing> standings = own.GetStandings();
    DisjointSets patches(own.GetPositions().size());
    std::vector<int> members;
    for (int triangle = 0; triangle < std::ssize(standings); ++triangle) {
        // One without area may lead from one side of the other's surface to the other, and yet cross none of its
        // planes.
        if (standings[triangle] != Standing::Undecided || !HasArea(own.PointsOf(triangle)))
            continue;
        const auto& [a, b, c] = own.GetCorners()[triangle];
        for (const int vertex : {b, c})
            patches.Join(own.Weld(a), own.Weld(vertex));
        members.push_back(triangle);
    }

    const auto patchOf = [&](int triangle) { return patches.RootOf(own.Weld(own.GetCorners()[triangle][0])); };
    std::vector<Standing> byPatch(own.GetPositions().size(), Standing::Undecided);
    // The first member whose ray leaves no doubt settles its patch, and the others cost no ray. If
    // all are doubtful the patch stays `Undecided`, and `ClassifyUncut` asks for each triangle by
    // itself.
    for (const int triangle : members) {
        Standing& patch = byPatch[patchOf(triangle)];
        if (patch != Standing::Undecided)
            continue;
        const bool inside = test.Holds(own.PointsOf(triangle));
        if (!test.WasDoubtful())
            patch = StandingOf(inside);
    }
    for (const int triangle : members)
        standings[triangle] = byPatch[patchOf(triangle)];
}

} // namespace

bool InsideTest::Holds(const FacetPoints& triangle)
{
    const CsgPoint point = InnerPointOf(triangle);
    // The ray isn't started here, so `WasDoubtful` says nothing about this answer.
    if (m_plane)
        return m_plane->DistanceTo(point) >= 0;
    if (const auto column = m_ray.Start(ToDouble(point), m_solid.GetBounds())) {
        m_candidates.clear();
        m_solid.GetTree().Query(*column, m_candidates);
        for (const int candidate : m_candidates)
            m_ray.Meet(CsgFacet(m_solid.PointsOf(candidate)));
    }
    return m_ray.StartsInside();
}

void FindSeam(CsgOperand& a, CsgOperand& b)
{
    CsgSteps steps(a.GetWatch());
    a.GetTree().VisitPairs(b.GetTree(), [&](int ofA, int ofB) {
        steps.Step();
        Standing &first = a.GetStandings()[ofA], &second = b.GetStandings()[ofB];
        if (first == Standing::Seam && second == Standing::Seam)
            return;
        const Contact contact = FindContact(CsgFacet(a.PointsOf(ofA)), CsgFacet(b.PointsOf(ofB)));
        if (contact == Contact::Apart)
            return;
        // A triangle that crosses one and merely touches the next must stay `Seam`, in whatever
        // order the pairs come.
        for (Standing* standing : {&first, &second})
            *standing = contact == Contact::Crossing || *standing == Standing::Seam ? Standing::Seam : Standing::Near;
    });
}

void ClassifyUncut(CsgOperand& own, const CsgOperand& other, const CsgPlane* plane)
{
    InsideTest test(other, plane);
    // Around the rim of an open surface a patch could get from one side to the other, so one
    // answer would not do for all of it.
    if (other.IsClosed() && !plane)
        ClassifyPatches(own, test);
    CsgSteps steps(own.GetWatch());
    for (int triangle = 0; triangle < std::ssize(own.GetStandings()); ++triangle) {
        steps.Step();
        Standing& standing = own.GetStandings()[triangle];
        // A plane also reaches those that lie outside the other's box.
        if (standing == Standing::Undecided || standing == Standing::Near || (plane && standing == Standing::Outside))
            standing = StandingOf(test.Holds(own.PointsOf(triangle)));
    }
}

} // namespace zelto
