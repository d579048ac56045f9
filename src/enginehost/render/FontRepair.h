#pragma once

#include <QByteArray>

namespace zelto {

/// The TrueType font with its composed glyphs, such as "ä", placed by offsets of two bytes: of one byte, POV-Ray 3.7
/// takes a negative offset for a large positive one. Empty when the font has none of those.
QByteArray WidenGlyphOffsets(const QByteArray& font);

} // namespace zelto
