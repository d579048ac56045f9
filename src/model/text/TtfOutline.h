#pragma once

#include "model/text/TtfGlyph.h"

#include <span>
#include <string_view>

namespace zelto {

struct TtfOutline {
    TtfGlyph glyph;
    bool isWhole = true; ///< Components that are placed by matching points are left out.
};

/// Reads one entry of a font's "glyf" table, with its components. Throws `TtfDamage`.
TtfOutline TtfReadOutline(std::span<const std::string_view> entries, int index, int unitsPerEm);

} // namespace zelto
