#pragma once

#include "model/text/TtfGlyph.h"

#include <cstdint>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

namespace zelto {

struct TtfDamage;

/// A TrueType font, read into memory. What is wrong with it is reported on the standard error stream, once.
class TtfFile {
public:
    struct Metrics {
        int advance = 0;
        int leftBearing = 0;
    };
    struct Kerning {
        int x = 0;
        int y = 0;
    };

    /// Null, after one report, when the file cannot be read or is no font with TrueType outlines.
    static std::unique_ptr<TtfFile> TtfOpen(const std::string& path);

    /// Metrics and kerning are in font units.
    int GetUnitsPerEm() const { return m_unitsPerEm; }
    Metrics GetMetrics(int glyph) const { return m_metrics.at(glyph); }
    Kerning GetKerning(int leftGlyph, int rightGlyph) const;

    /// The font's sign for a missing character when it has none for this one; null when the glyph is damaged.
    /// It lives as long as the font.
    const TtfGlyph* TtfFindGlyph(char16_t character);

private:
    struct KerningTable {
        int coverage = 0;
        std::map<std::pair<int, int>, int> pairs;
    };

    TtfFile(std::string path, std::string bytes) : m_path(std::move(path)), m_bytes(std::move(bytes)) {}

    bool ReadTables();
    void ReadGlyphOffsets(std::string_view loca, std::string_view glyf, int glyphCount, bool areLong);
    void ReadMetrics(std::string_view hmtx, int glyphCount, int metricCount);
    void ReadKerning(std::string_view kern);
    const TtfGlyph* ReadGlyph(char16_t character);
    void Report(const TtfDamage& damage) const;

    std::string m_path;
    std::string m_bytes;
    std::string_view m_cmap;
    int m_unitsPerEm = 0;
    std::vector<std::string_view> m_outlines; // from where each glyph starts; empty for one without outline
    std::vector<Metrics> m_metrics;
    std::vector<KerningTable> m_kerning;
    std::map<int, std::optional<TtfGlyph>> m_glyphs; // those read so far, by index
    std::map<char16_t, const TtfGlyph*> m_characters;
};

} // namespace zelto
