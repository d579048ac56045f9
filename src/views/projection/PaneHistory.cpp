/*
 * Keeps what a pane last showed along each world axis, so that a change of view can be centred on
 * the same place. A flat view knows only two axes; the third keeps its value from an earlier view
 * or zoom. ChangeView records the pane it is given before it works out the new window, so it needs
 * the pane as it was before the change. Separately, a box of depths grows until it is forgotten
 * and widens the clipping planes.
 */
#include "views/projection/PaneHistory.h"

#include <algorithm>

namespace zelto {

void PaneHistory::Remember(const PaneProjection& pane)
{
    const WindowAxes axes = GetWindowAxes(pane.type);
    m_type = pane.type;
    m_window = pane.window;
    for (const auto axis : {axes.horizontal, axes.vertical})
        m_lastSeen.origin.*axis = pane.window.origin.*axis;
    // The extent comes from the pixels, since the window's own vertical size need not match the
    // pane's height.
    m_lastSeen.size.*axes.horizontal = pane.GetPixelSize() * pane.width;
    m_lastSeen.size.*axes.vertical = pane.GetPixelSize() * pane.height;
}

WorldWindow PaneHistory::ChangeView(const PaneProjection& pane, ViewType type,
                                    const std::function<Vector3()>& findCentre, double usualWidth)
{
    if (pane.ShowsWorldFlat())
        Remember(pane);
    if (type == ViewType::Perspective)
        return m_window;

    PaneProjection next{type, pane.width, pane.height, m_window};
    if (!m_type && m_window.origin == WorldWindow().origin)
        next.window.size = Vector3(usualWidth);
    if (m_type != type)
        next.window.CarryOver(m_type.value_or(type), type);
    if (type == ViewType::UV)
        return next.window;

    const auto centre = [&](double Vector3::*axis, double length) {
        double& start = next.window.origin.*axis;
        if (const double seen = m_lastSeen.size.*axis; seen > 0.0) {
            // Puts the middle of the new view on the middle of the old one: 40 units seen from 100
            // and a new length of 20 give 100 + 10 = 110, and both are centred on 120.
            start = m_lastSeen.origin.*axis + (seen - length) / 2.0;
        } else if (m_type || start == WorldWindow().origin.*axis) {
            const Vector3 place = findCentre();
            start = Vector3(place.x, -place.y, -place.z).*axis - length / 2.0;
        }
    };
    const WindowAxes axes = GetWindowAxes(type);
    centre(axes.horizontal, next.GetPixelSize() * next.width);
    centre(axes.vertical, next.GetPixelSize() * next.height);
    return next.window;
}

void PaneHistory::AddZoom(const Vector3& min, const Vector3& max)
{
    const Vector3 centre = (min + max) / 2.0;
    // A box of size 1 about the centre is enough, as only its middle counts later. Window origins
    // run against the world's y and z, hence the signs.
    m_lastSeen = {Vector3(centre.x, -centre.y, -centre.z) - Vector3(0.5), Vector3(1.0)};

    constexpr double kRoom = 1e-4; // else rounding could cut off a face on the plane
    const Vector3 room(kRoom * ((max - min).Length() + std::max(min.Length(), max.Length())));
    KeepInRange(min - room, max + room);
}

void PaneHistory::AddRange(const PaneProjection& pane)
{
    const Matrix4 toWorld = InverseOf(pane.GetViewMatrix());
    for (const double depth : {pane.nearClipping, pane.farClipping}) {
        const Vector3 point = Vector3(0.0, 0.0, -depth) * toWorld;
        KeepInRange(point, point);
    }
}

void PaneHistory::KeepInRange(const Vector3& min, const Vector3& max)
{
    m_inRange = m_inRange ? Box{ComponentMin(m_inRange->min, min), ComponentMax(m_inRange->max, max)} : Box{min, max};
}

void PaneHistory::WidenRange(PaneProjection& pane) const
{
    if (!m_inRange || !pane.ShowsWorldFlat())
        return;
    const Matrix4 toEye = pane.GetViewMatrix();
    // Two corners suffice because a flat view looks along a world axis. Either may be the nearer
    // one, so each is tried on both planes.
    for (const Vector3& corner : {m_inRange->min, m_inRange->max}) {
        const double depth = -(corner * toEye).z;
        pane.nearClipping = std::min(pane.nearClipping, depth);
        pane.farClipping = std::max(pane.farClipping, depth);
    }
}

} // namespace zelto
