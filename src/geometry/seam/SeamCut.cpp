/*
 * Cuts two operands along the lines where they meet, and picks from the pieces the faces of a
 * requested solid. Make repeats the whole cut with other tolerances until one has no faults, and
 * keeps the best. Each try finds the common nodes, divides the faces of both operands, sorts the
 * pieces by their standing and counts the sides that don't add up. The cut itself knows nothing of
 * the operation: SignOf turns a standing and the flags into kept, turned or dropped, so one cut
 * can serve several requests.
 */
#include "geometry/seam/SeamCut.h"

#include "geometry/ForBoth.h"
#include "geometry/seam/MeetingFinder.h"
#include "geometry/seam/NodeRemover.h"
#include "geometry/seam/PatchSorter.h"

namespace zelto {

namespace {

struct Try {
    double tolerance; ///< As a share of the `RoundedReach`.
    FlatParts flatParts = FlatParts::Whole;
};

constexpr Try kTries[] = {
    {1e-6}, // a little more than rounding can part what was flush
    // For solids that miss each other by about as much, or are turned against each other by a hair. The finest come
    // late: they take flush faces for two sheets, and the next cut fails there.
    {3e-7},
    {1e-7},
    {1e-8},
    {1e-9},
    {3e-6},
    {1e-6, FlatParts::Divided},
    {3e-7, FlatParts::Divided},
    {1e-7, FlatParts::Divided},
    {1e-8, FlatParts::Divided},
    {1e-9, FlatParts::Divided},
    {3e-6, FlatParts::Divided},
};
/// An operand that overlaps itself has faults with each.
constexpr int kTriesForAll = 3;
// As a share of the larger reach: at a reach of 1000, NodeRemover makes no triangle less high than
// 0.001.
constexpr double kThinnest = 1e-6;

double SizeOf(const CsgOperand& first, const CsgOperand& second)
{
    return std::max(first.GetReach(), second.GetReach());
}

double DiagonalOf(const CsgOperand& operand)
{
    const auto& [low, high] = operand.GetBounds();
    return std::hypot(high[0] - low[0], high[1] - low[1], high[2] - low[2]);
}

/// The largest coordinate with which the corners may have been rounded.
double RoundedReach(const CsgOperand& first, const CsgOperand& second, double distance)
{
    constexpr double kFarthest = 128; // So many diagonals away, what counts as flush is still thinner than a wall.
    // With diagonals of 10 and 40 this is 1280, so a distance of 5000 counts as 1280, unless one
    // of the operands itself reaches farther.
    const double farthest = kFarthest * std::min(DiagonalOf(first), DiagonalOf(second));
    return std::max(SizeOf(first, second), std::min(distance, farthest));
}

} // namespace

// The result is never null, as the first try is kept whatever its faults.
std::unique_ptr<SeamCut> SeamCut::Make(CsgOperand& first, CsgOperand& second, bool atOnce, double distance)
{
    const double reach = RoundedReach(first, second, distance);
    std::unique_ptr<SeamCut> best;
    for (int index = 0; index < std::ssize(kTries); ++index) {
        if (index == kTriesForAll) {
            // Asked only after the first tries have all shown faults. The larger value is taken,
            // so this relies on None ranking lowest and Crossing highest.
            const SelfContact contact = std::max(first.FindSelfContact(), second.FindSelfContact());
            best->m_hasCrossedCuts = contact == SelfContact::Crossing;
            if (contact != SelfContact::None)
                break;
        }
        const auto& [tolerance, flatParts] = kTries[index];
        auto next = std::make_unique<SeamCut>(first, second, tolerance * reach, flatParts, atOnce);
        // Among tries with equally many faults the earlier one stays, so the order of kTries is
        // also an order of preference.
        if (!best || next->m_faults < best->m_faults)
            best = std::move(next);
        if (best->m_faults == 0)
            break;
    }
    // Done once, for the chosen cut: the faults were counted on the pieces as they were before.
    best->TakeFlushTriangles();
    return best;
}

SeamCut::SeamCut(CsgOperand& first, CsgOperand& second, double tolerance, FlatParts flatParts, bool atOnce)
    : m_surfaces{SeamSurface(first), SeamSurface(second)}, m_thinnest(kThinnest * SizeOf(first, second))
{
    const std::array<CsgOperand*, 2> operands{&first, &second};
    // Twice the tolerance is also how far PatchSorter lets a point lie from a face that it is
    // flush with.
    const auto room = static_cast<float>(2 * tolerance);
    ForBoth(atOnce, first.GetWatch(), [&](int own) { operands[own]->BuildTree(*operands[1 - own], room); });
    MeetingFinder(m_surfaces[0], m_surfaces[1], m_nodes, tolerance).Run(flatParts);

    std::array<int, 2> faults{};
    // Both calls may run at the same time, so each writes the results of its own operand alone.
    ForBoth(atOnce, first.GetWatch(), [&](int own) {
        FaceDivider divider(m_surfaces[own], m_nodes);
        m_pieces[own] = divider.Run();
        faults[own] = divider.CountFaults();
    });
    // Needs the pieces of both operands, so it can't move into the step above.
    const SharedSides sides(m_nodes, m_pieces, first.GetWatch());
    ForBoth(atOnce, first.GetWatch(), [&](int own) {
        // Inside and outside have a meaning only against a closed operand. Against an open one,
        // the standings of the pieces stay empty.
        if (operands[1 - own]->IsClosed()) {
            PatchSorter sorter(m_surfaces, own, m_nodes, m_pieces[own], tolerance);
            m_pieceStandings[own] = sorter.Run(sides);
        }
        // The operand is used again by the next try, which writes its own standings there, so each
        // cut keeps a copy.
        const std::span<const Standing> standings = operands[own]->GetStandings();
        m_standings[own].assign(standings.begin(), standings.end());
    });
    m_faults = faults[0] + faults[1];
    // Where one operand is open, its border would leave sides unbalanced without any fault.
    if (first.IsClosed() && second.IsClosed())
        m_faults += CountFaults(sides);
}

// Turns each uncut triangle that lies flush into a piece with shared nodes, so that NodeRemover
// can work on it like on the others. Covered ones stay as they are, since their counterpart stands
// for both.
void SeamCut::TakeFlushTriangles()
{
    for (const int operand : {0, 1}) {
        SeamSurface& surface = m_surfaces[operand];
        for (int index = 0; index < std::ssize(surface.faces); ++index) {
            Standing& standing = m_standings[operand][surface.faces[index].triangle];
            if (standing != Standing::FlushAlike && standing != Standing::FlushOpposite)
                continue;
            SeamPiece& piece = m_pieces[operand].emplace_back(SeamPiece{index, {}});
            for (int corner = 0; corner < 3; ++corner) {
                piece.nodes[corner] = surface.NodeAt(surface.faces[index].vertices[corner], m_nodes);
                m_nodes[piece.nodes[corner]].isShared = true;
            }
            // One standing is added for each new piece, as the two lists go by the same index. The
            // triangle itself becomes Seam, so that it doesn't count a second time beside its
            // piece.
            m_pieceStandings[operand].push_back(std::exchange(standing, Standing::Seam));
        }
    }
}

int SeamCut::SignOf(unsigned flags, int operand, Standing standing) const
{
    const auto sign = [](unsigned own, unsigned keep, unsigned reverse) {
        return own & keep ? own & reverse ? -1 : 1 : 0;
    };
    const auto ofInside = [&](unsigned own) { return sign(own, CsgFlag::AInsideB, CsgFlag::ReverseAInsideB); };
    const auto ofOutside = [&](unsigned own) { return sign(own, CsgFlag::AOutsideB, CsgFlag::ReverseAOutsideB); };
    // The flags of the second operand lie two bits higher. Shifted down, they can be read with the
    // names made for the first.
    const unsigned ofFirst = flags, ofSecond = flags >> 2, own = operand == 0 ? ofFirst : ofSecond;
    // Covered and the remaining standings keep this 0. For flush faces that look alike, keeping
    // both outsides gives 1 + 0, and both insides 0 + 1, so one face remains. Keeping the first's
    // outside and the second's inside reversed gives 1 - 1, so it vanishes; opposite faces then
    // give 0 + 1 and stay.
    int kept = 0;
    if (standing == Standing::Inside)
        kept = ofInside(own);
    else if (standing == Standing::Outside)
        kept = ofOutside(own);
    // Two flush faces count as if they were a hair apart.
    else if (standing == Standing::FlushAlike)
        kept = std::clamp(ofOutside(ofFirst) + ofInside(ofSecond), -1, 1);
    else if (standing == Standing::FlushOpposite)
        kept = std::clamp(ofInside(ofFirst) - ofInside(ofSecond), -1, 1);
    // The faces of an inside-out operand are wound the wrong way, so what is kept must be turned,
    // and what would be turned is kept as it is.
    return m_surfaces[operand].GetOperand().IsInsideOut() ? -kept : kept;
}

/// At each side between shared nodes, as many faces of a union must run one way as the other, and of an intersection. A
/// difference is sound when both are. And where two faces cross, one part of each lies inside: when both parts stand
/// alike, a patch has leaked.
int SeamCut::CountFaults(const SharedSides& sides) const
{
    const auto pieceOf = [this](const SharedSides::Use& use) { return m_pieces[use.operand][use.piece]; };
    const auto standingOf = [this](const SharedSides::Use& use) { return m_pieceStandings[use.operand][use.piece]; };
    // Two pieces of one face at a side mean that the side runs through that face.
    const auto isParted = [&](std::span<const SharedSides::Use> uses) {
        return uses.size() == 2 && pieceOf(uses[0]).face == pieceOf(uses[1]).face;
    };
    const auto leaks = [&](std::span<const SharedSides::Use> uses) {
        const Standing standing = standingOf(uses[0]);
        return standing == standingOf(uses[1]) && (standing == Standing::Inside || standing == Standing::Outside);
    };
    int faults = 0;
    CsgSteps steps(m_surfaces[0].GetOperand().GetWatch());
    for (int side = 0; side < sides.Count(); ++side) {
        steps.Step();
        const std::span<const SharedSides::Use> uses = sides.UsesOf(side);
        const auto isBalanced = [&](unsigned flags) {
            int balance = 0;
            for (const SharedSides::Use& use : uses) {
                const int sign = SignOf(flags, use.operand, standingOf(use));
                // Two kept pieces that run the side in opposite directions give 1 - 1 = 0, as in a
                // closed surface. One kept piece alone leaves 1 or -1, which is a gap.
                balance += use.isForward ? sign : -sign;
            }
            return balance == 0;
        };
        // Splits the uses by their number alone, which relies on those of operand 0 coming first.
        const auto ofFirst = uses.first(std::ranges::count(uses, 0, &SharedSides::Use::operand));
        const auto ofSecond = uses.subspan(ofFirst.size());
        // A side adds one fault at most, however many of the checks it fails. The leaks are asked
        // last because they read two uses, which isParted has made sure of.
        faults += !isBalanced(CsgFlag::Union) || !isBalanced(CsgFlag::Intersection) ||
                  (isParted(ofFirst) && isParted(ofSecond) && (leaks(ofFirst) || leaks(ofSecond)));
    }
    return faults;
}

/// A corner takes the position of one that it touches, in uncut triangles too.
CsgPoint SeamCut::PositionOf(int operand, int vertex) const
{
    const SeamSurface& surface = m_surfaces[operand];
    const int welded = surface.GetOperand().FindWelded(vertex);
    // A vertex that was not welded, or that has no node, keeps its own position.
    const int node = welded < 0 ? -1 : surface.vertexNodes[welded];
    return node < 0 ? surface.GetOperand().GetPositions()[vertex] : PositionOf(node);
}

SeamCut::Spot SeamCut::FindSpot(const FaceOrigin& origin, int node) const
{
    const SeamSurface& surface = m_surfaces[origin.operand];
    const SeamFace& face = surface.faces[origin.face];
    for (int corner = 0; corner < 3; ++corner) {
        // Corners are recognised by their node, so they are answered exactly and not by shares
        // that carry rounding.
        if (surface.vertexNodes[face.vertices[corner]] == node)
            return {corner};
    }
    const auto& [a, b, c] = face.points;
    const DoublePoint normal = Cross(b - a, c - a), way = m_nodes[node].position - a;
    const auto shareOfArea = [&](const DoublePoint& part) {
        // In a face without area this divides zero by zero. The result isn't greater than 0, so
        // the share becomes 0. The limits also catch nodes that rounding has put a hair outside
        // the face.
        const double share = Dot(normal, part) / Dot(normal, normal);
        return share > 0 ? std::min(share, 1.0) : 0;
    };
    // The place is reached by going from a towards c by toThird, and from there towards b by
    // toSecond. With weights of 0.25, 0.5 and 0.25 for a, b and c, toSecond is 0.5 and toThird is
    // 0.25 / 0.5 = 0.5. At b nothing is left to divide by, so toThird is 0.
    const double toSecond = shareOfArea(Cross(way, c - a)), rest = 1 - toSecond;
    const double toThird = rest > 0 ? std::min(shareOfArea(Cross(b - a, way)) / rest, 1.0) : 0;
    return {-1, static_cast<float>(toThird), static_cast<float>(toSecond)};
}

std::vector<CutFace> SeamCut::MakeFaces(const CsgRequest& request, const std::function<size_t(int, int)>& tagOf) const
{
    std::vector<CutFace> kept;
    CsgSteps steps(request.watch);
    for (const int operand : {0, 1}) {
        if (!request.AsksFor(operand))
            continue;
        for (int index = 0; index < std::ssize(m_pieces[operand]); ++index) {
            steps.Step();
            const SeamPiece& piece = m_pieces[operand][index];
            const int sign = SignOf(request.flags, operand, m_pieceStandings[operand][index]);
            if (sign == 0)
                continue;
            const FaceOrigin origin{operand, piece.face, sign < 0};
            auto [a, b, c] = piece.nodes;
            // Swapping two corners reverses the winding. It must go with isTurned, by which
            // NodeRemover reverses the normal.
            if (origin.isTurned)
                std::swap(b, c);
            // At first all three corners refer to the face of the piece. NodeRemover may later
            // give a corner the origin of another face.
            kept.push_back({origin, {a, b, c}, {origin, origin, origin}, tagOf(operand, TriangleOf(origin))});
        }
    }
    // Runs on the faces of both operands together, since the ring around a node on the cut may
    // close only with those of both.
    NodeRemover(kept, m_surfaces, m_nodes, m_thinnest).Run();
    return kept;
}

} // namespace zelto
