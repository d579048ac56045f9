#pragma once

#include <cstdint>
#include <vector>

namespace zelto {

/// The bytes of "SYSFONT4.FNT", made from the drawings of its glyphs.
std::vector<uint8_t> MakeBuiltInFontFile();

} // namespace zelto
