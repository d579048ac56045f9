#pragma once

#include "foundation/Maths.h"

#include <QPointF>

#include <optional>

namespace zelto {

struct PaneProjection;

/// The plane in which a drag runs: through the pivot, facing the viewer. It is fixed at the start of the drag, so
/// what lies at the pivot stays under the mouse.
class DragPlane {
public:
    /// Nothing for a perspective pane without a camera.
    static std::optional<DragPlane> Make(const PaneProjection& pane, const Vector3& pivot, QPointF start);

    const Vector3& GetPivot() const { return m_pivot; }
    /// The line of sight through the pivot, pointing at the viewer; zero in a UV pane.
    const Vector3& GetAxis() const { return m_axis; }
    bool IsPerspective() const { return m_perspective; }

    /// How far the mouse has moved since the start, in the world.
    Vector3 GetMovement(QPointF point) const;
    /// How far it has gone around the pivot since the start, in degrees, counter-clockwise.
    double GetTurn(QPointF point) const;

private:
    Vector3 m_pivot;
    Vector3 m_axis;
    Vector3 m_right; // one pixel in the world
    Vector3 m_down;
    QPointF m_start;
    QPointF m_centre;
    bool m_perspective = false;
};

} // namespace zelto
