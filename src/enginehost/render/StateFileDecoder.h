#pragma once

#include <string>
#include <string_view>

namespace zelto {

class DisplayCurve;
class RowAssembler;

/// Reads the pixels out of povray's state file while that grows.
class StateFileDecoder {
public:
    StateFileDecoder(const DisplayCurve& curve, RowAssembler& rows);

    /// Takes the next bytes of the file, cut anywhere. What makes no sense yields no pixels.
    void Feed(std::string_view bytes);

private:
    void DecodeBody(std::string_view body);
    void PutPixel(int x, int y, const char* floats);

    const DisplayCurve& m_curve;
    RowAssembler& m_rows;
    std::string m_pending;
    std::size_t m_toSkip;
};

} // namespace zelto
