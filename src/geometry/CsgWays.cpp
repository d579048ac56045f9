#include "geometry/CsgWays.h"

namespace zelto {

namespace {

/// Whether a closed surface tells inside from outside wherever that is asked.
bool CanTellSides(const CsgRequest& request, const CsgOperand& a, const CsgOperand& b)
{
    return !request.plane && (!request.AsksFor(0) || b.IsClosed()) && (!request.AsksFor(1) || a.IsClosed());
}

/// Where many triangles of an operand meet in a point, their pieces could take for ever.
int CountPiecesAtMost(const CsgOperand& a, const CsgOperand& b)
{
    return static_cast<int>(10'000 + 2 * (a.GetCorners().size() + b.GetCorners().size()));
}

void CutOpen(const CsgRequest& request, CsgOperand& a, CsgOperand& b, bool atOnce, const CsgWays& ways)
{
    constexpr int kMoreRoom = 5; // the other way can only guess what is inside them
    if (ways.pieceByPiece(request.plane ? std::numeric_limits<int>::max() : kMoreRoom * CountPiecesAtMost(a, b)))
        return;
    a.CountAsClosed();
    b.CountAsClosed();
    ways.alongSeam(*SeamCut::Make(a, b, atOnce, request.distance));
}

} // namespace

void TakeBestWay(const CsgRequest& request, CsgOperand& a, CsgOperand& b, bool atOnce, const CsgWays& ways)
{
    if (!CanTellSides(request, a, b)) {
        CutOpen(request, a, b, atOnce, ways);
        return;
    }
    const std::unique_ptr<SeamCut> cut = SeamCut::Make(a, b, atOnce, request.distance);
    if (!cut->HasCrossedCuts() || !ways.pieceByPiece(CountPiecesAtMost(a, b)))
        ways.alongSeam(*cut);
}

} // namespace zelto
