#pragma once

#include "views/projection/PaneProjection.h"

#include <functional>
#include <optional>

namespace zelto {

/// Where in the world a pane has been, so that another view of it keeps the same place in sight.
class PaneHistory {
public:
    PaneHistory() = default;
    /// For a pane that looks through a camera, with the window that a flat view of it shall show.
    explicit PaneHistory(const WorldWindow& window) : m_window(window) {}

    /// The window with which the pane goes over to another type. `findCentre` answers the place worth seeing; it is
    /// asked when the pane has been nowhere along an axis. One that never was flat gets the usual width.
    WorldWindow ChangeView(const PaneProjection& pane, ViewType type, const std::function<Vector3()>& findCentre,
                           double usualWidth);

    /// A flat pane zooms to the box between two corners: other views find it, and its range reaches as far.
    void AddZoom(const Vector3& min, const Vector3& max);
    /// Likewise as far as the pane's present range does.
    void AddRange(const PaneProjection& pane);
    void ForgetRange() { m_inRange.reset(); }
    /// Moves the clipping planes of a flat pane apart as far as needed.
    void WidenRange(PaneProjection& pane) const;

private:
    struct Box {
        Vector3 min, max;
    };

    void Remember(const PaneProjection& pane);
    void KeepInRange(const Vector3& min, const Vector3& max);

    std::optional<ViewType> m_type; ///< the flat view of the world that it had last
    WorldWindow m_window;           ///< and what it showed then; a camera's pane keeps it
    WorldWindow m_lastSeen{{}, {}}; ///< along each axis; of size 0 where it has been nowhere
    std::optional<Box> m_inRange;
};

} // namespace zelto
