#pragma once

#include "povray/export/objects/SolidBox.h"

#include <string>

namespace zelto {

// Transformations by so little that `PovNumber` would round them away.

/// Stretches what the box holds. Both ends of each side move out by the given shares of it.
std::string StretchText(const SolidBox& box, const std::array<std::array<double, 2>, 3>& ends);
std::string MoveText(const Vector3& step);

} // namespace zelto
