/*
 * Sets a line of text by moving a pen from glyph to glyph. Kerning with the glyph before moves the
 * pen first, then the glyph is placed, then the advance and `offset` move it on. Blanks move the
 * pen too.
 */
#include "model/text/TtfLayoutText.h"

#include "model/text/TtfFile.h"

#include <QList>
#include <QString>

namespace zelto {

std::u16string ToSettableCharacters(const std::string& text)
{
    std::u16string characters;
    for (const uint code : QString::fromStdString(text).toUcs4()) {
        if (code == QChar::Nbsp)
            characters += u' ';
        else
            characters += static_cast<char16_t>(code > 0xffff ? uint{QChar::ReplacementCharacter} : code);
    }
    return characters;
}

std::optional<std::vector<PlacedGlyph>> TtfLayoutText(TtfFile& font, std::u16string_view text, const Vector3& offset)
{
    const double unit = 1.0 / font.GetUnitsPerEm();
    std::vector<PlacedGlyph> placed;
    Vector3 pen;
    const TtfGlyph* previous = nullptr;
    for (const char16_t character : text) {
        const TtfGlyph* glyph = font.TtfFindGlyph(character);
        if (!glyph)
            return std::nullopt;
        const auto [advance, leftBearing] = font.GetMetrics(glyph->metricsGlyph);
        // The first glyph is moved back by its own bearing, which cancels out below: with bearing
        // 100, xMin 80 and 1000 units its origin is -0.08, so its left edge is at 0.
        const auto kerning =
            previous ? font.GetKerning(previous->index, glyph->metricsGlyph) : TtfFile::Kerning{-leftBearing, 0};
        pen += Vector3(kerning.x, kerning.y, 0.0) * unit;
        if (character != u' ')
            placed.push_back({glyph, pen + Vector3((leftBearing - glyph->xMin) * unit, 0.0, 0.0)});
        pen += Vector3(advance * unit, 0.0, 0.0) + offset;
        previous = glyph;
    }
    return placed;
}

} // namespace zelto
