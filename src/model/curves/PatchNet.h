#pragma once

#include "model/objects/patches/SubPatch.h"
#include "model/polygons/PatchPoint.h"

#include <vector>

namespace zelto {

/// The control points of a patch, and the sub-patches that share them.
struct PatchNet {
    static constexpr int kMaxSubPatches = 1024;
    static constexpr int kMaxPoints = 0xffff;
    static constexpr int kMaxCylinder2Segments = 7;
    static constexpr int kMaxCylinder4Segments = 256;

    std::vector<PatchPoint> points;
    std::vector<SubPatch> subPatches;
    int columns = 0; ///< As it was made. Only stored.
    int rows = 0;
};

// The shapes of new patches. Points on seams depend on their neighbours, so the surface stays smooth there.
// Each is empty for counts beyond the limits.

/// In the plane z = 0, a unit between two points.
PatchNet MakeFlatSheet(int columns, int rows);
/// Tubes of radius 1 about the z axis, of two or four sub-patches all round.
PatchNet MakeCylinder2(int segments);
PatchNet MakeCylinder4(int segments);

} // namespace zelto
