#pragma once

#include "imaging/color/ColorSpaces.h"

#include <string>
#include <string_view>

namespace zelto {

class Stream;

/// The color of a node, with the ranges in which the editor offers it.
struct CTexColor : RgbftColor {
    CTexColor() : RgbftColor{1, 1, 1, 1, 1} {}
    explicit CTexColor(const RgbftColor& color) : RgbftColor(color) {}

    double colorMin = 0;
    double colorMax = 1;
    double filterTransmitMin = 0;
    double filterTransmitMax = 1;

    void Read(Stream& stream);
    void Write(Stream& stream) const;
    /// "keyword rgb <...>", with filter and transmit where they differ from the prototype's.
    std::string ToPOV(std::string_view keyword, const RgbftColor& prototype) const;
};

} // namespace zelto
