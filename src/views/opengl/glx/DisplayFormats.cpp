// Alone in its folder: the macros of the X headers must reach no other file.

#include "views/opengl/glx/DisplayFormats.h"

#include <QGuiApplication>

#include <bit>

#include <GL/glx.h>

namespace zelto {
namespace {

// Attributes whose number can be copied as it is; those that need a bit test or a sum are handled
// in `FormatOf`.
constexpr std::pair<int, int PixelFormat::*> kGlxNumbers[] = {
    {GLX_RED_SIZE, &PixelFormat::redBits},
    {GLX_GREEN_SIZE, &PixelFormat::greenBits},
    {GLX_BLUE_SIZE, &PixelFormat::blueBits},
    {GLX_ALPHA_SIZE, &PixelFormat::alphaBits},
    {GLX_ACCUM_RED_SIZE, &PixelFormat::accumRedBits},
    {GLX_ACCUM_GREEN_SIZE, &PixelFormat::accumGreenBits},
    {GLX_ACCUM_BLUE_SIZE, &PixelFormat::accumBlueBits},
    {GLX_ACCUM_ALPHA_SIZE, &PixelFormat::accumAlphaBits},
    {GLX_DEPTH_SIZE, &PixelFormat::depthBits},
    {GLX_STENCIL_SIZE, &PixelFormat::stencilBits},
    {GLX_AUX_BUFFERS, &PixelFormat::auxBuffers},
    {GLX_LEVEL, &PixelFormat::layerType},
};

PixelFormat FormatOf(Display* display, GLXFBConfig config)
{
    const auto get = [&](int attribute) {
        // An attribute that cannot be read counts as 0.
        int value = 0;
        glXGetFBConfigAttrib(display, config, attribute, &value);
        return value;
    };

    PixelFormat format;
    format.drawsToWindow = get(GLX_DRAWABLE_TYPE) & GLX_WINDOW_BIT;
    format.drawsToBitmap = get(GLX_DRAWABLE_TYPE) & GLX_PIXMAP_BIT;
    // This comes from the environment and not from the configuration, so all formats of one
    // listing get the same mark.
    format.generic = qEnvironmentVariableIsSet("LIBGL_ALWAYS_SOFTWARE");
    format.doubleBuffered = get(GLX_DOUBLEBUFFER);
    format.stereo = get(GLX_STEREO);
    format.rgba = get(GLX_RENDER_TYPE) & GLX_RGBA_BIT;
    for (const auto& [attribute, member] : kGlxNumbers)
        format.*member = get(attribute);
    // Alpha is left out, so 8 bits each of red, green, blue and alpha give 24, the number that
    // `ScoreOf` compares with the display's depth. Alpha is then taken to lie above the colors, at
    // a shift of 24.
    format.colorBits = format.redBits + format.greenBits + format.blueBits;
    format.alphaShift = format.alphaBits > 0 ? format.colorBits : 0;
    // The shift is the number of zero bits below the mask: 0xFF0000 gives 16. A configuration
    // without a visual keeps the default shifts of 16, 8 and 0. The visual belongs to the caller
    // and must be freed.
    if (XVisualInfo* visual = glXGetVisualFromFBConfig(display, config)) {
        format.redShift = std::countr_zero(visual->red_mask);
        format.greenShift = std::countr_zero(visual->green_mask);
        format.blueShift = std::countr_zero(visual->blue_mask);
        XFree(visual);
    }
    return format;
}

} // namespace

std::vector<PixelFormat> ListDisplayFormats()
{
    const auto* x11 = qGuiApp->nativeInterface<QNativeInterface::QX11Application>();
    Display* display = x11 ? x11->display() : nullptr;
    int count = 0;
    // Without an X display, or when GLX returns nothing, the list is empty, and
    // `SelectPixelFormat` then passes over a forced number.
    GLXFBConfig* configs = display ? glXGetFBConfigs(display, DefaultScreen(display), &count) : nullptr;
    if (!configs)
        return {};

    std::vector<PixelFormat> formats;
    // The order must be kept, as a format's number is its place in this list plus one.
    for (const GLXFBConfig config : std::span(configs, count))
        formats.push_back(FormatOf(display, config));
    XFree(configs);
    return formats;
}

} // namespace zelto
