#pragma once

#include <numbers>

namespace vextral {

constexpr double kPi = std::numbers::pi;
constexpr double kRadiansPerDegree = 0.017453292519943295;

/// The general tolerance: the single-precision 1e-6, widened.
constexpr double EPSILON = 1e-6f;

/// The distance that stands for "no hit" and "no bound".
constexpr double kFarAway = 1e6;

} // namespace vextral
