#pragma once

// Union, intersection and difference of two solids given as triangles.
//
// Closed solids are cut along each other's surfaces (`seam/SeamCut.h`), also where two faces lie in one plane, and the
// result is closed side by side. An operand may be open as long as nobody has to know what is inside it. For those
// that must tell, and for those that cross themselves, there is `OpenCsg.h`, which leaves such faces uncut.

#include "geometry/CrackFiller.h"
#include "geometry/CsgWays.h"
#include "geometry/NeedleTurner.h"
#include "geometry/OpenCsg.h"
#include "geometry/seam/SeamWriter.h"

namespace zelto {

namespace detail {

template <class Vertex, class Tag>
std::vector<CsgPoint> PositionsOf(const TriangleList<Vertex, Tag>& list)
{
    std::vector<CsgPoint> positions(list.GetVertices().size());
    std::ranges::transform(list.GetVertices(), positions.begin(), [](const Vertex& each) { return each.Position(); });
    return positions;
}

/// An operand's triangles, mended if need be, and their bare shape.
template <class Vertex, class Tag>
class PreparedOperand {
public:
    using List = TriangleList<Vertex, Tag>;

    PreparedOperand(const List& list, const Tag* closing, CsgWatch* watch) : m_list(&list), m_watch(watch)
    {
        Measure();
        if (m_shape->HasNeedles()) {
            m_mended = NeedleTurner(list, m_shape->GetNeedleHeight()).Run();
            m_list = &m_mended;
            Measure();
        }
        if (closing) {
            std::vector<bool> closes;
            for (const Tag& tag : m_list->GetTags())
                closes.push_back(tag == *closing);
            m_shape->SetClosing(std::move(closes));
        }
    }
    PreparedOperand(const PreparedOperand&) = delete;

    const List& GetList() const { return *m_list; }
    CsgOperand& GetShape() { return *m_shape; }

private:
    void Measure() { m_shape.emplace(PositionsOf(*m_list), m_list->GetCorners(), m_watch); }

    const List* m_list;
    CsgWatch* m_watch;
    List m_mended;
    std::optional<CsgOperand> m_shape;
};

/// In the triangles from `start` on.
template <class Vertex, class Tag>
void CloseCracks(TriangleList<Vertex, Tag>& list, int start, CsgWatch* watch)
{
    const std::vector<CsgPoint> positions = PositionsOf(list);
    for (const auto& [corners, neighbour] : FillCracks(positions, list.GetCorners().subspan(start), watch))
        list.AddTriangle(corners, list.GetTags()[start + neighbour]);
}

} // namespace detail

/// Appends the pieces that are asked for to `out`. Of two flush faces A's stands for both, but when only that has the
/// tag `closing`, of faces which only close an operand, and both look the same way, B's does.
template <class Vertex, class Tag>
void MeshCsg(const CsgRequest& request, const TriangleList<Vertex, Tag>& a, const TriangleList<Vertex, Tag>& b,
             TriangleList<Vertex, Tag>& out, const Tag* closing = nullptr)
{
    constexpr int kWorthAThread = 2000;
    const bool atOnce = request.threads == CsgThreads::Two && std::min(a.Count(), b.Count()) >= kWorthAThread;

    std::array<std::optional<detail::PreparedOperand<Vertex, Tag>>, 2> operands;
    ForBoth(atOnce, request.watch, [&](int own) { operands[own].emplace(own == 0 ? a : b, closing, request.watch); });
    const auto &first = operands[0]->GetList(), &second = operands[1]->GetList();
    CsgOperand &ofA = operands[0]->GetShape(), &ofB = operands[1]->GetShape();

    const bool isClosed = ofA.IsClosed() && ofB.IsClosed() && request.faces == CsgFaces::OfBoth;
    const auto alongSeam = [&](const SeamCut& cut) {
        const int start = out.Count();
        SeamWriter(cut, first, second, out).Write(request);
        if (isClosed && !cut.IsSound())
            detail::CloseCracks(out, start, request.watch);
    };
    const auto pieceByPiece = [&](int most) {
        OpenCsg open(first, second, ofA, ofB, request.plane);
        const bool isDone = open.Run(atOnce, most);
        if (isDone)
            open.Write(request, out);
        return isDone;
    };
    TakeBestWay(request, ofA, ofB, atOnce, {alongSeam, pieceByPiece});
}

} // namespace zelto
