#pragma once

#include "foundation/Maths.h"
#include "views/projection/ViewType.h"

namespace zelto {

/// The part of the world that a flat pane shows, as scene files store it. A view type uses two components of each
/// vector, and they grow as pixels do: the top edge is at minus the vertical origin, and in the side view the left
/// edge at y = -origin.y. The visible height follows from the width and the pane's shape.
struct WorldWindow {
    Vector3 origin{-24.0, -21.0, -21.0};
    Vector3 size{51.0, 51.0, 51.0};

    /// Stores the size, then lets width or height grow until they are as 4 to 3.
    void SetWindowSize(const Vector3& newSize, ViewType type);
    /// Hands the width of one view type on to another.
    void CarryOver(ViewType from, ViewType to);

    bool operator==(const WorldWindow&) const = default;

    // ---- Called by no program so far.

    /// The centre is given in the stored form.
    void SetWindowCentre(const Vector3& centre) { origin = centre - size / 2.0; }
};

/// The components of a world window that run to the right and downwards in a pane of that type.
struct WindowAxes {
    double Vector3::*horizontal;
    double Vector3::*vertical;
    double horizontalSign; ///< world coordinate = sign * window coordinate; the vertical sign is always -1
};
WindowAxes GetWindowAxes(ViewType type);

} // namespace zelto
