#include "views/opengl/OpenGLSetup.h"

#include "foundation/Log.h"
#include "foundation/settings/RegistryKey.h"

#include <QOpenGLContext>

#include <algorithm>

namespace zelto {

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

void LogDriverInformation()
{
    static bool written = false;
    if (!ErrorLogEnabled || std::exchange(written, true))
        return;
    const auto text = [](GLenum name) { return QByteArray(reinterpret_cast<const char*>(glGetString(name))); };
    ErrorLog("OpenGL Driver Information\n-----------");
    ErrorLog("  Vendor     : {}", text(GL_VENDOR).constData());
    ErrorLog("  Renderer   : {} V{}", text(GL_RENDERER).constData(), text(GL_VERSION).constData());
    ErrorLog("  Extensions : ");
    for (const QByteArray& extension : text(GL_EXTENSIONS).split(' ')) {
        if (!extension.isEmpty())
            ErrorLog("               {}", extension.constData());
    }
    ErrorLog("-----------");
}

} // namespace zelto
