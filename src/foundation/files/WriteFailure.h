#pragma once

#include <cstdint>
#include <string>

namespace zelto {

/// What keeps this file from being written, as a paragraph to put below the error; empty when it can't be told.
/// `size` is how long it would be, or how much of it could be written, if either is known.
std::string ExplainWriteFailure(const std::string& path, std::uintmax_t size = 0);

} // namespace zelto
