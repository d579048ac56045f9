#pragma once

#include "foundation/Maths.h"

#include <array>

namespace zelto {

struct IntRect;
struct PaintItem;
struct PaneProjection;

/// Tells which items of a paint list certainly leave no pixel in a rectangle of a pane.
class PaneArea {
public:
    PaneArea(const PaneProjection& pane, const IntRect& pixels);

    /// The item's box lies beyond one side of the rectangle.
    bool Misses(const PaintItem& item) const;

private:
    /// A point of the world lies inside where `offset + DotProduct(inwards, point)` is not negative.
    struct Side {
        Vector3 inwards;
        double offset;
        /// What the single precision of drawing may add to that, for each unit of the point's coordinates, and anyhow.
        Vector3 blur;
        double leastBlur;
    };

    std::array<Side, 4> m_sides;
};

} // namespace zelto
