#pragma once

#include "povray/export/objects/SolidBox.h"

namespace zelto {

/// Behind a clear face, POV-Ray passes over whatever begins within 0.0001 units: the drink, if it fills its glass
/// exactly. So much between them will do, for both sides together.
constexpr double kSeenThroughGlass = 2.5e-4;
/// By which a clear hole grows: twice as much, since slanted walls move by less than upright ones.
constexpr double kGapForDrink = 2 * kSeenThroughGlass;

/// As much of that gap as the glass has room for. 0 where no two walls hold a drink.
double FindGapForDrink(const SolidBox& glass, const SolidBox& hole);

} // namespace zelto
