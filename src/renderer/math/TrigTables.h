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

struct CirclePoint {
    double cos, sin;
};

/// The point of the unit circle after so many full turns. It is exact at the quarters, and the same for fractions
/// that differ only by rounding or by whole turns: the seams of a shape's polygons close.
CirclePoint OnUnitCircle(double turns);

} // namespace vextral
