#pragma once

// The arrays that callers hand over.

#include "renderer/math/RtVector.h"

#include <vector>

namespace vextral {

/// Whether `count` elements can be read there.
inline bool IsArray(const void* elements, int count)
{
    return count == 0 || (count > 0 && elements);
}

/// From consecutive triples; none of a null array.
template <class Number>
std::vector<RtVector> VectorsFrom(const Number* numbers, size_t count)
{
    std::vector<RtVector> vectors(numbers ? count : 0);
    for (RtVector& vector : vectors) {
        vector = {numbers[0], numbers[1], numbers[2]};
        numbers += 3;
    }
    return vectors;
}

} // namespace vextral
