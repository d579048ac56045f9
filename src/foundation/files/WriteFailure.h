#pragma once

#include <string>

namespace zelto {

/// What keeps this file from being written, as a paragraph to put below the error; empty when it can't be told.
std::string ExplainWriteFailure(const std::string& path);

} // namespace zelto
