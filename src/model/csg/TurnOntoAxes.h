#pragma once

#include "foundation/Maths.h"

#include <span>

namespace zelto {

class Object;

/// The turn in which the members of a CSG object are best worked out in single precision: rounding keeps flat sides
/// flush only where they lie across an axis. So the direction across which most of the solids have a side becomes an
/// axis, and one at right angles to it for most of the rest. Where the object's own axes do as well, it is the
/// identity.
Matrix4 FindTurnOntoAxes(std::span<const Object* const> members);

} // namespace zelto
