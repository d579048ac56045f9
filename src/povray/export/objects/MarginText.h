#pragma once

#include "povray/export/objects/SolidBox.h"

#include <string>

namespace zelto {

// Transformations by so little that `PovNumber` would round them away.

/// Stretches what the box holds by the given shares along its sides.
std::string StretchText(const SolidBox& box, const Vector3& shares);
std::string MoveText(const Vector3& step);

} // namespace zelto
