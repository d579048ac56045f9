#include "povray/export/objects/GlassGap.h"

#include <algorithm>
#include <limits>

namespace zelto {

namespace {

/// How thin the glass around the hole gets. 0 where no two walls face each other.
double FindThinnestWall(const SolidBox& glass, const SolidBox& hole)
{
    constexpr double kFlush = 1e-6;
    double thinnest = std::numeric_limits<double>::infinity();
    bool isHeld = false;
    for (int side = 0; side < 3; ++side) {
        const std::array<double, 2> walls = hole.GetRoomIn(glass, side);
        for (const double wall : walls) {
            if (wall > kFlush)
                thinnest = std::min(thinnest, wall);
        }
        isHeld |= std::ranges::min(walls) > kFlush;
    }
    return isHeld ? thinnest : 0;
}

} // namespace

/// POV-Ray must not pass over what stays of the glass, too.
double FindGapForDrink(const SolidBox& glass, const SolidBox& hole)
{
    return std::clamp(FindThinnestWall(glass, hole) - kSeenThroughGlass, 0.0, kGapForDrink);
}

} // namespace zelto
