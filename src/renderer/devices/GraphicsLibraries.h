#pragma once

// OpenGL and EGL, loaded when they are first asked for and never unloaded: a caller who only traces needs neither.

#define EGL_NO_X11
#include <EGL/egl.h>
#include <GL/gl.h>

namespace vextral {

/// A shared library whose functions the members of a derived class look up.
class LoadedLibrary {
public:
    explicit LoadedLibrary(const char* name);

    /// Whether it is there with all those functions. If not, the user is told.
    bool IsUsable() const;

protected:
    /// Becomes whichever function pointer it is assigned to.
    struct Symbol {
        void* address;

        template <class Function>
        operator Function*() const
        {
            return reinterpret_cast<Function*>(address);
        }
    };

    Symbol Find(const char* function);

private:
    const char* m_name;
    void* m_handle;
    bool m_isComplete;
};

struct OpenGLFunctions : LoadedLibrary {
    using LoadedLibrary::LoadedLibrary;

    /// Null when the library is missing.
    static const OpenGLFunctions* Get();

    decltype(&::glBegin) glBegin = Find("glBegin");
    decltype(&::glBindTexture) glBindTexture = Find("glBindTexture");
    decltype(&::glClear) glClear = Find("glClear");
    decltype(&::glClearColor) glClearColor = Find("glClearColor");
    decltype(&::glClearDepth) glClearDepth = Find("glClearDepth");
    decltype(&::glColor4f) glColor4f = Find("glColor4f");
    decltype(&::glCullFace) glCullFace = Find("glCullFace");
    decltype(&::glDeleteTextures) glDeleteTextures = Find("glDeleteTextures");
    decltype(&::glDisable) glDisable = Find("glDisable");
    decltype(&::glEnable) glEnable = Find("glEnable");
    decltype(&::glEnd) glEnd = Find("glEnd");
    decltype(&::glFinish) glFinish = Find("glFinish");
    decltype(&::glFrustum) glFrustum = Find("glFrustum");
    decltype(&::glGenTextures) glGenTextures = Find("glGenTextures");
    decltype(&::glGetString) glGetString = Find("glGetString");
    decltype(&::glLoadIdentity) glLoadIdentity = Find("glLoadIdentity");
    decltype(&::glMatrixMode) glMatrixMode = Find("glMatrixMode");
    decltype(&::glMultMatrixf) glMultMatrixf = Find("glMultMatrixf");
    decltype(&::glOrtho) glOrtho = Find("glOrtho");
    decltype(&::glPixelStorei) glPixelStorei = Find("glPixelStorei");
    decltype(&::glPointSize) glPointSize = Find("glPointSize");
    decltype(&::glPolygonMode) glPolygonMode = Find("glPolygonMode");
    decltype(&::glReadPixels) glReadPixels = Find("glReadPixels");
    decltype(&::glTexCoord2d) glTexCoord2d = Find("glTexCoord2d");
    decltype(&::glTexImage2D) glTexImage2D = Find("glTexImage2D");
    decltype(&::glTexParameteri) glTexParameteri = Find("glTexParameteri");
    decltype(&::glTranslatef) glTranslatef = Find("glTranslatef");
    decltype(&::glVertex3d) glVertex3d = Find("glVertex3d");
};

struct EglFunctions : LoadedLibrary {
    using LoadedLibrary::LoadedLibrary;

    /// Null when the library is missing.
    static const EglFunctions* Get();

    decltype(&::eglBindAPI) eglBindAPI = Find("eglBindAPI");
    decltype(&::eglChooseConfig) eglChooseConfig = Find("eglChooseConfig");
    decltype(&::eglCreateContext) eglCreateContext = Find("eglCreateContext");
    decltype(&::eglDestroyContext) eglDestroyContext = Find("eglDestroyContext");
    decltype(&::eglGetConfigAttrib) eglGetConfigAttrib = Find("eglGetConfigAttrib");
    decltype(&::eglMakeCurrent) eglMakeCurrent = Find("eglMakeCurrent");
    decltype(&::eglQuerySurface) eglQuerySurface = Find("eglQuerySurface");
};

} // namespace vextral
