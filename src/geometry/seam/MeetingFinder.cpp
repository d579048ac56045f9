/*
 * Finds where the triangles of two surfaces meet and turns each such place into a node. Corners
 * that coincide are joined for all pairs before any pair is met, since later steps know a joined
 * corner by its node. Within a pair, the simplest meetings come first and mark what they settled,
 * so that later tests skip it. Its nodes gather in `m_common`, from which the lines are made,
 * while `m_meetings` carries answers from pair to pair. At the end, spared flush faces beside a
 * cut join the faces to be cut.
 */
#include "geometry/seam/MeetingFinder.h"

#include "geometry/seam/FlushFaces.h"

namespace zelto {

namespace {

/// The squared sine below which two lines have no point where they are nearest.
constexpr double kParallel = 1e-14;

int After(int corner)
{
    return (corner + 1) % 3;
}

int Before(int corner)
{
    // Adding 2 keeps the result in range: corner 0 gives 2, where taking 1 away would give -1.
    return (corner + 2) % 3;
}

} // namespace

MeetingFinder::MeetingFinder(SeamSurface& first, SeamSurface& second, std::vector<SeamNode>& nodes, double tolerance)
    : m_first(first), m_second(second), m_nodes(nodes), m_tolerance(tolerance),
      m_lineFinder(first, second, nodes, tolerance)
{
}

void MeetingFinder::Run(FlatParts flatParts)
{
    FindPairs(flatParts);
    for (const FacePair& pair : m_pairs) {
        m_first.NumberSides(pair.first);
        m_second.NumberSides(pair.second);
        JoinCorners(pair);
    }
    CsgSteps steps(m_first.GetOperand().GetWatch());
    for (const FacePair& pair : m_pairs) {
        steps.Step();
        Meet(pair);
    }
    // The flush faces must come first, since that turns more triangles into `Seam`, and the corner
    // nodes are made for those alone.
    for (SeamSurface* surface : {&m_first, &m_second}) {
        AddCutFlushFaces(*surface);
        AddCornerNodes(*surface);
    }
}

void MeetingFinder::AddCornerNodes(SeamSurface& surface)
{
    for (const SeamFace& face : surface.faces) {
        if (surface.GetOperand().GetStandings()[face.triangle] != Standing::Seam)
            continue;
        // Corners that met nothing need a node as well.
        for (const int vertex : face.vertices)
            surface.NodeAt(vertex, m_nodes);
    }
}

void MeetingFinder::FindPairs(FlatParts flatParts)
{
    const auto measure = [](const SeamFace& of, const SeamFace& from) {
        return Distances{from.DistanceTo(of.points[0]), from.DistanceTo(of.points[1]), from.DistanceTo(of.points[2])};
    };
    FlushFaces flush(m_first, m_second, m_tolerance);
    CsgSteps steps(m_first.GetOperand().GetWatch());
    m_first.GetOperand().GetTree().VisitPairs(m_second.GetOperand().GetTree(), [&](int ofFirst, int ofSecond) {
        steps.Step();
        const int first = m_first.FaceOf(ofFirst), second = m_second.FaceOf(ofSecond);
        const SeamFace &one = m_first.faces[first], &other = m_second.faces[second];
        const Distances distances = measure(one, other);
        // The distances the other way round are only worked out when these don't already rule the
        // pair out.
        if (IsApart(distances))
            return;
        const Distances others = measure(other, one);
        // Only under `Whole` can a flush pair be spared. One that `Take` refuses is met like any
        // other.
        if (!IsApart(others) && !(flatParts == FlatParts::Whole && flush.Take(first, second, distances, others)))
            m_pairs.push_back({first, second, distances, others});
    });
    // This waits until all pairs are visited, because a later pair can still make a kept one
    // mixed. The distances weren't kept with the pair, so they are measured again.
    for (const auto& [first, second] : flush.FindMixed()) {
        const SeamFace &one = m_first.faces[first], &other = m_second.faces[second];
        m_pairs.push_back({first, second, measure(one, other), measure(other, one)});
    }
}

void MeetingFinder::AddCutFlushFaces(SeamSurface& surface)
{
    // Both ends of a side with a node on it count as being at a cut, even if they have no node
    // themselves.
    std::vector<bool> endsCutSide(surface.vertexNodes.size());
    for (const SeamSurface::SideNode& node : surface.sideNodes) {
        const SideTable::Side& side = surface.sides[node.side];
        endsCutSide[side.from] = endsCutSide[side.to] = true;
    }
    const auto isAtCut = [&](int vertex) {
        const int node = surface.vertexNodes[vertex];
        return endsCutSide[vertex] || (node >= 0 && m_nodes[node].isShared);
    };
    for (int index = 0; index < std::ssize(surface.faces); ++index) {
        SeamFace& face = surface.faces[index];
        Standing& standing = surface.GetOperand().GetStandings()[face.triangle];
        // Two corners at a cut mean that the side between them may be cut, while one corner alone
        // isn't enough.
        if (face.flushKinds && standing != Standing::Seam && std::ranges::count_if(face.vertices, isAtCut) >= 2) {
            standing = Standing::Seam;
            // `Run` numbered only the faces in `m_pairs`, and a spared face need not be among
            // them.
            surface.NumberSides(index);
        }
    }
}

bool MeetingFinder::IsApart(const Distances& distances) const
{
    // With a tolerance of 0.1, corners at 0.2, 0.5 and 0.9 are apart from the plane, but those at
    // -0.05, 0.5 and 0.9 aren't.
    const auto [least, most] = std::minmax({distances[0], distances[1], distances[2]});
    return least > m_tolerance || most < -m_tolerance;
}

void MeetingFinder::JoinCorners(const FacePair& pair)
{
    const SeamFace &first = m_first.faces[pair.first], &second = m_second.faces[pair.second];
    for (int corner = 0; corner < 3; ++corner) {
        // A corner farther than this from the plane can't be near a corner that lies in it.
        if (std::abs(pair.ofFirst[corner]) > m_tolerance)
            continue;
        for (int other = 0; other < 3; ++other) {
            if (!IsNear(first.points[corner], second.points[other]))
                continue;
            const int node = m_first.NodeAt(first.vertices[corner], m_nodes);
            int& known = m_second.vertexNodes[second.vertices[other]];
            // A corner of the second that already has a node keeps it, so the first join wins.
            known = known < 0 ? node : known;
        }
    }
}

void MeetingFinder::Meet(const FacePair& pair)
{
    Partner first{m_first, pair.first, m_first.faces[pair.first], pair.ofFirst, true};
    Partner second{m_second, pair.second, m_second.faces[pair.second], pair.ofSecond, false};
    m_common.clear();
    m_ended = {};
    // The order matters. Corners fill `m_ended` and `hasMet`, the sides then skip what ended and
    // mark what crossed, and only sides that still haven't met are tried against the face.
    // Otherwise one meeting could be found twice, in slightly different places.
    MeetCorners(first, second);
    MeetCorners(second, first);
    MeetSides(first, second);
    PierceFace(first, second);
    PierceFace(second, first);

    if (m_common.empty())
        return;
    // A single common node is enough for both to be cut, though it makes no line.
    for (const Partner* each : {&first, &second})
        each->surface.GetOperand().GetStandings()[each->face.triangle] = Standing::Seam;
    if (m_common.size() > 1)
        m_lineFinder.Run(pair.first, pair.second, m_common);
}

void MeetingFinder::MeetCorners(Partner& own, Partner& other)
{
    for (int corner = 0; corner < 3; ++corner) {
        if (std::abs(own.distances[corner]) <= m_tolerance && !MeetCorner(own, corner, other))
            MeetSideOrFace(own, corner, other);
    }
}

/// Whether the corner is joined with one of the other's.
bool MeetingFinder::MeetCorner(Partner& own, int corner, Partner& other)
{
    // This is negative as long as the vertex has no node, and then nothing can be joined with it.
    const int node = own.surface.vertexNodes[own.face.vertices[corner]];
    bool met = false;
    for (int at = 0; node >= 0 && at < 3; ++at) {
        if (other.surface.vertexNodes[other.face.vertices[at]] != node)
            continue;
        met = true;
        AddCommon(node);
        NoteEnds(own, corner, other, at);
        // Side n runs from corner n to the next, so a corner is an end of the side before it, too.
        NoteEnds(own, corner, other, Before(at));
    }
    return met;
}

void MeetingFinder::MeetSideOrFace(Partner& own, int corner, Partner& other)
{
    const int vertex = own.face.vertices[corner];
    const DoublePoint& point = own.face.points[corner];
    for (int at = 0; at < 3; ++at) {
        const int side = other.face.sides[at];
        if (const auto place = FindPlace(other.surface, side, point)) {
            // The node is made only when this corner and this side first meet. Other faces at the
            // same side then get the same node, and the side lists it once.
            AddCommon(m_meetings.FindOrMake({Kind::CornerOnSide, own.isFirst, vertex, side}, [&] {
                const int node = own.surface.NodeAt(vertex, m_nodes);
                other.surface.sideNodes.push_back({side, *place, node});
                return node;
            }));
            NoteEnds(own, corner, other, at);
            return;
        }
    }
    if (other.face.Holds(point)) {
        AddCommon(m_meetings.FindOrMake({Kind::CornerInFace, own.isFirst, vertex, other.index}, [&] {
            const int node = own.surface.NodeAt(vertex, m_nodes);
            other.surface.faceNodes.push_back({other.index, node});
            return node;
        }));
        // Both sides at this corner already touch the face here, so `PierceFace` must leave them
        // out.
        own.hasMet[corner] = own.hasMet[Before(corner)] = true;
    }
}

/// The two sides at the corner meet the other's side in their end.
void MeetingFinder::NoteEnds(Partner& own, int corner, Partner& other, int otherSide)
{
    // `m_ended` goes by the first operand's side and then the second's, whichever of them is
    // `own`.
    for (const int side : {corner, Before(corner)}) {
        (own.isFirst ? m_ended[side][otherSide] : m_ended[otherSide][side]) = true;
        own.hasMet[side] = other.hasMet[otherSide] = true;
    }
}

void MeetingFinder::MeetSides(Partner& first, Partner& second)
{
    for (int side = 0; side < 3; ++side) {
        if (!Reaches(first, side))
            continue;
        for (int other = 0; other < 3; ++other) {
            if (!m_ended[side][other] && Reaches(second, other))
                MeetSides(first, side, second, other);
        }
    }
}

void MeetingFinder::MeetSides(Partner& first, int side, Partner& second, int other)
{
    const int firstSide = first.face.sides[side], secondSide = second.face.sides[other];
    const auto [start, way] = first.surface.WayOf(firstSide);
    const auto [otherStart, otherWay] = second.surface.WayOf(secondSide);
    const DoublePoint between = otherStart - start, normal = Cross(way, otherWay);
    // `apart` is the gap between the two lines times the length of `normal`, so comparing squares
    // needs no root and no division. The check for parallels is written as a negation so that it
    // also drops a side of no length, where both amounts are 0.
    const double square = Dot(normal, normal), apart = Dot(between, normal);
    if (apart * apart > m_tolerance * m_tolerance * square ||
        !(square > kParallel * Dot(way, way) * Dot(otherWay, otherWay)))
        return;
    // Where the two lines are nearest to each other
    const double place = Dot(Cross(between, otherWay), normal) / square;
    // A way of (4, 0, 0) from the origin and one of (0, 2, 0) from (1, -1, 0) have the normal (0,
    // 0, 8). That gives the places 16 / 64 = 0.25 and 32 / 64 = 0.5, both at (1, 0, 0).
    const double otherPlace = Dot(Cross(between, way), normal) / square;
    // The ends are left out, since meetings at corners were dealt with before.
    if (!(place > 0 && place < 1 && otherPlace > 0 && otherPlace < 1))
        return;
    AddCommon(m_meetings.FindOrMake({Kind::SideOnSide, true, firstSide, secondSide}, [&] {
        const int node = AddNode(start + way * place);
        first.surface.sideNodes.push_back({firstSide, place, node});
        second.surface.sideNodes.push_back({secondSide, otherPlace, node});
        return node;
    }));
    first.hasMet[side] = second.hasMet[other] = true;
}

void MeetingFinder::PierceFace(const Partner& own, const Partner& other)
{
    for (int side = 0; side < 3; ++side) {
        const double start = own.distances[side], end = own.distances[After(side)];
        const bool liesInPlane = std::abs(start) <= m_tolerance && std::abs(end) <= m_tolerance;
        // The ends must lie strictly on opposite sides of the plane. With a tolerance of 0.1, a
        // side from 0.05 to -0.05 is still skipped, as it lies in the plane for its whole length.
        if (own.hasMet[side] || !(start * end < 0) || liesInPlane || !Passes(own, side, other))
            continue;
        AddCommon(m_meetings.FindOrMake({Kind::SideThroughFace, own.isFirst, own.face.sides[side], other.index},
                                        [&] { return AddPiercing(own, side, other); }));
    }
}

/// Whether the side's line runs through the other triangle. Two neighbours there work out the same number for the side
/// that they share.
bool MeetingFinder::Passes(const Partner& own, int side, const Partner& other)
{
    const auto [start, way] = own.surface.WayOf(own.face.sides[side]);
    int toLeft = 0;
    for (int at = 0; at < 3; ++at) {
        const auto [otherStart, otherWay] = other.surface.WayOf(other.face.sides[at]);
        const double volume = Dot(way, Cross(otherStart - start, otherWay));
        // The volume is worked out along the side as stored, and its sign is turned for a face
        // that runs through it backwards. So a line beside the shared side is to the left for just
        // one of two such neighbours. Zero counts as left for neither.
        const bool isForward = other.surface.sides[other.face.sides[at]].from == other.face.vertices[at];
        toLeft += (isForward ? volume : -volume) > 0;
    }
    // The line runs through when it passes all three sides on the same hand. A count of 1 or 2
    // means that it passes outside.
    return toLeft == 0 || toLeft == 3;
}

int MeetingFinder::AddPiercing(const Partner& own, int corner, const Partner& other)
{
    const int side = own.face.sides[corner];
    double start = own.distances[corner], end = own.distances[After(corner)];
    // The distances follow the corners of the face, but places are counted from the side's own
    // `from`, which may be the other end.
    if (own.face.vertices[corner] != own.surface.sides[side].from)
        std::swap(start, end);
    // Distances of 3 and -1 give 3 / 4. `PierceFace` lets only opposite signs through, so the
    // divisor isn't zero.
    const double place = start / (start - end);

    // Two faces in one place, such as the two sides of a sheet, pierce a side in one node.
    const auto rounded = static_cast<int64_t>(place * 0x1p43);
    const auto at = [&](int64_t where) { return MeetingTable::Meeting{Kind::SideAtPlace, own.isFirst, side, where}; };
    int node = -1;
    // Two places that are almost equal can be cut off to neighbouring numbers, so those on both
    // sides are tried as well.
    for (const int64_t near : {rounded, rounded - 1, rounded + 1})
        node = node < 0 ? m_meetings.Find(at(near)) : node;
    if (node < 0) {
        const auto [origin, way] = own.surface.WayOf(side);
        node = AddNode(origin + way * place);
        m_meetings.Add(at(rounded), node);
        own.surface.sideNodes.push_back({side, place, node});
    }
    // Even when the node was known, this face hasn't listed it yet, while the side lists it only
    // when it is made.
    other.surface.faceNodes.push_back({other.index, node});
    return node;
}

bool MeetingFinder::IsNear(const DoublePoint& a, const DoublePoint& b) const
{
    const DoublePoint between = b - a;
    return Dot(between, between) <= m_tolerance * m_tolerance;
}

std::optional<double> MeetingFinder::FindPlace(const SeamSurface& surface, int side, const DoublePoint& point) const
{
    const auto [start, way] = surface.WayOf(side);
    // With a way of length 4, a point 1 along it gives 4 / 16 = 0.25. A side of no length gives 0
    // / 0, which fails the comparisons below, so there is no place.
    const double place = Dot(point - start, way) / Dot(way, way);
    if (place > 0 && place < 1 && IsNear(start + way * place, point))
        return place;
    return std::nullopt;
}

/// Whether the side comes near the other's plane.
bool MeetingFinder::Reaches(const Partner& partner, int side) const
{
    const auto [least, most] = std::minmax(partner.distances[side], partner.distances[After(side)]);
    // A side that crosses the plane passes as well, since its least distance is negative and its
    // most is positive.
    return least <= m_tolerance && most >= -m_tolerance;
}

int MeetingFinder::AddNode(const DoublePoint& position)
{
    m_nodes.push_back({position});
    return static_cast<int>(m_nodes.size()) - 1;
}

void MeetingFinder::AddCommon(int node)
{
    // `AddCutFlushFaces` later takes corners with this mark as being at a cut.
    m_nodes[node].isShared = true;
    // Joined corners are found from both faces, so the same node can come twice. A repeat would
    // give a line from a node to itself.
    if (std::ranges::find(m_common, node) == m_common.end())
        m_common.push_back(node);
}

} // namespace zelto
