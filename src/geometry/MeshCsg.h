#pragma once

// Union, intersection and difference of two solids given as triangles.
//
// Closed solids are cut along each other's surfaces (`seam/SeamCut.h`), also where two faces lie in one plane, and the
// result is closed side by side. An operand may be open as long as nobody has to know what is inside it; for those
// that must tell there is `OpenCsg.h`, which leaves such faces uncut.

#include "geometry/OpenCsg.h"
#include "geometry/seam/SeamWriter.h"

namespace zelto {

namespace detail {

template <class Vertex, class Tag>
CsgOperand MeasureOperand(const TriangleList<Vertex, Tag>& list)
{
    std::vector<CsgPoint> positions(list.GetVertices().size());
    std::ranges::transform(list.GetVertices(), positions.begin(), [](const Vertex& each) { return each.Position(); });
    return {std::move(positions), list.GetCorners()};
}

template <class Vertex, class Tag>
void AppendCsg(unsigned flags, CsgFaces faces, const TriangleList<Vertex, Tag>& a, const TriangleList<Vertex, Tag>& b,
               TriangleList<Vertex, Tag>& out, const CsgPlane* plane, CsgThreads threads)
{
    constexpr unsigned kOfA = CsgFlag::AInsideB | CsgFlag::AOutsideB, kOfB = CsgFlag::BInsideA | CsgFlag::BOutsideA;
    constexpr int kWorthAThread = 2000;
    const bool atOnce = threads == CsgThreads::Two && std::min(a.Count(), b.Count()) >= kWorthAThread;

    std::array<std::optional<CsgOperand>, 2> shapes;
    ForBoth(atOnce, [&](int own) { shapes[own].emplace(MeasureOperand(own == 0 ? a : b)); });
    const unsigned wanted = flags & ~(faces == CsgFaces::OfA ? kOfB : faces == CsgFaces::OfB ? kOfA : 0);
    const bool canTell = (!(wanted & kOfA) || shapes[1]->IsClosed()) && (!(wanted & kOfB) || shapes[0]->IsClosed());
    if (canTell && !plane) {
        SeamWriter(*SeamCut::Make(*shapes[0], *shapes[1], atOnce), a, b, out).Write(flags, faces);
    } else {
        OpenCsg open(a, b, *shapes[0], *shapes[1], plane);
        open.Run(atOnce);
        open.Write(wanted, out);
    }
}

} // namespace detail

/// Appends the pieces that the flags name to `out`. Of two flush faces A's stands for both. With a plane, a piece of A
/// is inside when it lies in front of that, whatever B is. The result doesn't depend on the threads.
template <class Vertex, class Tag>
void MeshCsg(unsigned flags, const TriangleList<Vertex, Tag>& a, const TriangleList<Vertex, Tag>& b,
             TriangleList<Vertex, Tag>& out, const CsgPlane* plane = nullptr, CsgThreads threads = CsgThreads::Two)
{
    detail::AppendCsg(flags, CsgFaces::OfBoth, a, b, out, plane, threads);
}

/// Appends only what one operand gives to that result.
template <class Vertex, class Tag>
void MeshCsg(unsigned flags, CsgFaces faces, const TriangleList<Vertex, Tag>& a, const TriangleList<Vertex, Tag>& b,
             TriangleList<Vertex, Tag>& out)
{
    detail::AppendCsg(flags, faces, a, b, out, nullptr, CsgThreads::Two);
}

/// The same the plain way, in which every triangle goes through a range tree and casts a ray. It is many times slower,
/// and is what `MeshCsg` is held against for solids without flush faces.
template <class Vertex, class Tag>
void MeshCsgOnWholeOperands(unsigned flags, TriangleList<Vertex, Tag>& a, TriangleList<Vertex, Tag>& b,
                            TriangleList<Vertex, Tag>& out, const CsgPlane* plane = nullptr)
{
    using Solid = CsgSolid<Vertex, Tag>;
    const auto appendPieces = [&out](const Solid& solid, const Solid& other, unsigned own, const CsgPlane* divider) {
        Solid cut = solid.Copy();
        cut.SplitBy(other);
        TriangleList<Vertex, Tag> pieces, classes[2]; // inside, outside
        cut.Extract(pieces);
        for (int index = 0; index < pieces.Count(); ++index) {
            const auto piece = pieces.GetTriangle(index);
            const CsgPoint point = InnerPointOf(piece.GetPoints());
            const int side = (divider ? divider->DistanceTo(point) >= 0 : other.IsInside(ToExact(point))) ? 0 : 1;
            classes[side].AddTriangle(own & (CsgFlag::ReverseAInsideB << side) ? piece.Reversed() : piece);
        }
        for (const int side : {0, 1}) {
            for (int index = 0; (own & (CsgFlag::AInsideB << side)) && index < classes[side].Count(); ++index)
                out.AddTriangle(classes[side].GetTriangle(index));
        }
    };

    Solid solidA, solidB;
    solidA.Build(a);
    solidB.Build(b);
    appendPieces(solidA, solidB, flags, plane);
    appendPieces(solidB, solidA, flags >> 2, nullptr);
}

} // namespace zelto
