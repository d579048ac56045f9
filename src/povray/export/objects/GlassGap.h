#pragma once

#include "povray/export/objects/SolidBox.h"

namespace zelto {

/// Behind a clear face, POV-Ray passes over whatever begins within 0.0001 units: the drink, if it fills its glass
/// exactly. So much between them will do, for both sides together.
constexpr double kSeenThroughGlass = 2.5e-4;

/// How much a clear hole in the glass has to grow, so that a drink in it is seen. 0 where no two walls hold one.
double FindGapForDrink(const SolidBox& glass, const SolidBox& hole);

} // namespace zelto
