#pragma once

#include "imaging/color/CColorModel.h"

#include <vector>

namespace zelto {

class Stream;

/// A color at a place between 0 and 1.
class ColorMapEntry : public CColorModel {
public:
    ColorMapEntry(const RgbftColor& color, double position) : CColorModel(color), m_position(position) {}

    double GetPosition() const { return m_position; }
    void SetPosition(double position) { m_position = position; }
    bool IsEqual(const ColorMapEntry& other) const;

private:
    double m_position;
};

/// A gradient. Whoever changes the entries keeps their positions ascending.
struct ColorMap {
    std::vector<ColorMapEntry> entries{{{0, 0, 0}, 0.0}, {{1, 1, 1}, 1.0}};
    /// The ranges that an editor offers; they are stored, but neither enforced nor compared.
    double maxRGB = 1;
    double minRGB = 0;
    double maxFilterTransmit = 1;
    double minFilterTransmit = 0;

    int GetCount() const { return int(entries.size()); }
    /// Counts from 1.
    const ColorMapEntry& GetAt(int n) const { return entries.at(n - 1); }
    bool IsEqual(const ColorMap& other) const;

    bool Load(Stream& stream);
    bool Save(Stream& stream) const;
};

/// `from` at a share of 0, `to` at 1.
RgbftColor MixColors(const RgbftColor& from, const RgbftColor& to, double share);

} // namespace zelto
