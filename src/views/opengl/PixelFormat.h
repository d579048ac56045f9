#pragma once

#include <optional>
#include <span>
#include <string>

namespace zelto {

/// One kind of frame buffer that a display offers, or that a pane asks for. A display's formats count from 1.
struct PixelFormat {
    bool drawsToWindow = true;
    bool drawsToBitmap = false;
    bool supportsOpenGL = true;
    bool generic = false; ///< Drawn without a graphics card.
    bool doubleBuffered = true;
    bool stereo = false;
    bool rgba = true;

    int colorBits = 24;
    int redBits = 8, greenBits = 8, blueBits = 8, alphaBits = 0;
    int redShift = 16, greenShift = 8, blueShift = 0, alphaShift = 0;
    int accumRedBits = 0, accumGreenBits = 0, accumBlueBits = 0, accumAlphaBits = 0;
    int depthBits = 24;
    int stencilBits = 0;
    int auxBuffers = 0;
    int layerType = 0;

    /// What the panes ask for on a display of that depth, with the overrides of the settings store.
    static PixelFormat Requested(int displayBits);
    /// Several lines for the error log.
    std::string Describe() const;
};

/// The number of the best format with that many color bits, of equals the last; 0 when none will do. A graphics card
/// beats software, two buffers beat one, and from 16 bits on a shallow depth buffer beats a deep one.
int ChoosePixelFormatByScore(std::span<const PixelFormat> formats, int colorBits, bool softwareOnly);

/// The format that the settings store forces, else for software drawing the best of the display's, else the request.
/// Nothing when the forced one does not exist. With `trace` the error log gets all formats and the choice.
std::optional<PixelFormat> SelectPixelFormat(std::span<const PixelFormat> formats, int displayBits, bool softwareOnly,
                                             bool trace);

} // namespace zelto
