/*
 * Gives the caller's EGL surface an OpenGL context and takes it away again. Creation finds the
 * surface's own configuration, builds a context for it and makes that current; the record carries
 * the result to the release.
 */
#include "renderer/devices/EglContext.h"

#include "renderer/devices/GraphicsLibraries.h"
#include "renderer/support/DebugOutput.h"

#include <string>

namespace vextral {
namespace {

/// The format that the surface has already; null when it cannot be found.
EGLConfig SetupPixelFormat(const EglFunctions& egl, const DeviceRecord& record)
{
    // The query writes the surface's configuration number over the 0, and the search then asks for
    // exactly that number. Hence the query must come first.
    EGLint wanted[] = {EGL_CONFIG_ID, 0, EGL_NONE}, found = 0;
    EGLConfig config = nullptr;
    if (egl.eglQuerySurface(record.display, record.surface, EGL_CONFIG_ID, &wanted[1]) &&
        egl.eglChooseConfig(record.display, wanted, &config, 1, &found) && found == 1)
        return config;
    ReportError("ChoosePixelFormat failed");
    return nullptr;
}

EGLContext MakeCurrentContext(const EglFunctions& egl, const DeviceRecord& record, EGLConfig config)
{
    // EGL creates contexts for the API bound at that time, so this comes first.
    if (egl.eglBindAPI(EGL_OPENGL_API)) {
        if (EGLContext context = egl.eglCreateContext(record.display, config, EGL_NO_CONTEXT, nullptr)) {
            if (egl.eglMakeCurrent(record.display, record.surface, record.surface, context))
                return context;
            // A context that cannot be made current would otherwise be lost, as only null is
            // returned.
            egl.eglDestroyContext(record.display, context);
        }
    }
    const auto bits = [&](EGLint attribute) {
        EGLint value = 0;
        egl.eglGetConfigAttrib(record.display, config, attribute, &value);
        return std::to_string(value);
    };
    ReportError("SetPix failed, Type: 0, Flags: 28, CBits: " + bits(EGL_BUFFER_SIZE) +
                ", DBits: " + bits(EGL_DEPTH_SIZE));
    return nullptr;
}

} // namespace

bool CreateGLContext(DeviceRecord& record)
{
    const EglFunctions* egl = EglFunctions::Get();
    const EGLConfig config = egl ? SetupPixelFormat(*egl, record) : nullptr;
    record.context = config ? MakeCurrentContext(*egl, record, config) : nullptr;
    // Makes a later ReleaseGLContext do nothing. On success the flag keeps the caller's value.
    if (!record.context)
        record.owns_context = 0;
    return record.context;
}

void ReleaseGLContext(DeviceRecord& record)
{
    if (record.owns_context != 1)
        return;
    const EglFunctions& egl = *EglFunctions::Get();
    // EGL puts off destroying a context while it is current, so it is released first.
    egl.eglMakeCurrent(record.display, EGL_NO_SURFACE, EGL_NO_SURFACE, EGL_NO_CONTEXT);
    egl.eglDestroyContext(record.display, record.context);
    record.context = nullptr;
}

} // namespace vextral
