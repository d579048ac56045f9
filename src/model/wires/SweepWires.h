#pragma once

// The wires of the three sweeps. Those that are closed face outwards, whichever way their section runs.

#include "foundation/mesh/MeshData.h"
#include "model/curves/SweepSampling.h"

namespace zelto {

/// Empty when the section has fewer than three distinct points.
MeshData MakeExtrusion(const SweepSampling& section, double bottom, double top, double bevelWidth);
/// With texture coordinates: u once round the wall, v from one end to the other. Empty for equal heights.
MeshData MakeTaper(const SweepSampling& section, double bottom, double top);
/// The same, laid as POV-Ray's `lathe` does: a picture appears as in a mirror.
MeshData MakeLathe(const SweepSampling& profile);

} // namespace zelto
