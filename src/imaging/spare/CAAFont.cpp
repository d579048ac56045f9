/*
 * Loads an anti-aliased font in the constructor and keeps all its glyphs in memory. `Read` takes
 * the magic, name, numbers, kerning pairs and glyphs in the order of the file and stops at the
 * first failure, which shows in the status. After that the glyph questions go through `GetGlyph`,
 * which depends on the character last selected.
 */
#include "imaging/spare/CAAFont.h"

#include "foundation/files/Stream.h"

#include <QByteArray>

#include <algorithm>

namespace zelto {

namespace {

constexpr char kMagic[] = "STFT";
constexpr int kMagicBytes = 4;
constexpr int kLongestName = 255;
constexpr int kKerningPairBytes = 6;
constexpr int kQuarters = 4;

template <class... Numbers>
bool ReadNumbers(Stream& stream, Numbers&... numbers)
{
    // The fold reads from left to right and stops at the first failure, so the order of the
    // arguments is the order in the file.
    return (stream.ReadInt16(numbers) && ...);
}

} // namespace

CAAFont::CAAFont(const std::string& path)
{
    // The sizes of the buffers come from the file; running out of memory becomes a status instead
    // of leaving the constructor as an exception.
    try {
        Stream stream;
        m_status = stream.Open(path, StreamMode::ReadBinary) ? Read(stream) : FontStatus::CannotOpen;
    } catch (const std::bad_alloc&) {
        m_status = FontStatus::OutOfMemory;
    }
}

FontStatus CAAFont::Read(Stream& stream)
{
    char magic[kMagicBytes] = {};
    if (!stream.Read(magic, kMagicBytes))
        return FontStatus::Damaged;
    if (qstrnicmp(magic, kMagic, kMagicBytes) != 0)
        return FontStatus::NotAFont;

    int lastCode = 0, pairs = 0;
    // `lastCode` is inclusive, so a first code of 32 with a last code of 31 is a valid font
    // without glyphs.
    bool whole = ReadName(stream) &&
                 ReadNumbers(stream, m_headerValues[0], m_firstCode, lastCode, m_headerValues[1], m_ascent, m_descent,
                             m_properties[0], m_properties[1], pairs) &&
                 m_firstCode >= 0 && lastCode >= m_firstCode - 1 && ReadKerning(stream, pairs);
    // No glyph is ever skipped, so in a damaged font the index of those kept still matches their
    // code.
    for (int code = m_firstCode; whole && code <= lastCode; ++code)
        whole = ReadGlyph(stream);
    return whole ? FontStatus::Ok : FontStatus::Damaged;
}

bool CAAFont::ReadName(Stream& stream)
{
    int length = 0;
    if (!ReadNumbers(stream, length) || length < 0 || length > kLongestName)
        return false;
    m_name.resize(length);
    return stream.Read(m_name.data(), length);
}

bool CAAFont::ReadKerning(Stream& stream, int count)
{
    // Tested before `resize`, where a negative count would turn into a huge size.
    if (count < 0 || !stream.CheckCount(count, kKerningPairBytes))
        return false;
    m_kerning.resize(count);
    return std::ranges::all_of(
        m_kerning, [&](KerningPair& pair) { return ReadNumbers(stream, pair.first, pair.second, pair.amount); });
}

bool CAAFont::ReadGlyph(Stream& stream)
{
    Glyph glyph;
    // The signs are tested before the product, because two negative sizes would give a positive
    // one.
    if (!ReadNumbers(stream, glyph.width, glyph.height, glyph.valueA, glyph.valueB, glyph.advance) || glyph.width < 0 ||
        glyph.height < 0 || !stream.CheckCount(glyph.width * glyph.height, 1))
        return false;
    glyph.coverage.resize(glyph.width * glyph.height);
    if (!glyph.coverage.empty() && !stream.Read(glyph.coverage.data(), std::ssize(glyph.coverage)))
        return false;
    m_glyphs.push_back(std::move(glyph));
    return true;
}

const CAAFont::Glyph& CAAFont::GetGlyph() const
{
    static const Glyph kEmpty;
    // With a first code of 32, code 65 is glyph 33. `kNoChar` always gives a negative index and so
    // the empty glyph.
    const int index = m_current - m_firstCode;
    return index >= 0 && index < std::ssize(m_glyphs) ? m_glyphs[index] : kEmpty;
}

void CAAFont::GetCharSize(int& width, int& height) const
{
    width = GetGlyph().width;
    height = GetGlyph().height;
}

int CAAFont::GetAdvance(int nextCode) const
{
    // Both parts are cut to whole pixels separately: an advance of 25 with a kerning of -3 gives 6
    // + 0, not 22 / 4 = 5.
    return GetGlyph().advance / kQuarters + (uint8_t(nextCode) != 0 ? GetKerning(m_current, nextCode) : 0);
}

int CAAFont::GetKerning(int firstCode, int secondCode) const
{
    const auto pair = std::ranges::find_if(m_kerning, [=](const KerningPair& each) {
        return each.first == uint8_t(firstCode) && each.second == uint8_t(secondCode);
    });
    // The first matching pair wins, and nothing is kerned towards a space.
    return pair == m_kerning.end() || uint8_t(secondCode) == ' ' ? 0 : pair->amount / kQuarters;
}

const uint8_t* CAAFont::GetCharBits() const
{
    return GetGlyph().coverage.empty() ? nullptr : GetGlyph().coverage.data();
}

FontStatus CAAFontHolder::Load(const std::string& path)
{
    // Frees the old font before the new one is read, so pointers from `GetFont` end here. A font
    // that failed to load is still held, with its status.
    m_font.reset();
    m_font.reset(new (std::nothrow) CAAFont(path));
    return m_font ? m_font->GetStatus() : FontStatus::OutOfMemory;
}

} // namespace zelto
