#pragma once

// The wires of the three sweeps. Those that are closed face outwards, whichever way their section runs.

#include "foundation/mesh/MeshData.h"
#include "model/curves/SweepSampling.h"

namespace zelto {

/// Empty when the section has fewer than three distinct points.
MeshData MakeExtrusion(const SweepSampling& section, double bottom, double top, double bevelWidth);
/// With texture coordinates. Empty for equal heights.
MeshData MakeTaper(const SweepSampling& section, double bottom, double top);
MeshData MakeLathe(const SweepSampling& profile);

} // namespace zelto
