#pragma once

// The wire figures by which the panes show where a pattern or picture lies, in the pattern's own space.

#include "foundation/mesh/WireShape.h"
#include "materials/nodes/NodeValues.h"

#include <optional>

namespace zelto {

/// 0, 1 or 2 for a gradient that runs along the positive x, y or z axis.
std::optional<int> GetGradientAxis(const Vector3& gradient);

// Each answers nothing for a type without a figure.
std::optional<WireShape> MakeOutline(const PatternValues& pattern);
std::optional<WireShape> MakeOutline(BlockType type);
/// Its circles have `segments` sides.
std::optional<WireShape> MakeOutline(MapType type, int segments);

} // namespace zelto
