/*
 * Opens OpenGL and EGL at run time. Members of a derived class call Find while it is built, and
 * IsUsable then judges the library as a whole.
 */
#include "renderer/devices/GraphicsLibraries.h"

#include "renderer/support/DebugOutput.h"

#include <dlfcn.h>
#include <string>

namespace vextral {

LoadedLibrary::LoadedLibrary(const char* name)
    : m_name(name), m_handle(dlopen(name, RTLD_NOW | RTLD_LOCAL)), m_isComplete(m_handle != nullptr)
{
}

LoadedLibrary::Symbol LoadedLibrary::Find(const char* function)
{
    void* address = m_handle ? dlsym(m_handle, function) : nullptr;
    // One missing function spoils the library for good, even if later ones are found.
    m_isComplete = m_isComplete && address;
    return {address};
}

bool LoadedLibrary::IsUsable() const
{
    if (!m_isComplete)
        ReportError(std::string("Cannot load ") + m_name);
    return m_isComplete;
}

const OpenGLFunctions* OpenGLFunctions::Get()
{
    // Loaded once, at the first call; a failure is not retried, but reported at each call.
    static const OpenGLFunctions functions("libOpenGL.so.0");
    return functions.IsUsable() ? &functions : nullptr;
}

const EglFunctions* EglFunctions::Get()
{
    static const EglFunctions functions("libEGL.so.1");
    return functions.IsUsable() ? &functions : nullptr;
}

} // namespace vextral
