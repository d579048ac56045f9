/*
 * Chooses the surface format of a pane and reports on the OpenGL driver. A format picked from the
 * display's list is translated into Qt's terms and set on the widget. What reads driver texts
 * needs a current context.
 */
#include "views/opengl/OpenGLSetup.h"

#include "foundation/log/Log.h"
#include "views/opengl/glx/DisplayFormats.h"

#include <QOpenGLContext>
#include <QOpenGLWidget>
#include <QScreen>

namespace zelto {
namespace {

// A null answer from OpenGL becomes an empty text, as QByteArray accepts a null pointer.
QByteArray DriverText(GLenum name)
{
    return reinterpret_cast<const char*>(glGetString(name));
}

QSurfaceFormat ToSurfaceFormat(const PixelFormat& pixels)
{
    QSurfaceFormat format;
    format.setRenderableType(QSurfaceFormat::OpenGL);
    // A core profile would lack the matrix and attribute stacks that the drawing code uses.
    format.setProfile(QSurfaceFormat::CompatibilityProfile);
    format.setRedBufferSize(pixels.redBits);
    format.setGreenBufferSize(pixels.greenBits);
    format.setBlueBufferSize(pixels.blueBits);
    format.setDepthBufferSize(pixels.depthBits);
    return format;
}

} // namespace

DriverInformation DriverInformation::OfCurrentContext()
{
    return {DriverText(GL_VENDOR), DriverText(GL_RENDERER) + " V" + DriverText(GL_VERSION),
            QString(DriverText(GL_EXTENSIONS)).simplified().split(' ', Qt::SkipEmptyParts)};
}

QSurfaceFormat GetPaneFormat()
{
    return ToSurfaceFormat(PixelFormat::Requested(PixelFormat().colorBits));
}

// Returns false and leaves the pane's format alone if none can be selected. Qt ignores a format
// set after the widget has been initialized, so this must come before it is first shown.
bool SetWindowPixelFormat(QOpenGLWidget& pane, bool softwareOnly)
{
    constexpr int kSamples = 4;
    static bool traced = false;
    static const std::vector<PixelFormat> formats = ListDisplayFormats(); // hundreds, and slow to ask for
    // The flag is touched only while the log is enabled, so a call without the log does not use up
    // the single trace.
    const std::optional<PixelFormat> pixels = SelectPixelFormat(formats, pane.screen()->depth(), softwareOnly,
                                                                ErrorLogEnabled && !std::exchange(traced, true));
    if (!pixels)
        return false;
    QSurfaceFormat format = ToSurfaceFormat(*pixels);
    format.setSamples(kSamples);
    pane.setFormat(format);
    return true;
}

bool IsSoftwareRenderer()
{
    const QByteArray renderer = DriverText(GL_RENDERER);
    // These are the names by which Mesa's software rasterizers report themselves.
    return renderer.contains("llvmpipe") || renderer.contains("softpipe");
}

void LogDriverInformation()
{
    static bool written = false;
    // With the log disabled the flag stays unset, so a later call can still write the report once.
    if (!ErrorLogEnabled || std::exchange(written, true))
        return;
    ErrorLog("OpenGL Driver Information\n-----------");
    const DriverInformation driver = DriverInformation::OfCurrentContext();
    ErrorLog("  Vendor     : {}", driver.vendor.toStdString());
    ErrorLog("  Renderer   : {}", driver.renderer.toStdString());
    ErrorLog("  Extensions : ");
    for (const QString& extension : driver.extensions)
        ErrorLog("               {}", extension.toStdString());
    ErrorLog("-----------");
}

} // namespace zelto
