#pragma once

#include <string_view>

namespace zelto {

/// Whether POV-Ray reserves the word, so that nothing can be declared under it. Case counts.
bool IsPOVKeyword(std::string_view word);

} // namespace zelto
