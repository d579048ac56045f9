#pragma once

#include "renderer/curves/Contour.h"

namespace vextral {

/// The border of what lies inside an odd number of these contours: counter-clockwise ones, and holes that run
/// clockwise. The given ones may touch and share sides, but not cross. Where they touch, also when rounding has moved
/// them a little apart, they get a common corner; a side that two of them share is left out.
std::vector<Contour> TraceBorder(std::vector<Contour> contours);

} // namespace vextral
