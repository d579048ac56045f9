#pragma once

#include "geometry/seam/FaceTriangulation.h"
#include "geometry/seam/GroupedItems.h"
#include "geometry/seam/SeamSurface.h"

namespace zelto {

/// A part of a face, or the whole of one that is only touched.
struct SeamPiece {
    int face;
    std::array<int, 3> nodes;
    std::array<bool, 3> isLine{}; ///< Whether the side between the node of that index and the next lies on a line.
};

/// Divides each face that meets the other surface into pieces, at the nodes on it and along its lines.
class FaceDivider {
public:
    /// All corners of those faces have nodes.
    FaceDivider(const SeamSurface& surface, std::span<const SeamNode> nodes);

    std::vector<SeamPiece> Run();
    /// How often the nodes and lines of a face didn't fit together.
    int CountFaults() const { return m_faults; }

private:
    using Point = FaceTriangulation::Point;

    /// Looks at a face along the axis that is nearest to its normal.
    class View {
    public:
        explicit View(const SeamFace& face);
        Point operator()(const DoublePoint& point) const;

    private:
        int m_right, m_up; // axes
        DoublePoint m_origin;
    };

    void Divide(int face);
    void AddNodesOfSides(const SeamFace& face, const View& view);
    /// `add` makes a point for the node, unless it has one.
    template <class Add>
    void AddNode(int node, Add add);

    const SeamSurface& m_surface;
    std::span<const SeamNode> m_nodes;
    GroupedItems<SeamSurface::SideNode> m_sideNodes;
    GroupedItems<SeamSurface::FaceNode> m_faceNodes;
    GroupedItems<SeamSurface::Line> m_lines;
    std::vector<SeamPiece> m_pieces;
    CsgSteps m_steps;
    int m_faults = 0;

    // Of the face at hand
    FaceTriangulation m_triangulation;
    std::vector<int> m_nodeOfPoint;
    std::vector<int> m_pointOfNode; // -1 for those elsewhere
};

} // namespace zelto
