/*
 * Copies the frame buffer into one of its own and back, so that what stands still need not be
 * drawn again. `Expect` must come before `Save`, which takes size and sample count from the
 * content noted there, and `Restore` needs the copy that `Save` made. Both leave the caller's
 * frame buffer bound.
 */
#include "views/opengl/StillPicture.h"

#include <QOpenGLContext>

namespace zelto {

StillPicture::StillPicture() : m_gl(QOpenGLContext::currentContext()) {}

bool StillPicture::Expect(StillContent content)
{
    if (m_content == content)
        return true;
    m_content = std::move(content);
    m_hasPicture = false;
    return false;
}

void StillPicture::Save()
{
    const GLuint frame = GetFrame();
    const QSize size = QSize(m_content->projection.width, m_content->projection.height) * m_content->pixelRatio;
    // Blits between multisampled buffers need equal sizes and sample counts, so a copy that
    // differs in either is made anew.
    if (!m_copy || m_copy->size() != size || m_copy->format().samples() != m_content->samples) {
        QOpenGLFramebufferObjectFormat format;
        format.setAttachment(QOpenGLFramebufferObject::CombinedDepthStencil);
        format.setSamples(m_content->samples);
        m_copy = std::make_unique<QOpenGLFramebufferObject>(size, format);
    }
    // Errors left by earlier calls are cleared first, or the check below would blame this blit for
    // them.
    while (glGetError() != GL_NO_ERROR) {
    }
    Copy(frame, m_copy->handle(), frame);
    m_hasPicture = m_copy->isValid() && glGetError() == GL_NO_ERROR;
}

void StillPicture::Restore()
{
    const GLuint frame = GetFrame();
    Copy(m_copy->handle(), frame, frame);
}

void StillPicture::Release()
{
    // Without the content, the next `Expect` returns false even for an unchanged frame.
    m_hasPicture = false;
    m_content.reset();
    m_copy.reset();
}

GLuint StillPicture::GetFrame()
{
    GLint frame = 0;
    glGetIntegerv(GL_DRAW_FRAMEBUFFER_BINDING, &frame);
    return frame;
}

void StillPicture::Copy(GLuint from, GLuint to, GLuint boundAfterwards)
{
    const int width = m_copy->width(), height = m_copy->height();
    m_gl.glBindFramebuffer(GL_READ_FRAMEBUFFER, from);
    m_gl.glBindFramebuffer(GL_DRAW_FRAMEBUFFER, to);
    m_gl.glBlitFramebuffer(0, 0, width, height, 0, 0, width, height,
                           GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT | GL_STENCIL_BUFFER_BIT, GL_NEAREST);
    m_gl.glBindFramebuffer(GL_FRAMEBUFFER, boundAfterwards);
}

} // namespace zelto
