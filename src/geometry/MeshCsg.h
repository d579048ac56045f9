#pragma once

// Union, intersection and difference of two solids given as triangles.
//
// Closed solids are cut along each other's surfaces (`seam/SeamCut.h`), also where two faces lie in one plane, and the
// result is closed side by side. An operand may be open as long as nobody has to know what is inside it. For those
// that must tell, and for those that cross themselves, there is `OpenCsg.h`, which leaves such faces uncut.

#include "geometry/NeedleTurner.h"
#include "geometry/OpenCsg.h"
#include "geometry/seam/SeamWriter.h"

namespace zelto {

namespace detail {

/// An operand's triangles, mended if need be, and their bare shape.
template <class Vertex, class Tag>
class PreparedOperand {
public:
    using List = TriangleList<Vertex, Tag>;

    PreparedOperand(const List& list, const Tag* closing) : m_list(&list)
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
    void Measure()
    {
        std::vector<CsgPoint> positions(m_list->GetVertices().size());
        std::ranges::transform(m_list->GetVertices(), positions.begin(),
                               [](const Vertex& each) { return each.Position(); });
        m_shape.emplace(std::move(positions), m_list->GetCorners());
    }

    const List* m_list;
    List m_mended;
    std::optional<CsgOperand> m_shape;
};

template <class Vertex, class Tag>
void AppendCsg(unsigned flags, CsgFaces faces, const TriangleList<Vertex, Tag>& a, const TriangleList<Vertex, Tag>& b,
               TriangleList<Vertex, Tag>& out, const CsgPlane* plane, const Tag* closing, CsgThreads threads)
{
    using List = TriangleList<Vertex, Tag>;
    constexpr unsigned kOfA = CsgFlag::AInsideB | CsgFlag::AOutsideB, kOfB = CsgFlag::BInsideA | CsgFlag::BOutsideA;
    constexpr int kWorthAThread = 2000;
    const bool atOnce = threads == CsgThreads::Two && std::min(a.Count(), b.Count()) >= kWorthAThread;

    std::array<std::optional<PreparedOperand<Vertex, Tag>>, 2> operands;
    ForBoth(atOnce, [&](int own) { operands[own].emplace(own == 0 ? a : b, closing); });
    const List &first = operands[0]->GetList(), &second = operands[1]->GetList();
    CsgOperand &ofA = operands[0]->GetShape(), &ofB = operands[1]->GetShape();

    const unsigned wanted = flags & ~(faces == CsgFaces::OfA ? kOfB : faces == CsgFaces::OfB ? kOfA : 0);
    const bool canTell = (!(wanted & kOfA) || ofB.IsClosed()) && (!(wanted & kOfB) || ofA.IsClosed());
    const auto cut = canTell && !plane ? SeamCut::Make(ofA, ofB, atOnce) : nullptr;
    if (cut && !cut->HasCrossedCuts())
        return SeamWriter(*cut, first, second, out).Write(flags, faces);
    // Where many triangles of such an operand meet in a point, it could take for ever.
    const int most = cut ? 10'000 + 2 * (first.Count() + second.Count()) : std::numeric_limits<int>::max();
    OpenCsg open(first, second, ofA, ofB, plane);
    if (open.Run(atOnce, most))
        open.Write(wanted, out);
    else
        SeamWriter(*cut, first, second, out).Write(flags, faces);
}

} // namespace detail

/// Appends the pieces that the flags name to `out`. Of two flush faces A's stands for both. With a plane, a piece of A
/// is inside when it lies in front of that, whatever B is. The result doesn't depend on the threads.
template <class Vertex, class Tag>
void MeshCsg(unsigned flags, const TriangleList<Vertex, Tag>& a, const TriangleList<Vertex, Tag>& b,
             TriangleList<Vertex, Tag>& out, const CsgPlane* plane = nullptr, CsgThreads threads = CsgThreads::Two)
{
    detail::AppendCsg<Vertex, Tag>(flags, CsgFaces::OfBoth, a, b, out, plane, nullptr, threads);
}

/// Appends only what the named operands give to that result. The tag `closing` is that of faces which only close an
/// operand: when such a face of A is flush with another of B, that of B stands for both.
template <class Vertex, class Tag>
void MeshCsg(unsigned flags, CsgFaces faces, const TriangleList<Vertex, Tag>& a, const TriangleList<Vertex, Tag>& b,
             TriangleList<Vertex, Tag>& out, const Tag* closing = nullptr)
{
    detail::AppendCsg(flags, faces, a, b, out, nullptr, closing, CsgThreads::Two);
}

// ---- Called by no program: these came with the design, or serve tests.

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
