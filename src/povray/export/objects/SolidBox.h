#pragma once

#include "foundation/Maths.h"

#include <array>
#include <optional>

namespace zelto {

class Object;

/// Lies round a solid along the solid's own axes: a thin wall may be turned.
struct SolidBox {
    Vector3 centre;
    std::array<Vector3, 3> sides;

    std::array<double, 3> GetLengths(const Matrix4& placement) const;
};

/// The matrix places the object's wire. None for what is endless, and where only POV-Ray knows the shape.
std::optional<SolidBox> FindBox(const Object& object, const Matrix4& placement);

} // namespace zelto
