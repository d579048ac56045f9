#pragma once

// What of a control mesh lies under the mouse. `frame` takes the mesh to where the pane shows it.

#include "editing/mesh/MeshSelection.h"

#include <QPointF>

namespace zelto {

struct IntRect;
struct PaneProjection;

/// Answers elements of the select mode; in a UV pane, places in the UV selection list.
class MeshPicking {
public:
    MeshPicking(const MeshData& mesh, const MeshSelection& selection, const PaneProjection& pane, const Matrix4& frame);

    /// The nearest within the pick radius, or the face in front: one at most.
    std::vector<int> PickAt(QPointF pixel) const;
    /// Those whose middle is inside. The small square of a click picks instead, unless it holds points.
    std::vector<int> SelectInRect(const IntRect& rectangle) const;

private:
    int GetCount() const;
    /// Nothing for what cannot be picked.
    std::optional<Vector3> GetPlace(int element) const;
    std::optional<int> PickPoint(QPointF pixel) const;
    std::optional<int> PickEdge(QPointF pixel) const;
    std::optional<int> PickFace(QPointF pixel) const;

    const MeshData& m_mesh;
    const MeshSelection& m_selection;
    const PaneProjection& m_pane;
    Matrix4 m_frame;
    bool m_picksUVs;
};

/// A vertex, the middle of an edge record, or the centre of a face.
Vector3 GetElementCentre(const MeshData& mesh, SelectMode mode, int element);

} // namespace zelto
