#pragma once

#include "renderer/math/RtVector.h"

#include <array>

namespace vextral {

/// The lattice of the gradient noise. Pictures made with it depend on every entry.
struct NoiseTables {
    static constexpr int kPeriod = 512;

    /// Built on first use; safe from any thread.
    static const NoiseTables& Get();

    std::array<int, kPeriod> permutation;
    std::array<RtVector, kPeriod> gradients;
};

/// Perlin's gradient noise, about 0 to 1.
double Noise3(const RtVector& point);

/// Turbulence: each octave multiplies the point by `scale` and its share by `weight`.
double FractalNoise(RtVector point, double scale, double weight, int octaves);

/// A unit vector of three such sums; zero without octaves.
RtVector VectorNoise(const RtVector& point, double scale, double weight, int octaves);

} // namespace vextral
