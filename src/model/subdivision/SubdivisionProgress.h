#pragma once

#include "foundation/Progress.h"

namespace zelto {

/// Leaves a subdivision that the user has cancelled.
struct SubdivisionCancelled {};

inline constexpr int kFacesPerStep = 4096;

/// For every half-edge that a loop comes to; a face has four of them.
inline void StepAt(int halfEdge, Progress& progress)
{
    if (halfEdge % (4 * kFacesPerStep) == 0 && !progress.Step())
        throw SubdivisionCancelled();
}

} // namespace zelto
