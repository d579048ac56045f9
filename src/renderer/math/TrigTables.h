#pragma once

namespace vextral {

// Sines and cosines of an angle cut into `steps` equal parts, computed once for each step count. Safe from any
// thread. `steps` is clamped to 1 ... kMaxTrigSteps and `i` to 0 ... steps.

constexpr int kMaxTrigSteps = 4095;

/// Of 2 pi i / steps.
double SinTable(int steps, int i);
double CosTable(int steps, int i);

/// Of -pi / 2 + pi i / steps.
double SinHalfTable(int steps, int i);
double CosHalfTable(int steps, int i);

} // namespace vextral
