#pragma once

#include <cstdint>
#include <vector>

namespace zelto {

/// That share of the indices below `count`, rounded down: each once, and spread over the whole range. A smaller share
/// is the beginning of a larger one.
std::vector<int32_t> SampleEdges(int32_t count, int percent);

} // namespace zelto
