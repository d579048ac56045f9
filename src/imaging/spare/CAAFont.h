#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

namespace zelto {

class Stream;

enum class FontStatus { Ok = 0, CannotOpen = -5, NotAFont = -6, Damaged = -7, OutOfMemory = -8 };

/// A font of glyphs with one byte of coverage a pixel. The questions about a glyph are about the selected one.
class CFontFace {
public:
    virtual ~CFontFace() = default;

    FontStatus GetStatus() const { return m_status; }
    /// Two numbers of the font's file that mean nothing here.
    const std::array<int, 2>& GetProperties() const { return m_properties; }

    virtual int GetHeight() const = 0;
    virtual int GetAscent() const = 0;
    /// Only the low byte of a code counts. A character that the font lacks has an empty glyph.
    virtual void SelectChar(int code) = 0;
    virtual void GetCharSize(int& width, int& height) const = 0;
    virtual int GetGlyphValueA() const = 0;
    virtual int GetGlyphValueB() const = 0;
    /// In pixels, with the kerning towards the next character unless that is 0.
    virtual int GetAdvance(int nextCode) const = 0;
    virtual int GetKerning(int firstCode, int secondCode) const = 0;
    /// Null for an empty glyph.
    virtual const uint8_t* GetCharBits() const = 0;
    virtual void Deselect() = 0;

protected:
    FontStatus m_status = FontStatus::Ok;
    std::array<int, 2> m_properties{};
};

/// An anti-aliased font from an "STFT" file. Of a damaged file it keeps the glyphs that were whole.
class CAAFont final : public CFontFace {
public:
    explicit CAAFont(const std::string& path);

    const std::string& GetName() const { return m_name; }

    int GetHeight() const override { return m_ascent + m_descent; }
    int GetAscent() const override { return m_ascent; }
    void SelectChar(int code) override { m_current = uint8_t(code); }
    void GetCharSize(int& width, int& height) const override;
    int GetGlyphValueA() const override { return GetGlyph().valueA; }
    int GetGlyphValueB() const override { return GetGlyph().valueB; }
    int GetAdvance(int nextCode) const override;
    int GetKerning(int firstCode, int secondCode) const override;
    const uint8_t* GetCharBits() const override;
    void Deselect() override { m_current = kNoChar; }

private:
    static constexpr int kNoChar = -1;

    // Advances and kerning amounts are in quarter pixels.
    struct Glyph {
        int width = 0;
        int height = 0;
        int valueA = 0;
        int valueB = 0;
        int advance = 0;
        std::vector<uint8_t> coverage;
    };
    struct KerningPair {
        int first = 0;
        int second = 0;
        int amount = 0;
    };

    FontStatus Read(Stream& stream);
    bool ReadName(Stream& stream);
    bool ReadKerning(Stream& stream, int count);
    bool ReadGlyph(Stream& stream);
    const Glyph& GetGlyph() const;

    std::string m_name;
    int m_firstCode = 0;
    int m_ascent = 0;
    int m_descent = 0;
    std::array<int, 2> m_headerValues{};
    std::vector<KerningPair> m_kerning;
    std::vector<Glyph> m_glyphs;
    int m_current = kNoChar;
};

/// Owns one font, and replaces it on request.
class CAAFontHolder {
public:
    CAAFontHolder() = default;
    explicit CAAFontHolder(const std::string& path) { Load(path); }

    FontStatus Load(const std::string& path);
    /// Null before the first `Load`.
    CFontFace* GetFont() const { return m_font.get(); }

private:
    std::unique_ptr<CFontFace> m_font;
};

} // namespace zelto
