/*
 * Loads a TrueType font and answers for its metrics, kerning and glyphs. Opening it checks the
 * table directory, then reads glyph offsets, metrics and kerning; outlines are read when a
 * character first asks for them, and kept. The tables are views into `m_bytes`, which must not
 * change afterwards. Damage is thrown as `TtfDamage` by the readers and caught in `TtfOpen` and
 * `TtfFindGlyph`, which report it and give null.
 */
#include "model/text/TtfFile.h"

#include "foundation/files/PlainFile.h"
#include "model/text/TtfCharacterMap.h"
#include "model/text/TtfCursor.h"
#include "model/text/TtfOutline.h"

#include <algorithm>
#include <fmt/format.h>

namespace zelto {

namespace {

// The message in `ReadDirectory` spells this number out, so change both together.
constexpr int kMaxTables = 40;
constexpr qint64 kMaxFileBytes = qint64{1} << 28;
constexpr uint32_t kMagicNumber = 0x5F0F3CF5;
constexpr int kMinUnitsPerEm = 16;
constexpr int kMaxUnitsPerEm = 16384;
constexpr std::string_view kNeededTables[] = {"cmap", "glyf", "head", "loca", "hhea", "hmtx", "maxp"};

enum Coverage { kHorizontal = 1, kMinimum = 2, kCrossStream = 4, kOverride = 8, kFormat = 0xff00 };
constexpr int kResetCrossStream = -0x8000;

using Tables = std::map<std::string_view, std::string_view>;

template <class... Args>
void Tell(fmt::format_string<Args...> format, Args&&... args)
{
    std::fputs(fmt::format(format, std::forward<Args>(args)...).c_str(), stderr);
}

/// Nothing, after a report, when a table is missing.
std::optional<Tables> ReadDirectory(std::string_view bytes, const std::string& path)
{
    TtfCursor in(bytes, 4);
    const int count = in.UShort();
    in.Skip(6);
    std::map<std::string_view, std::pair<uint32_t, uint32_t>> places;
    for (int i = 0; i < std::min(count, kMaxTables); ++i) {
        if (in.GetPosition() + 4 > bytes.size()) {
            Tell("Error reading TrueType font file table tag\n");
            return std::nullopt;
        }
        const std::string_view tag = in.Bytes(4);
        const uint32_t offset = in.Skip(4).ULong();
        places[tag] = {offset, in.ULong()};
    }
    if (!std::ranges::all_of(kNeededTables, [&](std::string_view tag) { return places.contains(tag); })) {
        Tell("Invalid TrueType font headers in {}\n", path);
        return std::nullopt;
    }

    // A table is read up to the end of the file, as POV-Ray does: the lengths in some fonts are too small.
    Tables tables;
    for (const auto& [tag, place] : places) {
        // Reads nothing of use, but throws when the stated place of any table, needed or not, is
        // beyond the file. That also keeps `substr` below within its range.
        TtfCursor(bytes, place.first).Bytes(place.second);
        tables[tag] = bytes.substr(place.first);
    }
    if (count > kMaxTables)
        Tell("More than 40 ({}) TTF Tables in {} - some info may be lost!\n", count, path);
    return tables;
}

} // namespace

std::unique_ptr<TtfFile> TtfFile::TtfOpen(const std::string& path)
{
    PlainFile file(path);
    if (!file.OpenToRead(kMaxFileBytes)) {
        Tell("Can't open font file.\n");
        return nullptr;
    }
    std::unique_ptr<TtfFile> font(new TtfFile(path, file.readAll().toStdString()));
    try {
        // `ReadTables` has already reported when it returns false; when it throws, the report is
        // made below. So there is one report either way.
        if (font->ReadTables())
            return font;
    } catch (const TtfDamage& damage) {
        font->Report(damage);
    }
    return nullptr;
}

bool TtfFile::ReadTables()
{
    const auto tables = ReadDirectory(m_bytes, m_path);
    if (!tables)
        return false;
    const auto field = [&](std::string_view tag, size_t offset) { return TtfCursor(tables->at(tag), offset); };
    if (const uint32_t magic = field("head", 12).ULong(); magic != kMagicNumber) {
        Tell("Error reading TrueType font {}.  Bad magic number (0x{:8X})\n", m_path, magic);
        return false;
    }

    m_unitsPerEm = field("head", 18).UShort();
    const int offsetFormat = field("head", 50).UShort();
    const int glyphCount = field("maxp", 4).UShort(), metricCount = field("hhea", 34).UShort();
    // The outlines are divided by the units per em later, so it must not be 0.
    ExpectValid(offsetFormat <= 1 && m_unitsPerEm >= kMinUnitsPerEm && m_unitsPerEm <= kMaxUnitsPerEm);
    // `ReadMetrics` repeats the last advance and so needs at least one.
    ExpectValid(glyphCount > 0 && metricCount > 0);

    m_cmap = tables->at("cmap");
    ReadGlyphOffsets(tables->at("loca"), tables->at("glyf"), glyphCount, offsetFormat == 1);
    ReadMetrics(tables->at("hmtx"), glyphCount, metricCount);
    if (tables->contains("kern"))
        ReadKerning(tables->at("kern"));
    return true;
}

void TtfFile::ReadGlyphOffsets(std::string_view loca, std::string_view glyf, int glyphCount, bool areLong)
{
    TtfCursor in(loca);
    const auto next = [&]() -> size_t { return areLong ? in.ULong() : 2 * in.UShort(); };
    // There is one offset more than glyphs, as the end of one is the start of the next. Short
    // offsets are stored halved: 0, 50, 50 means that glyph 0 starts at byte 0 and glyph 1, from
    // 100 to 100, has no outline.
    for (size_t start = next(); std::ssize(m_outlines) < glyphCount;) {
        const size_t end = next();
        ExpectValid(start == end || start < glyf.size());
        m_outlines.push_back(start == end ? std::string_view() : glyf.substr(start));
        start = end;
    }
}

void TtfFile::ReadMetrics(std::string_view hmtx, int glyphCount, int metricCount)
{
    TtfCursor in(hmtx);
    for (int glyph = 0; glyph < glyphCount; ++glyph) {
        // Glyphs from `metricCount` on store a side bearing only and share the last advance. With
        // 2 metrics and 3 glyphs, the table takes 4 + 4 + 2 bytes.
        const int advance = glyph < metricCount ? in.UShort() : m_metrics.back().advance;
        m_metrics.push_back({advance, in.Short()});
    }
}

void TtfFile::ReadKerning(std::string_view kern)
{
    TtfCursor in(kern, 2);
    for (int left = in.UShort(); left > 0; --left) {
        const int length = in.Skip(2).UShort(), coverage = in.UShort();
        if (coverage & kFormat) {
            // Only format 0 is read. The length includes the 6 bytes of header already read; a
            // smaller one must not turn into a huge unsigned skip.
            in.Skip(std::max(length - 6, 0));
            continue;
        }
        KerningTable table{coverage, {}};
        int pairs = in.UShort();
        for (in.Skip(6); pairs > 0; --pairs) {
            // The braces make the left glyph be read before the right one; parentheses would leave
            // the order open.
            const std::pair glyphs{in.UShort(), in.UShort()};
            table.pairs.emplace_hint(table.pairs.end(), glyphs, in.Short());
        }
        // Other tables are read as well, since that is what moves `in` to the next one.
        if (coverage & kHorizontal)
            m_kerning.push_back(std::move(table));
    }
}

// Tables apply in file order: each adds to the sum or, with `kOverride`, replaces it, while a
// minimum table sets a lower bound. Steps of -80 and -20 with a minimum of -60 give max(-100, -60)
// = -60. Without any minimum the bound is one em back, and a pair in no table gives 0.
TtfFile::Kerning TtfFile::GetKerning(int leftGlyph, int rightGlyph) const
{
    Kerning sum, least{-m_unitsPerEm, -m_unitsPerEm};
    for (const auto& [coverage, pairs] : m_kerning) {
        const auto pair = pairs.find({leftGlyph, rightGlyph});
        if (pair == pairs.end())
            continue;
        const auto axis = coverage & kCrossStream ? &Kerning::y : &Kerning::x;
        if (coverage & kMinimum)
            least.*axis = pair->second;
        else if ((coverage & kCrossStream) && pair->second == kResetCrossStream)
            sum.y = 0;
        else
            sum.*axis = pair->second + (coverage & kOverride ? 0 : sum.*axis);
    }
    return {std::max(sum.x, least.x), std::max(sum.y, least.y)};
}

const TtfGlyph* TtfFile::TtfFindGlyph(char16_t character)
{
    // The entry is made with null before the glyph is read. If that throws, null stays and later
    // calls return it without another report.
    const auto [known, isNew] = m_characters.try_emplace(character);
    try {
        if (isNew)
            known->second = ReadGlyph(character);
    } catch (const TtfDamage& damage) {
        Report(damage);
    }
    return known->second;
}

const TtfGlyph* TtfFile::ReadGlyph(char16_t character)
{
    const int code = character, index = TtfMapCharacter(m_cmap, code);
    // Not an error: index 0 is the font's sign for a missing character, and it is read like any
    // other glyph.
    if (index == 0)
        Tell("Character {} (0x{:X}) not found in {}\n", code, code, m_path);
    ExpectValid(index < std::ssize(m_outlines));

    // A blank is empty even where the font lacks it, so it shares its glyph with no other character.
    const auto [glyph, isNew] = m_glyphs.try_emplace(character == u' ' ? -1 : index);
    // If the outline throws, the new entry stays empty, so another character with the same index
    // gets null without a second report. Map entries do not move, so the pointers handed out stay
    // good.
    if (isNew && character == u' ') {
        glyph->second = TtfGlyph{index, index, 0, {}};
    } else if (isNew) {
        TtfOutline outline = TtfReadOutline(m_outlines, index, m_unitsPerEm);
        if (!outline.isWhole)
            Tell("Can't handle part of glyph {} (0x{:X}).\n", code, code);
        glyph->second = std::move(outline.glyph);
    }
    return glyph->second ? &*glyph->second : nullptr;
}

void TtfFile::Report(const TtfDamage& damage) const
{
    if (damage.kind == TtfDamage::CutShort)
        Tell("Error reading TrueType font file at line {}, {}\n", damage.line, damage.source);
    else
        Tell("Invalid TrueType font data in {}\n", m_path);
}

} // namespace zelto
