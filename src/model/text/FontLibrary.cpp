/*
 * Keeps opened fonts by path and builds text meshes from their glyphs. A glyph is meshed once flat
 * and once at unit depth, and MakeMesh moves and stretches copies of these, so a new depth needs
 * no new glyph mesh.
 */
#include "model/text/FontLibrary.h"

#include "model/wires/GlyphWire.h"
#include "model/wires/WireMesh.h"

namespace zelto {

namespace {

/// Someone who tries out every installed font should not keep them all.
constexpr size_t kMaxFonts = 32;

} // namespace

const MeshData& TextFont::GetGlyphMesh(const TtfGlyph& glyph, bool isFlat)
{
    const auto [entry, isNew] = m_meshes.try_emplace({glyph.index, isFlat});
    if (isNew)
        entry->second = BuildGlyphMesh(glyph, isFlat ? 0.0 : 1.0);
    return entry->second;
}

MeshData TextFont::MakeMesh(std::span<const PlacedGlyph> glyphs, double depth)
{
    const bool isFlat = NearlyEqual(depth, 0.0);
    int64_t faces = 0;
    for (const PlacedGlyph& placed : glyphs)
        faces += std::ssize(GetGlyphMesh(*placed.glyph, isFlat).faces);
    MeshData mesh;
    // Too long a text gives an empty mesh, before anything is copied.
    if (faces > kMaxWireFaces)
        return mesh;

    mesh.faces.reserve(faces);
    mesh.normals.reserve(faces);
    for (const auto& [glyph, origin] : glyphs) {
        const size_t first = mesh.vertices.size();
        mesh.Append(GetGlyphMesh(*glyph, isFlat));
        for (Vector3& vertex : std::span(mesh.vertices).subspan(first))
            vertex = origin + Vector3(vertex.x, vertex.y, vertex.z * std::abs(depth) + std::min(depth, 0.0));
    }
    return mesh;
}

TextFont* FontLibrary::Get(const std::string& path)
{
    // Clearing ends every font handed out before, so callers must not hold on to the pointer
    // across calls.
    if (m_entries.size() >= kMaxFonts && !m_entries.contains(path))
        m_entries.clear();

    std::error_code ignored;
    const std::pair stamp(std::filesystem::last_write_time(path, ignored), std::filesystem::file_size(path, ignored));
    const auto [place, isNew] = m_entries.try_emplace(path);
    Entry& entry = place->second;
    // A file that failed to open keeps its stamp and an empty font, so it is tried again only once
    // its time or size changes.
    if (isNew || entry.stamp != stamp) {
        entry = {stamp, std::nullopt};
        if (auto file = TtfFile::TtfOpen(path))
            entry.font.emplace(std::move(file), ++m_fontsRead);
    }
    return entry.font ? &*entry.font : nullptr;
}

} // namespace zelto
