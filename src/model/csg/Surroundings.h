#pragma once

#include "foundation/Maths.h"

#include <optional>
#include <span>

namespace zelto {

class Object;

/// A ball around some things.
struct Surroundings {
    Vector3 centre;
    double radius;
};

/// The same, or a little more, in the frame that the matrix places there.
std::optional<Surroundings> InFrame(const std::optional<Surroundings>& around, const Matrix4& placement);

/// Of what the members of one group show. A plane counts as the square that its wire is.
Surroundings FindSurroundings(std::span<const Object* const> members);

} // namespace zelto
