#include "views/opengl/OpenGLSetup.h"

#include "foundation/log/Log.h"
#include "foundation/settings/RegistryKey.h"

#include <QOpenGLContext>

#include <algorithm>

namespace zelto {
namespace {

QByteArray DriverText(GLenum name)
{
    return reinterpret_cast<const char*>(glGetString(name));
}

} // namespace

DriverInformation DriverInformation::OfCurrentContext()
{
    return {DriverText(GL_VENDOR), DriverText(GL_RENDERER) + " V" + DriverText(GL_VERSION),
            QString(DriverText(GL_EXTENSIONS)).simplified().split(' ', Qt::SkipEmptyParts)};
}

QSurfaceFormat GetPaneFormat()
{
    RegistryKey config;
    const bool stored = config.Open(RegistryKeyPath("Config"));
    const auto bits = [&](std::string_view name, int value) {
        if (stored)
            config.ReadDword(name, value);
        return std::clamp(value, 0, 32);
    };

    QSurfaceFormat format;
    format.setRenderableType(QSurfaceFormat::OpenGL);
    format.setProfile(QSurfaceFormat::CompatibilityProfile);
    format.setRedBufferSize(bits("OpenGL RedBits", 8));
    format.setGreenBufferSize(bits("OpenGL GreenBits", 8));
    format.setBlueBufferSize(bits("OpenGL BlueBits", 8));
    format.setDepthBufferSize(bits("OpenGL DepthBits", 24));
    return format;
}

bool IsSoftwareRenderer()
{
    const QByteArray renderer = DriverText(GL_RENDERER);
    return renderer.contains("llvmpipe") || renderer.contains("softpipe");
}

void LogDriverInformation()
{
    static bool written = false;
    if (!ErrorLogEnabled || std::exchange(written, true))
        return;
    const QSurfaceFormat format = QOpenGLContext::currentContext()->format();
    ErrorLog("------------Pixel format");
    ErrorLog("  RedBits   : {:2}\n  GreenBits : {:2}\n  BlueBits  : {:2}", format.redBufferSize(),
             format.greenBufferSize(), format.blueBufferSize());
    ErrorLog("DepthBits   : {:2}\nStencilBits : {:2}", format.depthBufferSize(), format.stencilBufferSize());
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
