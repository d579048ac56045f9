/*
 * Sorts the triangles and pieces of one operand by where they stand to the other, with as few rays
 * as it can. Triangles that lie flush are settled first, then the rest is joined into patches
 * through common vertices and through sides that no line follows. One standing is found for each
 * patch and kept in byPatch. Those of triangles are written into the operand itself, those of
 * pieces are returned in their order.
 */
#include "geometry/seam/PatchSorter.h"

namespace zelto {

// The sets hold the welded vertices first and the pieces behind them: with 8 vertices, piece 2 is
// element 10. Members are initialised in the order of their declaration, so m_vertexCount must
// stay declared before m_patches.
PatchSorter::PatchSorter(std::array<SeamSurface, 2>& surfaces, int operand, std::span<const SeamNode> nodes,
                         std::span<const SeamPiece> pieces, double tolerance)
    : m_steps(surfaces[operand].GetOperand().GetWatch()), m_operand(operand), m_own(surfaces[operand]),
      m_other(surfaces[1 - operand]), m_nodes(nodes), m_pieces(pieces), m_tolerance(tolerance),
      m_flushPairs(m_own.flushPairs, m_own.faces.size(), &SeamSurface::FlushPair::face), m_ray(m_other.GetOperand()),
      m_vertexCount(static_cast<int>(m_own.vertexNodes.size())), m_patches(m_vertexCount + pieces.size())
{
    // AreFlush searches these by halves, which needs them sorted by the other face.
    for (int face = 0; face < std::ssize(m_own.faces); ++face)
        std::ranges::sort(m_flushPairs[face], {}, &SeamSurface::FlushPair::other);
}

std::vector<Standing> PatchSorter::Run(const SharedSides& sides)
{
    CsgOperand& shape = m_own.GetOperand();
    // An uncut one lies wholly in the other's surface, or not at all.
    for (int index = 0; index < std::ssize(m_own.faces); ++index) {
        // This must be done before the patches are joined: JoinAtVertices leaves out decided
        // triangles, and a flush one would otherwise tie together what lies on both sides of it.
        const SeamFace& face = m_own.faces[index];
        if (Standing& standing = shape.GetStandings()[face.triangle];
            standing == Standing::Undecided && face.flushFace >= 0)
            standing = FindFlushStanding(index, face.flushFace);
    }
    JoinAtVertices();
    JoinAtSides(sides);

    std::vector<Standing> byPatch(m_vertexCount + m_pieces.size(), Standing::Undecided);
    // A vertex that stands for a patch is clear of the other surface.
    const auto decide = [&](int patch) {
        // The patch is used as a vertex here, so its root must be one. A patch of pieces alone has
        // a piece as its root, and must have got its standing from FindStanding before it comes
        // here.
        if (byPatch[patch] == Standing::Undecided)
            byPatch[patch] = AskRay(m_own.PositionOf(patch));
        return byPatch[patch];
    };
    for (int triangle = 0; triangle < std::ssize(shape.GetCorners()); ++triangle) {
        Standing& standing = shape.GetStandings()[triangle];
        // One corner is enough, as JoinAtVertices has put all three into one patch.
        if (standing == Standing::Undecided)
            standing = decide(m_patches.RootOf(shape.Weld(shape.GetCorners()[triangle][0])));
    }

    const std::vector<int> largest = FindLargestPieces();
    std::vector<Standing> standings(m_pieces.size());
    for (int index = 0; index < std::ssize(m_pieces); ++index) {
        m_steps.Step();
        const int patch = PatchOf(index);
        // A patch that a triangle has settled already isn't asked again. Where there is no largest
        // piece, decide sends the ray from the vertex.
        if (largest[patch] >= 0 && byPatch[patch] == Standing::Undecided)
            byPatch[patch] = FindStanding(m_pieces[largest[patch]]);
        standings[index] = decide(patch);
    }
    return standings;
}

void PatchSorter::JoinAtVertices()
{
    CsgOperand& shape = m_own.GetOperand();
    for (int triangle = 0; triangle < std::ssize(shape.GetCorners()); ++triangle) {
        m_steps.Step();
        if (shape.GetStandings()[triangle] != Standing::Undecided)
            continue;
        const auto& [a, b, c] = shape.GetCorners()[triangle];
        const int first = shape.Weld(a);
        // Triangles that have a welded vertex in common thus end up in one patch, without a look
        // at their sides.
        m_patches.Join(first, shape.Weld(b));
        m_patches.Join(first, shape.Weld(c));
    }
    for (int index = 0; index < std::ssize(m_pieces); ++index) {
        m_steps.Step();
        for (const int vertex : m_own.faces[m_pieces[index].face].vertices) {
            const int node = m_own.vertexNodes[vertex];
            // A shared node may lie on the line of the cut, where pieces from both sides of it
            // meet. Joining there would make one patch of what is inside and what is outside.
            if (!m_nodes[node].isShared &&
                std::ranges::find(m_pieces[index].nodes, node) != m_pieces[index].nodes.end())
                m_patches.Join(vertex, m_vertexCount + index);
        }
    }
}

void PatchSorter::JoinAtSides(const SharedSides& sides)
{
    for (int side = 0; side < sides.Count(); ++side) {
        m_steps.Step();
        const std::span<const SharedSides::Use> uses = sides.UsesOf(side);
        const auto parts = [this](const SharedSides::Use& use) { return use.isLine || use.operand != m_operand; };
        // A single use that is a line, or that belongs to the other operand, is enough to keep the
        // patches on both sides apart.
        if (std::ranges::any_of(uses, parts))
            continue;
        for (const SharedSides::Use& use : uses)
            m_patches.Join(m_vertexCount + uses.front().piece, m_vertexCount + use.piece);
    }
}

std::vector<int> PatchSorter::FindLargestPieces()
{
    std::vector<int> largest(m_vertexCount + m_pieces.size(), -1);
    // Starting below zero lets even a piece without area in, so a patch without a vertex still
    // gets a piece to be judged by.
    std::vector<double> areas(largest.size(), -1);
    for (int index = 0; index < std::ssize(m_pieces); ++index) {
        m_steps.Step();
        const int patch = PatchOf(index);
        const auto [a, b, c] = PointsOf(m_pieces[index]);
        const DoublePoint normal = Cross(b - a, c - a);
        // Such a piece marks its whole patch as one that a vertex can decide. Its infinite area is
        // beaten by no later piece, so the -1 stays.
        const bool isClear = patch < m_vertexCount && !m_own.faces[m_pieces[index].face].flushKinds;
        // The squared length of the normal grows with the area, so it ranks the pieces without a
        // root. For legs of 1 and 2 it is 4.
        const double area = isClear ? std::numeric_limits<double>::infinity() : Dot(normal, normal);
        if (area > areas[patch]) {
            areas[patch] = area;
            largest[patch] = isClear ? -1 : index;
        }
    }
    return largest;
}

Standing PatchSorter::FindStanding(const SeamPiece& piece)
{
    const std::array<DoublePoint, 3> corners = PointsOf(piece);
    const DoublePoint middle = (corners[0] + corners[1] + corners[2]) * (1.0 / 3);
    const CsgPoint at = ToSingle(middle);
    m_candidates.clear();
    m_other.GetOperand().GetTree().Query({at, at}, m_candidates);
    // Flush faces are looked for before any ray is sent, since a point in the other surface is
    // neither inside nor outside. The first face that fits decides.
    for (const int triangle : m_candidates) {
        const int other = m_other.FindFace(triangle);
        if (other < 0)
            continue;
        const SeamFace& face = m_other.faces[other];
        if (std::abs(face.DistanceTo(middle)) <= 2 * m_tolerance && face.HoldsNearly(middle, m_tolerance) &&
            AreFlush(piece, other))
            return FindFlushStanding(piece.face, other);
    }
    return AskRay(middle);
}

bool PatchSorter::AreFlush(const SeamPiece& piece, int otherFace) const
{
    if (std::ranges::binary_search(m_flushPairs[piece.face], otherFace, {}, &SeamSurface::FlushPair::other))
        return true;
    const SeamFace& face = m_other.faces[otherFace];
    // For pairs that weren't recorded, both faces must be flush with something, and all three
    // corners of the piece near the plane of the other face. The middle alone would also pass
    // where the two merely cross.
    return m_own.faces[piece.face].flushKinds && face.flushKinds &&
           std::ranges::all_of(PointsOf(piece), [&](const DoublePoint& point) {
               return std::abs(face.DistanceTo(point)) <= 2 * m_tolerance;
           });
}

Standing PatchSorter::FindFlushStanding(int ownFace, int otherFace) const
{
    // The normals of an inside-out operand look the wrong way, so the comparison flips when just
    // one of the two is. With normals that agree and one operand inside out, the faces count as
    // opposite.
    const bool turned = m_own.GetOperand().IsInsideOut() != m_other.GetOperand().IsInsideOut();
    const bool looksAlike = (Dot(m_other.faces[otherFace].normal, m_own.faces[ownFace].normal) > 0) != turned;
    return IsCovered(ownFace, otherFace, looksAlike) ? Standing::Covered
           : looksAlike                              ? Standing::FlushAlike
                                                     : Standing::FlushOpposite;
}

bool PatchSorter::IsCovered(int ownFace, int otherFace, bool looksAlike) const
{
    const bool closesOwn = m_own.GetOperand().IsClosing(m_own.faces[ownFace].triangle);
    const bool closesOther = m_other.GetOperand().IsClosing(m_other.faces[otherFace].triangle);
    // Asked from both sides, this gives opposite answers, so that one face of the pair is covered
    // and the other stands for both. If they look alike and just one closes its operand, that one
    // is covered; otherwise it is that of operand 1.
    return looksAlike && closesOwn != closesOther ? closesOwn : m_operand == 1;
}

Standing PatchSorter::AskRay(const DoublePoint& point)
{
    return m_ray.StartsInside(point) ? Standing::Inside : Standing::Outside;
}

std::array<DoublePoint, 3> PatchSorter::PointsOf(const SeamPiece& piece) const
{
    return {m_nodes[piece.nodes[0]].position, m_nodes[piece.nodes[1]].position, m_nodes[piece.nodes[2]].position};
}

} // namespace zelto
