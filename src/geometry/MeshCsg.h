#pragma once

// Union, intersection and difference of two solids given as triangles.
//
// Triangles that cross are cut along each other's planes, and every piece is kept or dropped by where its centroid
// lies. Faces of the two that lie in one plane are not cut against each other. A cut may end in the middle of a
// neighbour's side, so a result is closed as a surface, but not side by side.

#include "geometry/CsgOperand.h"
#include "geometry/CsgSolid.h"

#include <future>

namespace zelto {

/// Which pieces the result gets, in this order, and which of them turned inside out.
struct CsgFlag {
    enum : unsigned {
        AInsideB = 0x01,
        AOutsideB = 0x02,
        BInsideA = 0x04,
        BOutsideA = 0x08,
        ReverseAInsideB = 0x10,
        ReverseAOutsideB = 0x20,
        ReverseBInsideA = 0x40,
        ReverseBOutsideA = 0x80,

        Union = AOutsideB | BOutsideA,
        Intersection = AInsideB | BInsideA,
        Difference = AOutsideB | BInsideA | ReverseBInsideA,
    };
};

enum class CsgThreads { One, Two };

namespace detail {

/// One operand on its way through `MeshCsg`. Only its seam is cut; all other triangles keep their vertices.
template <class Vertex, class Tag>
class CsgSide {
public:
    using List = TriangleList<Vertex, Tag>;
    using Triangle = CsgTriangle<Vertex, Tag>;

    /// `flags` has the bits of this operand where those of A stand.
    CsgSide(const List& list, unsigned flags) : m_list(list), m_flags(flags) {}

    CsgOperand& GetShape() { return *m_shape; }

    void Measure()
    {
        std::vector<CsgPoint> positions(m_list.GetVertices().size());
        std::ranges::transform(m_list.GetVertices(), positions.begin(),
                               [](const Vertex& each) { return each.Position(); });
        m_shape.emplace(std::move(positions), m_list.GetCorners());
    }

    void BuildSeam()
    {
        m_onSeam.resize(m_list.GetVertices().size());
        ForEachTriangle(Standing::Seam, [this](int triangle) {
            m_seam.Insert(m_list.GetTriangle(triangle));
            for (const int vertex : m_list.GetCorners()[triangle])
                m_onSeam[vertex] = true;
        });
    }

    void CutAndClassify(const CsgSide& other, const CsgPlane* plane)
    {
        CsgSolid<Vertex, Tag> pieces = m_seam.Copy();
        pieces.SplitBy(other.m_seam);
        CsgOperand::InsideTest test(*other.m_shape, plane);
        pieces.Extract([&](const Triangle& piece) {
            (test.HoldsCentroidOf(piece.GetPoints()) ? m_piecesInside : m_piecesOutside).push_back(piece);
        });
        m_shape->Classify(*other.m_shape, plane);
    }

    size_t CountAtMost() const { return m_list.Count() + m_piecesInside.size() + m_piecesOutside.size(); }

    void AppendTo(List& out) const
    {
        if (m_flags & CsgFlag::AInsideB)
            Append(out, m_piecesInside, Standing::Inside, m_flags & CsgFlag::ReverseAInsideB);
        if (m_flags & CsgFlag::AOutsideB)
            Append(out, m_piecesOutside, Standing::Outside, m_flags & CsgFlag::ReverseAOutsideB);
    }

private:
    template <class Visit>
    void ForEachTriangle(Standing standing, Visit visit) const
    {
        const std::span<const Standing> standings = m_shape->GetStandings();
        for (int triangle = 0; triangle < m_list.Count(); ++triangle) {
            if (standings[triangle] == standing)
                visit(triangle);
        }
    }

    void Append(List& out, const std::vector<Triangle>& pieces, Standing standing, bool reversed) const
    {
        for (const Triangle& piece : pieces)
            out.AddTriangle(reversed ? piece.Reversed() : piece);

        std::vector<int> newIndices(m_list.GetVertices().size(), -1);
        const auto carryOver = [&](int index) {
            if (newIndices[index] < 0) {
                const Vertex vertex = reversed ? m_list.GetVertices()[index].Reversed() : m_list.GetVertices()[index];
                newIndices[index] = m_onSeam[index] ? out.AddVertex(vertex) : out.AddUniqueVertex(vertex);
            }
            return newIndices[index];
        };
        ForEachTriangle(standing, [&](int triangle) {
            const auto& [a, b, c] = m_list.GetCorners()[triangle];
            out.AddTriangle({carryOver(a), carryOver(reversed ? c : b), carryOver(reversed ? b : c)},
                            m_list.GetTags()[triangle]);
        });
    }

    const List& m_list;
    unsigned m_flags;
    std::optional<CsgOperand> m_shape;
    CsgSolid<Vertex, Tag> m_seam;
    std::vector<bool> m_onSeam; // by vertex
    std::vector<Triangle> m_piecesInside;
    std::vector<Triangle> m_piecesOutside;
};

} // namespace detail

/// Appends the pieces that the flags name to `out`. With a plane, a piece of A is inside when it lies in front of that,
/// whatever B is. The result does not depend on the threads.
template <class Vertex, class Tag>
void MeshCsg(unsigned flags, const TriangleList<Vertex, Tag>& a, const TriangleList<Vertex, Tag>& b,
             TriangleList<Vertex, Tag>& out, const CsgPlane* plane = nullptr, CsgThreads threads = CsgThreads::Two)
{
    using Side = detail::CsgSide<Vertex, Tag>;
    constexpr int kWorthAThread = 2000;

    const bool together = threads == CsgThreads::Two && std::min(a.Count(), b.Count()) >= kWorthAThread;
    const size_t vertexCount = a.GetVertices().size() + b.GetVertices().size();
    Side first(a, flags), second(b, flags >> 2);
    const auto forBoth = [&](auto step) {
        const auto policy = together ? std::launch::async | std::launch::deferred : std::launch::deferred;
        std::future<void> other = std::async(policy, [&] { step(second, first); });
        step(first, second);
        other.get();
    };

    forBoth([](Side& side, Side&) { side.Measure(); });
    forBoth([](Side& side, Side& other) { side.GetShape().BuildTree(other.GetShape()); });
    CsgOperand::FindSeam(first.GetShape(), second.GetShape());
    forBoth([](Side& side, Side&) { side.BuildSeam(); });
    forBoth([&](Side& side, Side& other) { side.CutAndClassify(other, &side == &first ? plane : nullptr); });

    out.Reserve(vertexCount, first.CountAtMost() + second.CountAtMost());
    first.AppendTo(out);
    second.AppendTo(out);
}

/// The same the plain way, in which every triangle goes through a range tree and casts a ray. It is many times
/// slower, and is what `MeshCsg` is held against.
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
            const CsgPoint c = CentroidOf(piece.GetPoints());
            const int side = (divider ? divider->DistanceTo(c) >= 0 : other.IsInside({c[0], c[1], c[2]})) ? 0 : 1;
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
