/*
 * Settles which frame buffer format a pane asks for. The choice falls through three stages: a
 * format number forced by the settings store, then for software drawing the display's best-scoring
 * format, then a request made of defaults, the display's depth and the store's overrides. Format
 * numbers count from 1, so each access to the list subtracts one and 0 is free to mean none. The
 * settings are read afresh at each call, and nothing is kept between calls.
 */
#include "views/opengl/PixelFormat.h"

#include "foundation/log/Log.h"
#include "foundation/settings/RegistryKey.h"

#include <algorithm>
#include <cerrno>

namespace zelto {
namespace {

// Pointers to members let one loop in `Requested` serve all of these, so a further override needs
// only an entry here.
constexpr std::pair<const char*, int PixelFormat::*> kFormatOverrides[] = {
    {"OpenGL ColorBits", &PixelFormat::colorBits}, {"OpenGL DepthBits", &PixelFormat::depthBits},
    {"OpenGL RedBits", &PixelFormat::redBits},     {"OpenGL RedShift", &PixelFormat::redShift},
    {"OpenGL GreenBits", &PixelFormat::greenBits}, {"OpenGL GreenShift", &PixelFormat::greenShift},
    {"OpenGL BlueBits", &PixelFormat::blueBits},   {"OpenGL BlueShift", &PixelFormat::blueShift},
};

// The value passed in doubles as the default: it comes back unchanged when the key cannot be
// opened.
int ReadFormatSetting(std::string_view name, int value)
{
    if (RegistryKey config; config.Open(RegistryKeyPath("Config")))
        config.ReadDword(name, value);
    return value;
}

// 0 marks a format that will not do; a usable one gets at least 1. The weights keep their rank at
// usual depths: with 24 depth bits and two buffers a card's format gets 512 + 104 + 1024 = 1640,
// with one buffer 1129, and a software format with two buffers 616. With 16 depth bits the first
// would get 1648; from 9 to 15 bits depth adds nothing.
int ScoreOf(const PixelFormat& format, int colorBits, bool softwareOnly)
{
    if (format.colorBits != colorBits || !format.supportsOpenGL || !format.drawsToWindow || format.depthBits <= 8 ||
        !format.rgba || (softwareOnly && !format.generic))
        return 0;
    return (format.doubleBuffered ? 512 : 1) + (format.depthBits >= 16 ? 128 - format.depthBits : 0) +
           (format.generic ? 0 : 1024);
}

} // namespace

PixelFormat PixelFormat::Requested(int displayBits)
{
    PixelFormat request{.colorBits = displayBits};
    // Each of these numbers ends between 0 and 32, the display's own depth included: -1 becomes 0
    // and 64 becomes 32.
    for (const auto& [name, member] : kFormatOverrides)
        request.*member = std::clamp(ReadFormatSetting(name, request.*member), 0, 32);
    return request;
}

std::string PixelFormat::Describe() const
{
    const std::pair<const char*, bool> flags[] = {
        {"PFD_DRAW_TO_WINDOW", drawsToWindow},
        {"PFD_DRAW_TO_BITMAP", drawsToBitmap},
        {"PFD_SUPPORT_OPENGL", supportsOpenGL},
        {"PFD_GENERIC_FORMAT", generic},
        {"PFD_DOUBLEBUFFER", doubleBuffered},
        {"PFD_STEREO", stereo},
        {"PFD_TYPE_RGBA", rgba},
    };
    // The struct holds only the four parts of the accumulation buffer, so their total is summed
    // here. Two leading spaces set the parts off below their total.
    const std::pair<const char*, int> numbers[] = {
        {"ColorBits", colorBits},      {"  RedBits", redBits},
        {"  GreenBits", greenBits},    {"  BlueBits", blueBits},
        {"RedShift", redShift},        {"GreenShift", greenShift},
        {"BlueShift", blueShift},      {"AlphaBits", alphaBits},
        {"AlphaShift", alphaShift},    {"AccumBits", accumRedBits + accumGreenBits + accumBlueBits + accumAlphaBits},
        {"  RedBits", accumRedBits},   {"  GreenBits", accumGreenBits},
        {"  BlueBits", accumBlueBits}, {"  AlphaBits", accumAlphaBits},
        {"DepthBits", depthBits},      {"StencilBits", stencilBits},
        {"AuxBuffers", auxBuffers},    {"LayerType", layerType},
    };

    std::string text = "Flags       : ";
    for (const auto& [name, isSet] : flags) {
        if (isSet)
            text += fmt::format("\n              {}", name);
    }
    for (const auto& [name, number] : numbers)
        text += fmt::format("\n{:<12}: {:2}", name, number);
    return text;
}

int ChoosePixelFormatByScore(std::span<const PixelFormat> formats, int colorBits, bool softwareOnly)
{
    int best = 0, bestScore = 0;
    // Counting down with a strict comparison lets the lowest number win only by a higher score: if
    // formats 3 and 7 both get 1640, 7 stays. A score of 0 never beats the initial 0, so unusable
    // formats leave the result at 0.
    for (int number = int(formats.size()); number > 0; --number) {
        if (const int score = ScoreOf(formats[number - 1], colorBits, softwareOnly); score > bestScore) {
            best = number;
            bestScore = score;
        }
    }
    return best;
}

std::optional<PixelFormat> SelectPixelFormat(std::span<const PixelFormat> formats, int displayBits, bool softwareOnly,
                                             bool trace)
{
    for (int number = 1; trace && number <= std::ssize(formats); ++number)
        ErrorLog("------------Pixel format {}\n{}", number, formats[number - 1].Describe());

    // Where the display lists no formats, a number means nothing.
    if (const int forced = ReadFormatSetting("OpenGL ForcePixelFormat", 0); forced != 0 && !formats.empty()) {
        // With 40 formats, 1 to 40 are accepted; -1 or 41 ends the selection with nothing instead
        // of falling back to the request.
        if (forced < 0 || forced > std::ssize(formats)) {
            ErrorLog("OpenGL: DescribeFormat({}) failed. LastError : 0x{:08X}\n", forced, EINVAL);
            return std::nullopt;
        }
        if (trace)
            ErrorLog("------------ Using forced Pixel format {}\n{}\n------------", forced,
                     formats[forced - 1].Describe());
        return formats[forced - 1];
    }

    const PixelFormat request = PixelFormat::Requested(displayBits);
    if (trace)
        ErrorLog("------------Choosing this Pixel format\n{}\n------------", request.Describe());
    // 0 stands both for a score that was not asked for and for no usable format; either way the
    // request goes out. The score compares with the display's own depth, so an override of the
    // color bits has no say in it.
    const int best = softwareOnly ? ChoosePixelFormatByScore(formats, displayBits, true) : 0;
    if (best == 0)
        return request;
    if (trace)
        ErrorLog("... which is mode {}", best);
    return formats[best - 1];
}

} // namespace zelto
