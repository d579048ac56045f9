/*
 * Works out which world vectors one pixel to the right and one pixel down stand for, and
 * GetMovement scales them by the pixels travelled. Flat panes take them from the view type and
 * pixel size, perspective ones from the rays at the start point. GetTurn works on the screen
 * alone, around the projected pivot.
 */
#include "editing/drags/DragPlane.h"

#include "views/projection/PaneProjection.h"

namespace zelto {

std::optional<DragPlane> DragPlane::Make(const PaneProjection& pane, const Vector3& pivot, QPointF start)
{
    DragPlane plane;
    plane.m_pivot = pivot;
    plane.m_start = start;
    plane.m_perspective = pane.IsPerspective();
    plane.m_centre = pane.Project(pivot).value_or(QPointF(pane.width / 2.0, pane.height / 2.0));

    if (!pane.IsPerspective()) {
        const Vector3 right = pane.type == ViewType::Side ? Vector3(0, -1, 0) : Vector3(1, 0, 0);
        const bool showsZ = pane.type == ViewType::Front || pane.type == ViewType::Side;
        const Vector3 up = showsZ ? Vector3(0, 0, 1) : Vector3(0, 1, 0);
        plane.m_right = right * pane.GetPixelSize();
        plane.m_down = up * -pane.GetPixelSize();
        if (pane.type != ViewType::UV)
            plane.m_axis = CrossProduct(right, up);
        return plane;
    }

    if (!pane.camera)
        return std::nullopt;
    const CameraPose& camera = *pane.camera;
    double depth = DotProduct(pivot - camera.eye, camera.forward);
    plane.m_axis = (camera.eye - pivot).Normalized();
    // What is not in front of the eye, such as the camera itself, moves as the look-at point would.
    if (depth < 0 || NearlyEqual(depth, 0)) {
        depth = (camera.target - camera.eye).Length();
        plane.m_axis = -camera.forward;
    }
    const Vector3 ray = pane.GetRayDirection(start);
    // Neighbouring rays spread in proportion to depth, so their difference times depth is one
    // pixel's step there.
    plane.m_right = (pane.GetRayDirection(start + QPointF(1, 0)) - ray) * depth;
    plane.m_down = (pane.GetRayDirection(start + QPointF(0, 1)) - ray) * depth;
    return plane;
}

Vector3 DragPlane::GetMovement(QPointF point) const
{
    const QPointF pixels = point - m_start;
    return m_right * pixels.x() + m_down * pixels.y();
}

double DragPlane::GetTurn(QPointF point) const
{
    const auto angleOf = [&](QPointF p) { return AngleOf(p.x() - m_centre.x(), m_centre.y() - p.y()); };
    // Going from 350 to 10 degrees gives -340, which remainder brings to 20, so a turn stays
    // within 180 either way.
    return std::remainder(angleOf(point) - angleOf(m_start), 360.0);
}

} // namespace zelto
