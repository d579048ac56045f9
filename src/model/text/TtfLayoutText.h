#pragma once

#include "foundation/Maths.h"

#include <optional>
#include <string>
#include <vector>

namespace zelto {

class TtfFile;
struct TtfGlyph;

struct PlacedGlyph {
    const TtfGlyph* glyph;
    Vector3 origin; ///< In em.
};

/// The characters of a UTF-8 text that POV-Ray can set: a no-break space is a blank, and what lies above 65535 is
/// the replacement character.
std::u16string ToSettableCharacters(const std::string& text);

/// Places each character but the blanks where POV-Ray does: from x = 0 on, kerned, with `offset` added after each.
/// Nothing when one of the glyphs is damaged.
std::optional<std::vector<PlacedGlyph>> TtfLayoutText(TtfFile& font, std::u16string_view text, const Vector3& offset);

} // namespace zelto
