#pragma once

#include "editing/mesh/MeshDisplay.h"

namespace zelto {

class BaseView;

/// Draws creases, marks and the weld preview over the scene. All panes share its vertex arrays, which it makes anew
/// only when the mesh or the marks have changed.
class MeshOverlay {
public:
    void Draw(BaseView& pane, const MeshDisplay& display);

    /// Creases and borders are drawn in a color of their own.
    static bool IsEdgeMarked(const WireEdge& edge) { return edge.flags & WireEdge::kCrease; }

private:
    struct Arrays {
        std::vector<int> marked; ///< Without hidden faces, like all the rest.
        std::vector<Vector3> markedCentres, unmarkedCentres;
        std::vector<Vector3> creases, markedLines, markedCreases; ///< Two ends for each line.
        std::vector<Vector3> markedTriangles;
        std::vector<Vector3> uvVertices;

        /// Keeps the memory: each step of a drag fills it again.
        void Clear();
    };

    void Prepare(const MeshDisplay& display);
    void AddMarkedFace(const MeshData& mesh, int index, const std::vector<bool>& markedUVs, HalfEdgeTable& outlined);
    void DrawCreases(const BaseView& pane, const MeshDisplay& display) const;
    void DrawFaces(const BaseView& pane, const MeshDisplay& display) const;
    void DrawPointsOrEdges(const MeshDisplay& display) const;
    void DrawIndices(BaseView& pane, const MeshDisplay& display) const;

    MeshStamp m_stamp;
    Arrays m_arrays;
};

} // namespace zelto
