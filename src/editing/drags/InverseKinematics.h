#pragma once

#include "foundation/Maths.h"

namespace zelto {

class BaseObject;

struct IKRequest {
    BaseObject& object; ///< The end of the chain.
    Vector3 target;     ///< In the world.
    int iterationLimit;
    double deviation; ///< The distance at which the target counts as reached.
};

/// Plugins know the results by these numbers.
enum class IKResult {
    Translated = -63, ///< The object has no parent, and was put on the target.
    Reached = -62,
    Missed = -61,   ///< The passes ran out.
    NoChange = -60, ///< Three passes in a row left the object where it was.
};

/// Moves and turns those ancestors of the object whose limits make them joints, the nearest first and pass after
/// pass, until the object is at the target. Their matrices are kept up to date.
IKResult SolveTargetPoint(const IKRequest& request);

} // namespace zelto
