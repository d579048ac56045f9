/*
 * Turns a line of text and a font file into an extruded wire. InitWire goes through SetInFont,
 * which resolves the file, lays out the glyphs and shares the mesh, and it keeps the outcome in
 * m_fontState. MakeLetters relies on that state and returns nothing unless the last InitWire ended
 * in Ready. The setters change only their fields, so InitWire has to follow before the wire shows
 * their effect.
 */
#include "model/objects/TrueType.h"

#include "foundation/files/FileSelector.h"
#include "foundation/files/Paths.h"
#include "foundation/text/Text.h"
#include "model/CZeltoDoc.h"
#include "model/file/RecordReader.h"
#include "model/file/RecordWriter.h"
#include "model/file/SceneFormat.h"
#include "model/text/FontLibrary.h"

namespace zelto {

namespace {

constexpr int kLastVersionWithoutRemap = 72;

} // namespace

TrueType::TrueType(CZeltoDoc& document) : Object(document, ObjectType::TrueType)
{
    InitWire();
}

bool TrueType::SetFontFile(std::string name)
{
    // A shortened name would point to another file, so a long one is refused, whereas SetText
    // cuts.
    if (name.size() > mdl::kMaxStringBytes)
        return false;
    m_fontFile = std::move(name);
    return true;
}

void TrueType::SetText(std::string_view text)
{
    m_text = CutToBytes(text, mdl::kMaxStringBytes);
}

void TrueType::InitWire()
{
    m_fontState = SetInFont();
    if (m_fontState != FontState::Ready)
        GetCurrentWire().Clear();
}

TrueType::FontState TrueType::SetInFont()
{
    if (m_fontFile.empty())
        return FontState::Unnamed;
    const std::string path = FindFont();
    if (!FileExists(path))
        return FontState::Missing;

    TextFont* font = GetDocument().GetFontLibrary().Get(path);
    // A font that the library does not give and a text that cannot be laid out both end as
    // Unreadable.
    const auto glyphs = font ? LayOut(*font) : std::nullopt;
    if (!glyphs)
        return FontState::Unreadable;
    const auto build = [&] { return font->MakeMesh(*glyphs, m_depth); };
    // These values and the text are what the mesh depends on; a further input would have to join
    // them, or objects that differ could share a wire. The z offset is absent because LayOut
    // passes 0 for it.
    ShareWire({static_cast<double>(font->GetNumber()), m_depth, m_offset.x, m_offset.y}, build, m_text);
    return FontState::Ready;
}

std::string TrueType::FindFont() const
{
    return GetDocument().GetContext().files.ResolveFile(FileKind::TrueTypeFont, m_fontFile);
}

std::optional<std::vector<PlacedGlyph>> TrueType::LayOut(TextFont& font) const
{
    return TtfLayoutText(font.GetFile(), ToSettableCharacters(m_text), {m_offset.x, m_offset.y, 0.0});
}

// The layout runs over the whole text and each glyph is then meshed alone, so the letters keep
// their places in the line.
std::vector<MeshData> TrueType::MakeLetters() const
{
    std::vector<MeshData> letters;
    TextFont* font = m_fontState == FontState::Ready ? GetDocument().GetFontLibrary().Get(FindFont()) : nullptr;
    if (const auto glyphs = font ? LayOut(*font) : std::nullopt)
        for (const PlacedGlyph& glyph : *glyphs)
            letters.push_back(font->MakeMesh({&glyph, 1}, m_depth));
    return letters;
}

void TrueType::CollectResources(ResourceTable& resources) const
{
    Object::CollectResources(resources);
    if (!m_fontFile.empty())
        resources.emplace(m_fontFile, FileKind::TrueTypeFont);
}

void TrueType::Save(RecordWriter& out) const
{
    Object::Save(out);
    out.Write(m_depth, m_offset, m_fontFile, m_text);
    out.WriteBits(m_remap);
}

void TrueType::Load(RecordReader& in)
{
    Object::Load(in);
    in.Read(m_depth, m_offset, m_fontFile, m_text);
    // Records up to version 72 have no such bits, and reading them would take bytes of whatever
    // follows. The flag then keeps its value.
    if (in.GetVersion() > kLastVersionWithoutRemap)
        in.ReadBits(m_remap);
}

} // namespace zelto
