/*
 * Thins out a list of cut triangles by pulling shared nodes into their neighbours where that
 * hardly moves the surface. The constructor lists the corners that lie at each node; Run then goes
 * from node to node, and in later rounds may first turn sides, so that nodes held up before find a
 * way. For one node, FindNeighbours fills m_neighbours and m_placeAmongNeighbours, which
 * FindTargets, CanPull and Pull then read, so they must follow it in that order. Faces that vanish
 * are just marked in m_isGone, which keeps the indices valid until Run closes the gaps at its end.
 */
#include "geometry/seam/NodeRemover.h"

namespace zelto {

namespace {

/// The sine of the angle up to which two faces count as one plane.
constexpr double kFlat = 1e-5;
/// How far off a plane or a fold a node may lie, as a share of the least height.
constexpr double kStraight = 0.2;
/// A side gives way to one that is less than this share as long, so that none is turned to and fro.
constexpr double kShorter = 1 - 1e-6;
/// Few nodes are left for a second round, and hardly any after the third.
constexpr int kRounds = 3;
/// So often are all faces asked for sides to turn, which leaves hardly any.
constexpr int kSweeps = 8;

} // namespace

NodeRemover::NodeRemover(std::vector<CutFace>& faces, const std::array<SeamSurface, 2>& surfaces,
                         std::span<const SeamNode> nodes, double thinnest)
    : m_steps(surfaces[0].GetOperand().GetWatch()), m_faces(faces), m_nodes(nodes), m_thinnest(thinnest),
      m_isGone(faces.size()), m_cornersAt(nodes.size()), m_placeAmongNeighbours(nodes.size(), -1)
{
    for (int index = 0; index < std::ssize(faces); ++index) {
        m_steps.Step();
        const FaceOrigin& origin = faces[index].origin;
        // The normal is that of the face a triangle came from, and isn't worked out anew when
        // corners move. The checks before each move hold the new triangles close to the old plane,
        // so that it still fits.
        m_normals.push_back(surfaces[origin.operand].faces[origin.face].normal * (origin.isTurned ? -1 : 1));
        for (int corner = 0; corner < 3; ++corner)
            m_cornersAt[faces[index].nodes[corner]].push_back({index, corner});
    }
}

void NodeRemover::Run()
{
    for (int round = 0; round < kRounds; ++round) {
        // The flag is cleared here so that it tells of one round alone. It is false in the first,
        // so no side is turned before a node was held up.
        if (std::exchange(m_isHeldUp, false))
            TurnSides();
        bool tookOut = false;
        for (int node = 0; node < std::ssize(m_nodes); ++node) {
            m_steps.Step();
            // TakeOut runs even when tookOut is already true, as |= works out its right side
            // regardless. With a short-circuiting || the first success would end the work of the
            // round.
            tookOut |= m_nodes[node].isShared && TakeOut(node);
        }
        if (!tookOut)
            break;
    }
    // The lists by face and by node keep the old indices, so they no longer fit m_faces after
    // this.
    size_t kept = 0;
    for (size_t face = 0; face < m_faces.size(); ++face) {
        if (!m_isGone[face])
            m_faces[kept++] = m_faces[face];
    }
    m_faces.resize(kept);
}

const std::vector<NodeRemover::Corner>& NodeRemover::CornersAt(int node)
{
    // Corners of vanished faces are swept out when their node is asked, not when the face goes.
    // The answer refers to the list itself, so a caller must not change the corners at this node
    // while it walks them.
    std::erase_if(m_cornersAt[node], [&](const Corner& corner) { return m_isGone[corner.face]; });
    return m_cornersAt[node];
}

std::pair<int, int> NodeRemover::OthersAt(const Corner& corner) const
{
    const auto& nodes = m_faces[corner.face].nodes;
    return {nodes[(corner.index + 1) % 3], nodes[(corner.index + 2) % 3]};
}

bool NodeRemover::AreAlike(int face, int other) const
{
    // For normals of length 1 the cross product is as long as the sine of their angle. That is
    // also near zero for faces that look in opposite directions, which the dot product rules out.
    const DoublePoint sine = Cross(m_normals[face], m_normals[other]);
    return m_faces[face].tag == m_faces[other].tag && Dot(sine, sine) < kFlat * kFlat &&
           Dot(m_normals[face], m_normals[other]) > 0;
}

/// A node between needles, such as those that fan out from a far corner, often has no neighbour to be pulled into.
void NodeRemover::TurnSides()
{
    bool turned = true;
    for (int sweep = 0; turned && sweep < kSweeps; ++sweep) {
        turned = false;
        for (int face = 0; face < std::ssize(m_faces); ++face) {
            m_steps.Step();
            turned |= !m_isGone[face] && TurnLongestSide(face);
        }
    }
}

bool NodeRemover::TurnLongestSide(int face)
{
    const std::array<int, 3> nodes = m_faces[face].nodes;
    const auto lengthFrom = [&](int corner) {
        return LengthOf(PositionOf(nodes[(corner + 1) % 3]) - PositionOf(nodes[corner]));
    };
    // With start 1 the side runs from corner 1 to corner 2, and the tip is corner 0.
    const int start = std::ranges::max({0, 1, 2}, {}, lengthFrom), end = (start + 1) % 3, tip = (start + 2) % 3;
    int count = 0, beyond = -1;
    VisitFacesAt(nodes[start], nodes[end], [&](int each) {
        ++count;
        beyond = each == face ? beyond : each;
    });
    // With one face the side is a border, with more than two several sheets meet there; neither
    // has just one other diagonal.
    if (count != 2 || !AreAlike(face, beyond))
        return false;
    const std::array<int, 3>& others = m_faces[beyond].nodes;
    // The face beyond must run the side the other way, from end to start, or its winding wouldn't
    // fit the new triangles.
    const int otherEnd = static_cast<int>(std::ranges::find(others, nodes[end]) - others.begin());
    const int otherStart = (otherEnd + 1) % 3, otherTip = (otherEnd + 2) % 3, goal = others[otherTip];
    if (others[otherStart] != nodes[start])
        return false;

    const DoublePoint way = PositionOf(goal) - PositionOf(nodes[tip]);
    const DoublePoint& normal = m_normals[face];
    // The triangles start-end-tip and end-start-goal would become tip-start-goal and tip-goal-end.
    // If the new side fell outside the two old ones, one of these would be turned over and fail
    // the check of its height.
    if (LengthOf(way) >= kShorter * lengthFrom(start) || std::abs(Dot(way, normal)) >= kStraight * m_thinnest ||
        !IsHighEnough({nodes[tip], nodes[start], goal}, normal) ||
        !IsHighEnough({nodes[tip], goal, nodes[end]}, normal))
        return false;
    // If a side between tip and goal exists already, a second one would leave more than two faces
    // at it.
    bool isKnown = false;
    VisitFacesAt(nodes[tip], goal, [&](int) { isKnown = true; });
    if (isKnown)
        return false;
    // The face gets the goal instead of the end, the one beyond gets the tip instead of the start.
    // Each step reads a corner that the other leaves alone.
    Move({face, end}, {beyond, otherTip});
    Move({beyond, otherStart}, {face, tip});
    return true;
}

template <class Visit>
void NodeRemover::VisitFacesAt(int start, int end, Visit visit)
{
    // The shorter list is quicker to walk. Vanished faces may still be counted here, which can
    // cost time but doesn't change the answer.
    if (m_cornersAt[start].size() > m_cornersAt[end].size())
        std::swap(start, end);
    for (const Corner& corner : CornersAt(start)) {
        const auto [after, before] = OthersAt(corner);
        if (after == end || before == end)
            visit(corner.face);
    }
}

void NodeRemover::Move(const Corner& corner, const Corner& goal)
{
    CutFace& face = m_faces[corner.face];
    const CutFace& other = m_faces[goal.face];
    // This must come before the node is overwritten, which is what tells whose list holds the
    // corner.
    std::erase_if(m_cornersAt[face.nodes[corner.index]], [&](const Corner& each) { return each.face == corner.face; });
    face.nodes[corner.index] = other.nodes[goal.index];
    face.vertexOrigins[corner.index] = other.vertexOrigins[goal.index];
    m_cornersAt[face.nodes[corner.index]].push_back(corner);
}

bool NodeRemover::TakeOut(int node)
{
    if (!FindNeighbours(node))
        return false;
    const std::vector<int> targets = FindTargets(node);
    for (const int target : targets) {
        if (CanPull(node, target)) {
            Pull(node, target);
            return true;
        }
    }
    // There were targets but none would do, so turned sides may help in the next round.
    m_isHeldUp |= !targets.empty();
    return false;
}

bool NodeRemover::FindNeighbours(int node)
{
    // Just the entries of the last node are reset, so the work grows with its ring and not with
    // the number of nodes.
    for (const Neighbour& last : m_neighbours)
        m_placeAmongNeighbours[last.node] = -1;
    m_neighbours.clear();
    const auto neighbourAt = [&](int other) -> Neighbour& {
        int& place = m_placeAmongNeighbours[other];
        if (place < 0) {
            place = static_cast<int>(m_neighbours.size());
            m_neighbours.push_back({other});
        }
        return m_neighbours[place];
    };
    for (const Corner& corner : CornersAt(node)) {
        const auto [after, before] = OthersAt(corner);
        // A second face on the same side of a neighbour means that sheets meet there or windings
        // clash.
        if (std::exchange(neighbourAt(after).faceAfter, corner.face) >= 0 ||
            std::exchange(neighbourAt(before).faceBefore, corner.face) >= 0)
            return false;
    }
    // In an open fan the two outermost neighbours have a face on one side only. A node that was
    // pulled away before has no corners and fails by the count.
    return m_neighbours.size() >= 3 && std::ranges::all_of(m_neighbours, [](const Neighbour& each) {
               return each.faceAfter >= 0 && each.faceBefore >= 0;
           });
}

std::vector<int> NodeRemover::FindTargets(int node)
{
    std::vector<int> all, folds;
    for (const auto& [neighbour, faceAfter, faceBefore] : m_neighbours) {
        all.push_back(neighbour);
        if (!AreAlike(faceAfter, faceBefore))
            folds.push_back(neighbour);
    }
    if (folds.size() == 2) {
        const DoublePoint fold = PositionOf(folds[1]) - PositionOf(folds[0]);
        const DoublePoint first = PositionOf(folds[0]) - PositionOf(node),
                          second = PositionOf(folds[1]) - PositionOf(node);
        // The length of the cross product divided by that of the fold is the distance of the node
        // from the line through both ends. The negative dot product puts the node between them.
        const bool isStraight =
            Dot(first, second) < 0 && LengthOf(Cross(first, fold)) <= kStraight * m_thinnest * LengthOf(fold);
        if (!isStraight)
            return {};
        all = folds;
    } else if (!folds.empty()) {
        return {};
    }
    // Sifted only now, because folds to nodes that aren't shared must count above too.
    std::erase_if(all, [&](int target) { return !m_nodes[target].isShared; });
    return all;
}

bool NodeRemover::IsHighEnough(const std::array<int, 3>& nodes, const DoublePoint& normal) const
{
    const DoublePoint& tip = PositionOf(nodes[0]);
    const DoublePoint first = PositionOf(nodes[1]) - tip, second = PositionOf(nodes[2]) - tip;
    const double longest = std::max({LengthOf(first), LengthOf(second), LengthOf(second - first)});
    // The left side is twice the area, negative for a triangle that is turned over. Legs of 3 and
    // 4 give 12 against a longest side of 5, so the height 2.4 is compared with m_thinnest. A
    // triangle without area fails.
    return Dot(Cross(first, second), normal) > m_thinnest * longest;
}

bool NodeRemover::CanPull(int node, int target)
{
    const DoublePoint& goal = PositionOf(target);
    for (const Corner& corner : CornersAt(node)) {
        const auto [after, before] = OthersAt(corner);
        if (after == target || before == target)
            continue;
        // Each remaining face is tried with the target in the place of the node, and the way there
        // must hardly leave its plane. At a fold this holds for the planes on both sides.
        const DoublePoint& normal = m_normals[corner.face];
        if (!IsHighEnough({target, after, before}, normal) ||
            std::abs(Dot(goal - PositionOf(node), normal)) >= kStraight * m_thinnest)
            return false;
    }
    // Only the two triangles that vanish may lie between the nodes.
    int common = 0;
    // Around a closed ring each neighbour comes after just one corner, so this counts the
    // neighbours that both nodes have. A third one would leave two faces back to back or a side
    // with too many faces.
    for (const Corner& corner : CornersAt(target))
        common += m_placeAmongNeighbours[OthersAt(corner).first] >= 0;
    return common == 2;
}

void NodeRemover::Pull(int node, int target)
{
    const Neighbour& way = m_neighbours[m_placeAmongNeighbours[target]];
    for (const Corner& corner : CornersAt(node)) {
        CutFace& face = m_faces[corner.face];
        if (corner.face == way.faceAfter || corner.face == way.faceBefore) {
            m_isGone[corner.face] = true;
            continue;
        }
        // The corner takes over what belongs to the target in a vanished face of the same plane
        // and tag. At a fold, each side thus draws on the vanished face of its own side.
        for (const int known : {way.faceAfter, way.faceBefore}) {
            if (AreAlike(known, corner.face)) {
                const auto at = std::ranges::find(m_faces[known].nodes, target) - m_faces[known].nodes.begin();
                face.vertexOrigins[corner.index] = m_faces[known].vertexOrigins[at];
            }
        }
        face.nodes[corner.index] = target;
        m_cornersAt[target].push_back(corner);
    }
    m_cornersAt[node].clear();
}

} // namespace zelto
