#pragma once

// Numbers that POV-Ray refuses, with a message that does not say whose they are.

#include <string_view>

namespace zelto {

/// The text has a number of more digits than POV-Ray reads.
bool HoldsOverlongNumber(std::string_view text);

/// It has such a number, or "inf" or "nan" outside strings and line comments. For statements that the program has
/// written itself: the user's own may use those words.
bool HoldsNumberOutOfRange(std::string_view text);

} // namespace zelto
