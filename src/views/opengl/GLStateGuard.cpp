/*
 * Records the OpenGL state of the current context on construction and puts it back on destruction.
 * Attributes go through OpenGL's own stacks, while matrices, program and frame buffer are kept as
 * values. The same context must be current at both ends.
 */
#include "views/opengl/GLStateGuard.h"

#include <QOpenGLContext>
#include <QOpenGLFunctions>

namespace zelto {
namespace {

int GetGLInteger(GLenum name)
{
    GLint value = 0;
    glGetIntegerv(name, &value);
    return value;
}

// If foreign code popped more than it pushed, the excess is negative and nothing is popped.
void PopDownTo(int depth, GLenum depthName, void (*pop)())
{
    for (int excess = GetGLInteger(depthName) - depth; excess > 0; --excess)
        pop();
}

} // namespace

GLStateGuard::GLStateGuard()
    : m_stacks{{GL_TEXTURE, GL_TEXTURE_STACK_DEPTH, GL_TEXTURE_MATRIX},
               {GL_PROJECTION, GL_PROJECTION_STACK_DEPTH, GL_PROJECTION_MATRIX},
               {GL_MODELVIEW, GL_MODELVIEW_STACK_DEPTH, GL_MODELVIEW_MATRIX}},
      m_attributeDepth(GetGLInteger(GL_ATTRIB_STACK_DEPTH)), m_clientDepth(GetGLInteger(GL_CLIENT_ATTRIB_STACK_DEPTH)),
      m_program(GetGLInteger(GL_CURRENT_PROGRAM)), m_frameBuffer(GetGLInteger(GL_FRAMEBUFFER_BINDING))
{
    for (MatrixStack& stack : m_stacks) {
        stack.depth = GetGLInteger(stack.depthName);
        glGetDoublev(stack.matrixName, stack.top);
    }
    glPushAttrib(GL_ALL_ATTRIB_BITS);
    glPushClientAttrib(GL_CLIENT_ALL_ATTRIB_BITS);
}

GLStateGuard::~GLStateGuard()
{
    QOpenGLFunctions& gl = *QOpenGLContext::currentContext()->functions();
    // The frame buffer comes before the attributes, since popping those also sets the draw buffer
    // of whichever one is bound.
    gl.glBindFramebuffer(GL_FRAMEBUFFER, m_frameBuffer);
    gl.glUseProgram(m_program);
    PopDownTo(m_clientDepth, GL_CLIENT_ATTRIB_STACK_DEPTH, glPopClientAttrib);
    PopDownTo(m_attributeDepth, GL_ATTRIB_STACK_DEPTH, glPopAttrib);

    // The attributes are back by now, so this is the mode from before the guard, which the loop
    // then changes.
    const int mode = GetGLInteger(GL_MATRIX_MODE);
    for (const MatrixStack& stack : m_stacks) {
        glMatrixMode(stack.mode);
        PopDownTo(stack.depth, stack.depthName, glPopMatrix);
        glLoadMatrixd(stack.top);
    }
    glMatrixMode(mode);
}

} // namespace zelto
