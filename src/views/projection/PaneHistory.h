#pragma once

#include "views/projection/PaneProjection.h"

#include <functional>
#include <optional>

namespace zelto {

/// Where in the world a pane has been, so that another view of it keeps the same place in sight.
class PaneHistory {
public:
    /// The window with which the pane goes over to another type. `findCentre` answers the place worth seeing; it is
    /// asked when the pane has been nowhere along an axis.
    WorldWindow ChangeView(const PaneProjection& pane, ViewType type, const std::function<Vector3()>& findCentre);

private:
    void Remember(const PaneProjection& pane);

    std::optional<ViewType> m_type; ///< the flat view of the world that it had last
    WorldWindow m_window;           ///< and what it showed then; a camera's pane keeps it
    WorldWindow m_lastSeen{{}, {}}; ///< along each axis; of size 0 where it has been nowhere
};

} // namespace zelto
