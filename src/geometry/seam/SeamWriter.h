/*
 * Turns a finished cut into triangles of the output list, one operand after the other: first its
 * uncut triangles, then its pieces. Both paths fetch the operands' own vertices through
 * `CarryOver`, which remembers the new index of each, so a piece and an uncut triangle that use
 * the same vertex stay joined. New vertices are mixed only where a piece has a node away from the
 * corners. The marks of cut vertices must be complete before the first vertex is carried over, as
 * they decide how it is added.
 */
#pragma once

#include "geometry/TriangleList.h"
#include "geometry/seam/SeamCut.h"

namespace zelto {

/// Appends what a set operation leaves of two cut operands to a list. Uncut triangles keep their vertices, and pieces
/// mix theirs from the corners of the triangle that they come from.
template <CsgVertexKind Vertex, class Tag>
class SeamWriter {
public:
    using List = TriangleList<Vertex, Tag>;

    SeamWriter(const SeamCut& cut, const List& first, const List& second, List& out)
        : m_cut(cut), m_operands{Operand(first), Operand(second)}, m_out(out)
    {
    }

    void Write(const CsgRequest& request)
    {
        // The cut doesn't know the type of the tags, so it gets hashes: equal tags give equal
        // numbers, but different tags may share one too.
        const std::vector<CutFace> pieces = m_cut.MakeFaces(request, [this](int operand, int triangle) {
            return std::hash<Tag>()(m_operands[operand].list.GetTags()[triangle]);
        });
        const auto count = [this](auto size) { return size(m_operands[0].list) + size(m_operands[1].list); };
        // Enough for the triangles, since each uncut one and each piece adds at most one. Vertices
        // mixed at the cuts come on top of the first number.
        m_out.Reserve(count([](const List& list) { return list.GetVertices().size(); }),
                      count([](const List& list) { return list.GetCorners().size(); }) + pieces.size());
        // Both operands are marked before either is written, because a corner of a piece names its
        // own origin, apart from that of the piece.
        for (const int operand : {0, 1})
            NoteCutVertices(operand);
        CsgSteps steps(request.watch);
        for (const int operand : {0, 1}) {
            if (!request.AsksFor(operand))
                continue;
            WriteUncut(operand, request.flags);
            for (const CutFace& piece : pieces) {
                steps.Step();
                if (piece.origin.operand == operand)
                    WritePiece(piece);
            }
        }
    }

private:
    // Refers to the caller's list, which must outlive the writer. `isCut` has to stay declared
    // before `newIndices`, whose initializer asks for its size.
    struct Operand {
        explicit Operand(const List& triangles)
            : list(triangles), isCut(triangles.GetVertices().size()), newIndices{std::vector<int>(isCut.size(), -1)}
        {
        }

        const List& list;
        std::vector<bool> isCut;                    ///< By vertex: a triangle there is cut.
        std::array<std::vector<int>, 2> newIndices; ///< By vertex, as it is and turned.
    };

    void NoteCutVertices(int operand)
    {
        auto& [list, isCut, newIndices] = m_operands[operand];
        for (int triangle = 0; triangle < list.Count(); ++triangle) {
            if (m_cut.GetStandings(operand)[triangle] != Standing::Seam)
                continue;
            for (const int vertex : list.GetCorners()[triangle])
                isCut[vertex] = true;
        }
    }

    void WriteUncut(int operand, unsigned flags)
    {
        const List& list = m_operands[operand].list;
        const std::span<const Standing> standings = m_cut.GetStandings(operand);
        // Worked out once per standing instead of per triangle. The table ends at `Covered`, so no
        // standing may have a higher value.
        std::array<int, static_cast<size_t>(Standing::Covered) + 1> signs;
        for (size_t standing = 0; standing < signs.size(); ++standing)
            signs[standing] = m_cut.SignOf(flags, operand, static_cast<Standing>(standing));
        for (int triangle = 0; triangle < list.Count(); ++triangle) {
            const int sign = signs[static_cast<size_t>(standings[triangle])];
            // This also has to keep out the cut triangles, as there is no separate test for
            // `Seam`.
            if (sign == 0)
                continue;
            const auto [a, b, c] = list.GetCorners()[triangle];
            const auto carry = [&](int vertex) { return CarryOver(operand, vertex, sign < 0); };
            // Swapping the last two corners turns the triangle over: 4, 7, 9 becomes 4, 9, 7. Its
            // vertices are reversed along with it.
            m_out.AddTriangle({carry(a), carry(sign < 0 ? c : b), carry(sign < 0 ? b : c)}, list.GetTags()[triangle]);
        }
    }

    void WritePiece(const CutFace& piece)
    {
        std::array<int, 3> corners;
        std::array<CsgPoint, 3> positions;
        for (int corner = 0; corner < 3; ++corner) {
            corners[corner] = VertexAt(piece.vertexOrigins[corner], piece.nodes[corner]);
            positions[corner] = m_cut.PositionOf(piece.nodes[corner]);
        }
        // Nodes may lie closer together than single precision tells apart.
        if (positions[0] != positions[1] && positions[1] != positions[2] && positions[2] != positions[0])
            m_out.AddTriangle(corners, m_operands[piece.origin.operand].list.GetTags()[m_cut.TriangleOf(piece.origin)]);
    }

    int VertexAt(const FaceOrigin& origin, int node)
    {
        const List& list = m_operands[origin.operand].list;
        const CornerIndices& corners = list.GetCorners()[m_cut.TriangleOf(origin)];
        const auto [corner, toThird, toSecond] = m_cut.FindSpot(origin, node);
        // A corner goes through the same memory as the uncut triangles, so both end up with one
        // index.
        if (corner >= 0)
            return CarryOver(origin.operand, corners[corner], origin.isTurned);
        const auto at = [&](int index) -> const Vertex& { return list.GetVertices()[corners[index]]; };
        // The order matters, as `toSecond` starts from the place that `toThird` has reached. With
        // 0.5 for both, the corners weigh 0.25, 0.5 and 0.25. The position is then taken from the
        // node, so that rounding in the mix can't part vertices that meet there.
        const Vertex vertex = at(0).Towards(at(2), toThird).Towards(at(1), toSecond).MovedTo(m_cut.PositionOf(node));
        return m_out.AddVertex(origin.isTurned ? vertex.Reversed() : vertex);
    }

    int CarryOver(int operand, int index, bool isTurned)
    {
        auto& [list, isCut, newIndices] = m_operands[operand];
        // Only the unturned indices are filled from the start; these follow when the first turned
        // vertex is needed.
        if (newIndices[isTurned].empty())
            newIndices[isTurned].assign(isCut.size(), -1);
        // A vertex may be needed both ways, and reversed it is a different one, so each way has
        // its own index.
        int& newIndex = newIndices[isTurned][index];
        if (newIndex < 0) {
            const Vertex moved = list.GetVertices()[index].MovedTo(m_cut.PositionOf(operand, index));
            const Vertex vertex = isTurned ? moved.Reversed() : moved;
            newIndex = isCut[index] ? m_out.AddVertex(vertex) : m_out.AddUniqueVertex(vertex);
        }
        return newIndex;
    }

    const SeamCut& m_cut;
    std::array<Operand, 2> m_operands;
    List& m_out;
};

} // namespace zelto
