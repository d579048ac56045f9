#pragma once

#include "foundation/Maths.h"

namespace zelto {

/// No more than the rounding of its corners can make; also when a corner is not finite.
bool HasNoArea(const Vector3& a, const Vector3& b, const Vector3& c);

} // namespace zelto
