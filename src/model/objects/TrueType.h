#pragma once

#include "model/Object.h"

namespace zelto {

class TextFont;
struct PlacedGlyph;

/// A line of text in a TrueType font, extruded along z. The font's em is one unit.
class TrueType final : public Object {
public:
    enum class FontState { Ready, Unnamed, Missing, Unreadable };

    explicit TrueType(CZeltoDoc& document);

    /// A path, or a name to be found along the search path of fonts.
    const std::string& GetFontFile() const { return m_fontFile; }
    /// False, and no change, when a scene file could not hold the name.
    bool SetFontFile(std::string name);
    /// As of the last `InitWire`. Unless it is ready the wire is empty.
    FontState GetFontState() const { return m_fontState; }
    /// What the wire consists of. With a negative offset they overlap, as those of written hands do.
    std::vector<MeshData> MakeLetters() const;

    const std::string& GetText() const { return m_text; }
    /// Cut to what a scene file holds.
    void SetText(std::string_view text);
    double GetDepth() const { return m_depth; }
    void SetDepth(double depth) { m_depth = depth; }
    /// Added to the pen after each character; z is only stored.
    const Vector3& GetOffset() const { return m_offset; }
    void SetOffset(const Vector3& offset) { m_offset = offset; }
    /// The export sends the characters through the program's character mapping.
    bool GetRemap() const { return m_remap; }
    void SetRemap(bool on) { m_remap = on; }

    void Accept(Visitor& visitor) override;
    std::unique_ptr<Object> Copy() const override;
    void InitWire() override;
    void CollectResources(ResourceTable& resources) const override;
    void Save(RecordWriter& out) const override;
    void Load(RecordReader& in) override;

private:
    FontState SetInFont();
    std::string FindFont() const;
    std::optional<std::vector<PlacedGlyph>> LayOut(TextFont& font) const;

    std::string m_fontFile = "Arial.ttf";
    std::string m_text = "Text";
    double m_depth = 1.0;
    Vector3 m_offset;
    bool m_remap = false;
    FontState m_fontState = FontState::Missing;
};

} // namespace zelto
