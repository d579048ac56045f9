#pragma once

#include <string_view>

namespace zelto {

/// The glyph that a font's "cmap" table gives for a character; 0 for none. Throws `TtfDamage`.
int TtfMapCharacter(std::string_view cmap, int character);

} // namespace zelto
