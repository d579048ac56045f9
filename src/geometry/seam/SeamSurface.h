#pragma once

#include "geometry/CsgOperand.h"
#include "geometry/DoublePoint.h"
#include "geometry/seam/SideTable.h"

namespace zelto {

/// A corner of the pieces into which triangles are cut. Whatever meets there has the same node, in both operands.
struct SeamNode {
    DoublePoint position;
    bool isShared = false; ///< It lies on both surfaces.
};

/// A triangle that comes near the other operand.
struct SeamFace {
    int triangle;
    CornerIndices vertices;               ///< Welded.
    std::array<int, 3> sides{-1, -1, -1}; ///< Each lies between the corner of its index and the next.
    std::array<DoublePoint, 3> points;
    DoublePoint normal;     ///< Of length 1, or 0.
    double height;          ///< Above its longest side.
    uint8_t flushKinds = 0; ///< A bit for each kind of the other's faces near it that `FlushFaces` found in its plane.
    int flushFace = -1;     ///< The one of these that holds its middle.

    double DistanceTo(const DoublePoint& point) const { return Dot(normal, point - points[0]); }
    /// For a point in its plane; not on its sides.
    bool Holds(const DoublePoint& point) const;
    /// Also on its sides.
    bool HoldsNearly(const DoublePoint& point, double tolerance) const;
    DoublePoint GetMiddle() const { return (points[0] + points[1] + points[2]) * (1.0 / 3); }
};

/// A stretch of a line.
struct LineWay {
    DoublePoint start;
    DoublePoint way; ///< To its end.
};

/// The part of an operand's surface that comes near the other, and all that is found on it on the way to its pieces.
class SeamSurface {
public:
    struct SideNode {
        int side;
        double place; ///< From 0 at its start to 1.
        int node;
    };
    struct FaceNode {
        int face;
        int node;
    };
    /// Along which a face is cut.
    struct Line {
        int face;
        int from, to; ///< Nodes.
    };
    /// Faces of both operands in one plane, along whose lines both are cut.
    struct FlushPair {
        int face;
        int other;
    };

    explicit SeamSurface(CsgOperand& operand);

    CsgOperand& GetOperand() const { return m_operand; }
    DoublePoint PositionOf(int vertex) const { return ToDouble(m_operand.GetPositions()[vertex]); }
    /// From the lower end of a side to the other.
    LineWay WayOf(int side) const
    {
        const DoublePoint start = PositionOf(sides[side].from);
        return {start, PositionOf(sides[side].to) - start};
    }

    /// The index of the triangle's face, which is made when it is asked for first.
    int FaceOf(int triangle);
    /// The same, or -1 when nobody asked for it.
    int FindFace(int triangle) const { return m_faceOf[triangle]; }
    void NumberSides(int face);
    /// The node at a welded vertex, which is made when it is asked for first.
    int NodeAt(int vertex, std::vector<SeamNode>& nodes);

    std::vector<SeamFace> faces;
    SideTable sides;              ///< By vertices.
    std::vector<int> vertexNodes; ///< -1 where a vertex has none.
    std::vector<SideNode> sideNodes;
    std::vector<FaceNode> faceNodes;
    std::vector<Line> lines;
    std::vector<FlushPair> flushPairs;

private:
    CsgOperand& m_operand;
    std::vector<int> m_faceOf; // by triangle
};

} // namespace zelto
