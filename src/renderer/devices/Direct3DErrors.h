#pragma once

#include <cstdint>
#include <string_view>

namespace vextral {

/// Tells the user what a result code of the caller's device means.
void ReportDirect3DError(int32_t result, std::string_view caption);

} // namespace vextral
