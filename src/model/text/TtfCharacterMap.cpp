/*
 * Looks up the glyph of a character in the first table for platform 3 whose format is 0, 4 or 6.
 * Records for other platforms or formats are passed over. The lookups take their cursor by value,
 * so a second one can start from the same place.
 */
#include "model/text/TtfCharacterMap.h"

#include "model/text/TtfCursor.h"

namespace zelto {

namespace {

constexpr int kUnicodePlatform = 3;
constexpr int kByteCodes = 256;
/// Where symbol fonts keep their characters.
constexpr int kSymbolArea = 0xF000;

int MapByRange(TtfCursor in, int character)
{
    const int place = character - in.UShort(), count = in.UShort();
    return place >= 0 && place < count ? in.Skip(2 * place).UShort() : 0;
}

int MapBySegments(TtfCursor in, int character)
{
    // Four arrays of a word for each segment follow: ends, starts, deltas and range offsets.
    const int segments = in.UShort() / 2, toNextArray = 2 * segments - 2;
    in.Skip(6);
    for (int segment = 0; segment < segments; ++segment) {
        if (in.UShort() < character)
            continue;
        // `toNextArray` leads from behind a segment's word to its word in the next array; two
        // bytes of padding follow the ends.
        const int start = in.Skip(toNextArray + 2).UShort();
        const int delta = in.Skip(toNextArray).UShort();
        // Read through a copy: the offset counts from its own word, where `in` must stay.
        const int rangeOffset = TtfCursor(in.Skip(toNextArray)).UShort();
        if (character < start)
            return 0;
        // Deltas wrap at 65536: character 65 with delta 65507 gives 65572, so glyph 36.
        if (rangeOffset == 0)
            return (character + delta) & 0xffff;
        const int glyph = in.Skip(rangeOffset + 2 * (character - start)).UShort();
        return glyph == 0 ? 0 : (glyph + delta) & 0xffff;
    }
    return 0;
}

} // namespace

int TtfMapCharacter(std::string_view cmap, int character)
{
    TtfCursor records(cmap, 2);
    for (int left = records.UShort(); left > 0; --left) {
        const int platform = records.UShort();
        TtfCursor table(cmap, records.Skip(2).ULong());
        if (platform != kUnicodePlatform)
            continue;
        const int format = table.UShort();
        table.Skip(4);
        if (format == 0)
            return character < kByteCodes ? table.Skip(character).Byte() : 0;
        if (format == 6)
            return MapByRange(table, character);
        if (format == 4) {
            const int glyph = MapBySegments(table, character);
            return glyph == 0 && character < kByteCodes ? MapBySegments(table, character + kSymbolArea) : glyph;
        }
    }
    return 0;
}

} // namespace zelto
