#pragma once

#include <cstring>

#if defined(__SSE__)
#include <xmmintrin.h>
#endif

namespace vextral {

/// Four floats that the processor works on at once.
using Float4 = float __attribute__((vector_size(16)));

inline Float4 Splat(float value)
{
    return Float4{value, value, value, value};
}

/// From an address that is a multiple of 16.
inline Float4 Load(const float* numbers)
{
    Float4 loaded;
    std::memcpy(&loaded, __builtin_assume_aligned(numbers, sizeof loaded), sizeof loaded);
    return loaded;
}

inline Float4 Min(Float4 a, Float4 b)
{
#if defined(__SSE__)
    return _mm_min_ps(a, b);
#else
    return a < b ? a : b;
#endif
}

inline Float4 Max(Float4 a, Float4 b)
{
#if defined(__SSE__)
    return _mm_max_ps(a, b);
#else
    return a > b ? a : b;
#endif
}

/// Bit i is set where a[i] <= b[i].
inline unsigned LessOrEqualBits(Float4 a, Float4 b)
{
#if defined(__SSE__)
    return unsigned(_mm_movemask_ps(_mm_cmple_ps(a, b)));
#else
    const auto lanes = a <= b;
    return unsigned((lanes[0] & 1) | (lanes[1] & 2) | (lanes[2] & 4) | (lanes[3] & 8));
#endif
}

} // namespace vextral
