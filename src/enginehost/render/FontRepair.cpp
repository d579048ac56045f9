/*
 * Rewrites the glyphs of a TrueType font so that composed ones carry offsets of two bytes.
 * WidenGlyphOffsets finds the tables through the directory, sends each glyph through WidenGlyph
 * and collects the new "glyf" and "loca" side by side, because wider glyphs move those behind
 * them. Both are then appended to a copy of the font, and the directory is pointed at them.
 */
#include "enginehost/render/FontRepair.h"

#include <QtEndian>

#include <vector>

namespace zelto {
namespace {

/// What lies beyond the end reads as 0.
template <class Number>
Number NumberAt(const QByteArray& bytes, qsizetype offset)
{
    return offset >= 0 && offset + qsizetype(sizeof(Number)) <= bytes.size()
               ? qFromBigEndian<Number>(bytes.constData() + offset)
               : Number();
}

/// Writes nothing beyond the end.
template <class Number>
void PutNumber(QByteArray& bytes, qsizetype offset, Number number)
{
    if (offset >= 0 && offset + qsizetype(sizeof(Number)) <= bytes.size())
        qToBigEndian(number, bytes.data() + offset);
}

template <class Number>
void Append(QByteArray& bytes, Number number)
{
    number = qToBigEndian(number);
    bytes.append(reinterpret_cast<const char*>(&number), sizeof number);
}

void PadToWords(QByteArray& bytes)
{
    // 5 bytes get 3 more; the outer remainder keeps 8 bytes from getting 4.
    bytes.append((4 - bytes.size() % 4) % 4, '\0');
}

/// A table of the font, named in the directory at its start.
struct FontTable {
    FontTable(const QByteArray& font, const char* name)
    {
        constexpr qsizetype kFirstEntry = 12;
        constexpr qsizetype kEntrySize = 16;

        // The number of tables stands at byte 4. Each entry holds the name, a checksum, the offset
        // at 8 and the length at 12. If a name comes twice, the last one counts.
        for (int i = 0; i < NumberAt<quint16>(font, 4); ++i) {
            const qsizetype found = kFirstEntry + i * kEntrySize;
            if (font.mid(found, 4) == name)
                entry = found;
        }
        offset = entry ? NumberAt<quint32>(font, entry + 8) : font.size();
    }

    qsizetype entry = 0; ///< 0: the font lacks it.
    qsizetype offset = 0;
};

constexpr qsizetype kGlyphHeaderSize = 10;

enum ComponentFlag : quint16 {
    kHasWords = 0x1,
    kIsPlacedByOffset = 0x2,
    kHasScale = 0x8,
    kMoreFollow = 0x20,
    kHasTwoScales = 0x40,
    kHasMatrix = 0x80,
};

/// Notes in `hadNegative` whether the glyph had an offset that POV-Ray misreads.
QByteArray WidenGlyph(const QByteArray& glyph, bool& hadNegative)
{
    // A composed glyph has a negative number of contours; a simple one stays as it is.
    if (NumberAt<qint16>(glyph, 0) >= 0)
        return glyph;
    QByteArray wide = glyph.first(std::min(glyph.size(), kGlyphHeaderSize));
    qsizetype at = kGlyphHeaderSize;
    // Starts with kMoreFollow to enter the loop. Each pass moves on by at least 6 bytes, so a
    // damaged glyph ends it too.
    for (quint16 flags = kMoreFollow; flags & kMoreFollow && at < glyph.size();) {
        flags = NumberAt<quint16>(glyph, at);
        // The flag has to match the two-byte numbers that are written below.
        Append(wide, quint16(flags | kHasWords));
        Append(wide, NumberAt<quint16>(glyph, at + 2));
        at += 4;
        for (int i = 0; i < 2; ++i) {
            if (flags & kHasWords) {
                Append(wide, NumberAt<qint16>(glyph, at));
                at += 2;
                continue;
            }
            const auto offset = NumberAt<qint8>(glyph, at++);
            hadNegative |= (flags & kIsPlacedByOffset) && offset < 0;
            // The byte 0xF6 is -10 as an offset and becomes 0xFFF6. Without kIsPlacedByOffset it
            // is the number of a point, 246, and becomes 0x00F6.
            Append(wide, flags & kIsPlacedByOffset ? qint16(offset) : qint16(quint8(offset)));
        }
        const int scaleBytes = flags & kHasScale ? 2 : flags & kHasTwoScales ? 4 : flags & kHasMatrix ? 8 : 0;
        wide += glyph.mid(at, scaleBytes);
        at += scaleBytes;
    }
    // What follows the components, such as instructions, is kept.
    return wide + glyph.mid(at);
}

} // namespace

QByteArray WidenGlyphOffsets(const QByteArray& font)
{
    constexpr qsizetype kIndexFormat = 50; // in "head": whether "loca" has words or long numbers
    constexpr qsizetype kGlyphCount = 4;   // in "maxp"

    // Widening adds two bytes to a component of six, and padding at most three to a glyph, so
    // glyphs that lie apart stay below this.
    constexpr qsizetype kMostGrowth = 4;

    const FontTable head(font, "head"), sizes(font, "maxp"), places(font, "loca"), glyphs(font, "glyf");
    if (!head.entry || !sizes.entry || !places.entry || !glyphs.entry)
        return {};
    const bool hasLongPlaces = NumberAt<quint16>(font, head.offset + kIndexFormat) != 0;
    const auto placeOf = [&](int glyph) -> qsizetype {
        // Short places count in words: a stored 50 means byte 100.
        return hasLongPlaces ? NumberAt<quint32>(font, places.offset + 4 * glyph)
                             : 2 * NumberAt<quint16>(font, places.offset + 2 * glyph);
    };

    QByteArray newGlyphs, newPlaces;
    bool hadNegative = false;
    for (int i = 0; i < NumberAt<quint16>(font, sizes.offset + kGlyphCount); ++i) {
        // Written for empty glyphs as well: their place equals that of the next one, which gives
        // size 0.
        Append(newPlaces, quint32(newGlyphs.size()));
        if (const qsizetype size = placeOf(i + 1) - placeOf(i); size > 0)
            newGlyphs += WidenGlyph(font.mid(glyphs.offset + placeOf(i), size), hadNegative);
        PadToWords(newGlyphs);
        if (newGlyphs.size() > kMostGrowth * font.size())
            return {}; // its glyphs lie in each other, and could fill the memory
    }
    // One place more than there are glyphs, as the end of the last one.
    Append(newPlaces, quint32(newGlyphs.size()));
    if (!hadNegative)
        return {};

    // The new tables stand behind the old ones.
    QByteArray result = font;
    const auto replace = [&](const FontTable& table, const QByteArray& content) {
        PadToWords(result);
        PutNumber(result, table.entry + 8, quint32(result.size()));
        PutNumber(result, table.entry + 12, quint32(content.size()));
        result += content;
    };
    // The new places are long numbers, whatever the old ones were.
    PutNumber(result, head.offset + kIndexFormat, quint16(1));
    replace(places, newPlaces);
    replace(glyphs, newGlyphs);
    return result;
}

} // namespace zelto
