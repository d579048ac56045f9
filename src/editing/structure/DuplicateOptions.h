#pragma once

#include "editing/Transformation.h"

#include <vector>

namespace zelto {

/// How an object is duplicated. As it is made: one copy in the same place, at the top level.
struct DuplicateOptions {
    static constexpr int kMaxCopies = 10000;

    /// How scale, rotation or translation goes on from copy to copy.
    struct Step {
        bool on = false;
        bool isFactor = false; ///< Else it is added.
        Vector3 value{};
    };

    int copies = 1;
    bool references = false; ///< To the original, in place of copies.
    bool attach = false;     ///< They join the original's group.
    Step scale{false, true, Vector3(1.0)};
    Step rotation{};
    Step translation{};
    bool orbitOn = false;
    Vector3 orbit{}; ///< Degrees about x, y and z, by which the translation is turned after each step.
};

/// The transformations of the copies of an object that has `start`.
std::vector<Transformation> MakeTransformationRun(const Transformation& start, const DuplicateOptions& options);

} // namespace zelto
