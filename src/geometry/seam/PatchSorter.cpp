#include "geometry/seam/PatchSorter.h"

namespace zelto {

PatchSorter::PatchSorter(std::array<SeamSurface, 2>& surfaces, int operand, std::span<const SeamNode> nodes,
                         std::span<const SeamPiece> pieces, double tolerance)
    : m_operand(operand), m_own(surfaces[operand]), m_other(surfaces[1 - operand]), m_nodes(nodes), m_pieces(pieces),
      m_tolerance(tolerance), m_flushPairs(m_own.flushPairs, m_own.faces.size(), &SeamSurface::FlushPair::face),
      m_ray(m_other.GetOperand()), m_vertexCount(static_cast<int>(m_own.vertexNodes.size())),
      m_patches(m_vertexCount + pieces.size())
{
}

std::vector<Standing> PatchSorter::Run(const SharedSides& sides)
{
    JoinAtVertices();
    JoinAtSides(sides);

    std::vector<Standing> byPatch(m_vertexCount + m_pieces.size(), Standing::Undecided);
    // A vertex that stands for a patch is clear of the other surface.
    const auto decide = [&](int patch) {
        if (byPatch[patch] == Standing::Undecided)
            byPatch[patch] = AskRay(m_own.PositionOf(patch));
        return byPatch[patch];
    };
    CsgOperand& shape = m_own.GetOperand();
    for (int triangle = 0; triangle < std::ssize(shape.GetCorners()); ++triangle) {
        Standing& standing = shape.GetStandings()[triangle];
        if (standing == Standing::Undecided)
            standing = decide(m_patches.RootOf(shape.Weld(shape.GetCorners()[triangle][0])));
    }

    const std::vector<int> largest = FindLargestPieces();
    std::vector<Standing> standings(m_pieces.size());
    for (int index = 0; index < std::ssize(m_pieces); ++index) {
        const int patch = PatchOf(index);
        if (patch >= m_vertexCount && byPatch[patch] == Standing::Undecided)
            byPatch[patch] = FindStanding(m_pieces[largest[patch - m_vertexCount]]);
        standings[index] = decide(patch);
    }
    return standings;
}

void PatchSorter::JoinAtVertices()
{
    CsgOperand& shape = m_own.GetOperand();
    for (int triangle = 0; triangle < std::ssize(shape.GetCorners()); ++triangle) {
        if (shape.GetStandings()[triangle] != Standing::Undecided)
            continue;
        const auto& [a, b, c] = shape.GetCorners()[triangle];
        const int first = shape.Weld(a);
        m_patches.Join(first, shape.Weld(b));
        m_patches.Join(first, shape.Weld(c));
    }
    for (int index = 0; index < std::ssize(m_pieces); ++index) {
        for (const int vertex : m_own.faces[m_pieces[index].face].vertices) {
            const int node = m_own.vertexNodes[vertex];
            if (!m_nodes[node].isShared &&
                std::ranges::find(m_pieces[index].nodes, node) != m_pieces[index].nodes.end())
                m_patches.Join(vertex, m_vertexCount + index);
        }
    }
}

void PatchSorter::JoinAtSides(const SharedSides& sides)
{
    for (int side = 0; side < sides.Count(); ++side) {
        const std::span<const SharedSides::Use> uses = sides.UsesOf(side);
        const auto parts = [this](const SharedSides::Use& use) { return use.isLine || use.operand != m_operand; };
        if (std::ranges::any_of(uses, parts))
            continue;
        for (const SharedSides::Use& use : uses)
            m_patches.Join(m_vertexCount + uses.front().piece, m_vertexCount + use.piece);
    }
}

std::vector<int> PatchSorter::FindLargestPieces()
{
    std::vector<int> largest(m_pieces.size(), -1);
    std::vector<double> areas(m_pieces.size());
    for (int index = 0; index < std::ssize(m_pieces); ++index) {
        const int patch = PatchOf(index) - m_vertexCount;
        if (patch < 0)
            continue;
        const auto [a, b, c] = PointsOf(m_pieces[index]);
        const ExactPoint normal = Cross(b - a, c - a);
        if (const double area = Dot(normal, normal); largest[patch] < 0 || area > areas[patch]) {
            areas[patch] = area;
            largest[patch] = index;
        }
    }
    return largest;
}

Standing PatchSorter::FindStanding(const SeamPiece& piece)
{
    const auto [a, b, c] = PointsOf(piece);
    const ExactPoint middle = (a + b + c) * (1.0 / 3);
    const bool turned = m_own.GetOperand().IsInsideOut() != m_other.GetOperand().IsInsideOut();
    for (const auto& [own, other] : m_flushPairs[piece.face]) {
        const SeamFace& face = m_other.faces[other];
        if (std::abs(face.DistanceTo(middle)) <= 2 * m_tolerance && face.Holds(middle)) {
            const bool looksAlike = (Dot(face.normal, m_own.faces[own].normal) > 0) != turned;
            return IsCovered(own, other, looksAlike) ? Standing::Covered
                   : looksAlike                      ? Standing::FlushAlike
                                                     : Standing::FlushOpposite;
        }
    }
    return AskRay(middle);
}

bool PatchSorter::IsCovered(int ownFace, int otherFace, bool looksAlike) const
{
    const bool closesOwn = m_own.GetOperand().IsClosing(m_own.faces[ownFace].triangle);
    const bool closesOther = m_other.GetOperand().IsClosing(m_other.faces[otherFace].triangle);
    return looksAlike && closesOwn != closesOther ? closesOwn : m_operand == 1;
}

Standing PatchSorter::AskRay(const ExactPoint& point)
{
    return m_ray.StartsInside(point) ? Standing::Inside : Standing::Outside;
}

std::array<ExactPoint, 3> PatchSorter::PointsOf(const SeamPiece& piece) const
{
    return {m_nodes[piece.nodes[0]].position, m_nodes[piece.nodes[1]].position, m_nodes[piece.nodes[2]].position};
}

} // namespace zelto
