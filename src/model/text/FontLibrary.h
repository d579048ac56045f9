#pragma once

#include "foundation/mesh/MeshData.h"
#include "model/text/TtfFile.h"
#include "model/text/TtfLayoutText.h"

#include <filesystem>

namespace zelto {

/// A font with the meshes of the glyphs that were used so far.
class TextFont {
public:
    TextFont(std::unique_ptr<TtfFile> file, int number) : m_file(std::move(file)), m_number(number) {}

    TtfFile& GetFile() { return *m_file; }
    /// No other font of the library has had it.
    int GetNumber() const { return m_number; }
    /// The glyphs must be this font's.
    MeshData MakeMesh(std::span<const PlacedGlyph> glyphs, double depth);

private:
    const MeshData& GetGlyphMesh(const TtfGlyph& glyph, bool isFlat);

    std::unique_ptr<TtfFile> m_file;
    int m_number;
    std::map<std::pair<int, bool>, MeshData> m_meshes; // flat, or a unit deep
};

/// The fonts that the texts of one document share. A file is read again when it has changed.
class FontLibrary {
public:
    /// Null when the file is no font that can be read. Good until the next call.
    TextFont* Get(const std::string& path);

private:
    struct Entry {
        std::pair<std::filesystem::file_time_type, uintmax_t> stamp;
        std::optional<TextFont> font;
    };

    std::map<std::string, Entry> m_entries;
    int m_fontsRead = 0;
};

} // namespace zelto
