#pragma once

#include "geometry/CsgRequest.h"
#include "geometry/CsgSolid.h"
#include "geometry/ForBoth.h"
#include "geometry/OpenCsgSteps.h"

namespace zelto {

/// A set operation when an operand that is to tell inside from outside isn't closed, or a plane stands for it, or when
/// one crosses itself.
///
/// Triangles that cross are cut along each other's planes, and every piece is kept or dropped by where it lies. Faces
/// of the two that lie in one plane are not cut against each other. A cut may end in the middle of a neighbour's side,
/// so a result is not closed side by side.
template <class Vertex, class Tag>
class OpenCsg {
public:
    using List = TriangleList<Vertex, Tag>;

    /// A piece of A is inside when it lies in front of the plane, if there is one.
    OpenCsg(const List& a, const List& b, CsgOperand& shapeOfA, CsgOperand& shapeOfB, const CsgPlane* plane)
        : m_sides{Side{a, shapeOfA, plane}, Side{b, shapeOfB, nullptr}}
    {
    }

    /// False when it was given up, since an operand came to more than `most` pieces.
    bool Run(bool atOnce, int most = std::numeric_limits<int>::max())
    {
        CsgWatch* const watch = m_sides[0].shape.GetWatch();
        const float room = 2 * kCsgEpsilon * (1 + std::max(m_sides[0].shape.GetReach(), m_sides[1].shape.GetReach()));
        ForBoth(atOnce, watch, [&](int own) { m_sides[own].shape.BuildTree(m_sides[1 - own].shape, room); });
        FindSeam(m_sides[0].shape, m_sides[1].shape);
        ForBoth(atOnce, watch, [&](int own) { BuildSeam(m_sides[own]); });
        std::array<bool, 2> isCut{};
        ForBoth(atOnce, watch, [&](int own) { isCut[own] = CutAndClassify(m_sides[own], m_sides[1 - own], most); });
        return isCut[0] && isCut[1];
    }

    void Write(const CsgRequest& request, List& out) const
    {
        out.Reserve(m_sides[0].list.GetVertices().size() + m_sides[1].list.GetVertices().size(),
                    m_sides[0].CountAtMost() + m_sides[1].CountAtMost());
        for (const int own : {0, 1}) {
            if (!request.AsksFor(own))
                continue;
            const Side& side = m_sides[own];
            const unsigned flags = request.flags >> 2 * own;
            if (flags & CsgFlag::AInsideB)
                Append(out, side, side.piecesInside, Standing::Inside, flags & CsgFlag::ReverseAInsideB);
            if (flags & CsgFlag::AOutsideB)
                Append(out, side, side.piecesOutside, Standing::Outside, flags & CsgFlag::ReverseAOutsideB);
        }
    }

private:
    using Triangle = CsgTriangle<Vertex, Tag>;

    /// One operand. Only its seam is cut; all other triangles keep their vertices.
    struct Side {
        const List& list;
        CsgOperand& shape;
        const CsgPlane* plane;
        CsgSolid<Vertex, Tag> seam{};
        std::vector<bool> isOnSeam{}; // by vertex
        std::vector<Triangle> piecesInside{};
        std::vector<Triangle> piecesOutside{};

        size_t CountAtMost() const { return list.Count() + piecesInside.size() + piecesOutside.size(); }

        template <class Visit>
        void ForEachTriangle(Standing standing, Visit visit) const
        {
            for (int triangle = 0; triangle < list.Count(); ++triangle) {
                if (std::as_const(shape).GetStandings()[triangle] == standing)
                    visit(triangle);
            }
        }
    };

    static void BuildSeam(Side& side)
    {
        side.isOnSeam.resize(side.list.GetVertices().size());
        side.ForEachTriangle(Standing::Seam, [&side](int triangle) {
            side.seam.Insert(side.list.GetTriangle(triangle));
            for (const int vertex : side.list.GetCorners()[triangle])
                side.isOnSeam[vertex] = true;
        });
    }

    static bool CutAndClassify(Side& own, const Side& other, int most)
    {
        CsgSolid<Vertex, Tag> pieces = own.seam.Copy();
        if (!pieces.SplitBy(other.seam, most, own.shape.GetWatch()))
            return false;
        InsideTest test(other.shape, own.plane);
        CsgSteps steps(own.shape.GetWatch());
        pieces.Extract([&](const Triangle& piece) {
            steps.Step();
            (test.Holds(piece.GetPoints()) ? own.piecesInside : own.piecesOutside).push_back(piece);
        });
        ClassifyUncut(own.shape, other.shape, own.plane);
        return true;
    }

    static void Append(List& out, const Side& side, const std::vector<Triangle>& pieces, Standing standing,
                       bool reversed)
    {
        for (const Triangle& piece : pieces)
            out.AddTriangle(reversed ? piece.Reversed() : piece);

        const List& list = side.list;
        std::vector<int> newIndices(list.GetVertices().size(), -1);
        const auto carryOver = [&](int index) {
            if (newIndices[index] < 0) {
                const Vertex vertex = reversed ? list.GetVertices()[index].Reversed() : list.GetVertices()[index];
                newIndices[index] = side.isOnSeam[index] ? out.AddVertex(vertex) : out.AddUniqueVertex(vertex);
            }
            return newIndices[index];
        };
        side.ForEachTriangle(standing, [&](int triangle) {
            const auto& [a, b, c] = list.GetCorners()[triangle];
            out.AddTriangle({carryOver(a), carryOver(reversed ? c : b), carryOver(reversed ? b : c)},
                            list.GetTags()[triangle]);
        });
    }

    std::array<Side, 2> m_sides;
};

} // namespace zelto
