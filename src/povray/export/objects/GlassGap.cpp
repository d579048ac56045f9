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
    for (const Vector3& side : hole.sides) {
        const Vector3 along = side.Normalized();
        double room = -side.Length() / 2;
        for (const Vector3& its : glass.sides)
            room += std::abs(DotProduct(its, along)) / 2;
        const double shift = DotProduct(hole.centre - glass.centre, along);
        for (const double wall : {room - shift, room + shift}) {
            if (wall > kFlush)
                thinnest = std::min(thinnest, wall);
        }
        isHeld |= room - std::abs(shift) > kFlush;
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
