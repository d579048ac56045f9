#pragma once

#include "geometry/CsgFlag.h"

namespace zelto {

struct CsgPlane;
class CsgWatch;

/// Whose faces are asked for, where a result is put together from several.
enum class CsgFaces { OfBoth, OfA, OfB };

enum class CsgThreads { One, Two };

/// What is asked of a set operation.
struct CsgRequest {
    /// Those of `CsgFlag`, for both operands. Of two flush faces they tell together whether one stays.
    unsigned flags;
    CsgFaces faces = CsgFaces::OfBoth;
    /// If given, a piece of A is inside when it lies in front of that, whatever B is.
    const CsgPlane* plane = nullptr;
    /// The result doesn't depend on them.
    CsgThreads threads = CsgThreads::Two;
    /// If given, it may stop the operation, which then throws `CsgStopped`.
    CsgWatch* watch = nullptr;
    /// How far away the solids lie, when their points count from a place nearby. Their corners may have been rounded
    /// out there, so more of them count as flush.
    double distance = 0;

    /// Whether the result may hold faces of the operand, 0 or 1.
    bool AsksFor(int operand) const
    {
        return faces != (operand == 0 ? CsgFaces::OfB : CsgFaces::OfA) && (flags >> 2 * operand & CsgFlag::AllOfA) != 0;
    }
};

} // namespace zelto
