#include "views/projection/PaneHistory.h"

namespace zelto {
namespace {

bool ShowsWorldFlat(ViewType type)
{
    return type != ViewType::Perspective && type != ViewType::UV;
}

} // namespace

void PaneHistory::Remember(const PaneProjection& pane)
{
    const WindowAxes axes = GetWindowAxes(pane.type);
    m_type = pane.type;
    m_window = pane.window;
    for (const auto axis : {axes.horizontal, axes.vertical})
        m_lastSeen.origin.*axis = pane.window.origin.*axis;
    m_lastSeen.size.*axes.horizontal = pane.GetPixelSize() * pane.width;
    m_lastSeen.size.*axes.vertical = pane.GetPixelSize() * pane.height;
}

WorldWindow PaneHistory::ChangeView(const PaneProjection& pane, ViewType type,
                                    const std::function<Vector3()>& findCentre)
{
    if (ShowsWorldFlat(pane.type)) {
        Remember(pane);
    } else if (pane.IsPerspective() && pane.window != m_window) { // it came with a scene
        *this = {};
        m_window = pane.window;
    }
    if (type == ViewType::Perspective)
        return m_window;

    PaneProjection next{type, pane.width, pane.height, m_window};
    if (m_type != type)
        next.window.CarryOver(m_type.value_or(type), type);
    if (type == ViewType::UV)
        return next.window;

    const auto centre = [&](double Vector3::*axis, double length) {
        double& start = next.window.origin.*axis;
        if (const double seen = m_lastSeen.size.*axis; seen > 0.0) {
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

} // namespace zelto
