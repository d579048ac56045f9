#pragma once

#include "foundation/Maths.h"

#include <span>

namespace zelto {

class Object;

/// The turn in which the members of a CSG object are best worked out in single precision: rounding keeps sides flush
/// only where they lie across an axis. So the direction in which most sides are flush becomes an axis, and then one at
/// right angles to it. Where the object's own axes do as well, it is the identity.
Matrix4 FindTurnOntoAxes(std::span<const Object* const> members);

} // namespace zelto
