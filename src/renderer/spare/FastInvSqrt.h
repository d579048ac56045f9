#pragma once

namespace vextral {

/// 1 / sqrt(x) to single precision, for a positive normal x: a table look-up and three Newton steps.
float FastInvSqrt(float x);

} // namespace vextral
