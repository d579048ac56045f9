#pragma once

#include <array>

namespace vextral {

/// The three corners of a triangle, as places in an array.
using IndexTriple = std::array<int, 3>;

} // namespace vextral
