#include "editing/modes/OverlayPen.h"

#include "views/opengl/GLScopes.h"

#include <QGuiApplication>
#include <QRgb>
#include <cmath>
#include <qopengl.h>

namespace zelto {

namespace {

/// Changes only depths, so that the surface on which a handle lies does not cover half of it.
void PullTowardsEye()
{
    constexpr double kShare = 0.02;
    double projection[4][4];
    glGetDoublev(GL_PROJECTION_MATRIX, projection[0]);
    if (const bool isPerspective = projection[2][3] != 0.0; isPerspective)
        glScaled(1.0 - kShare, 1.0 - kShare, 1.0 - kShare);
    else
        glTranslated(0.0, 0.0, -std::copysign(2.0 * kShare / projection[0][0], projection[2][2]));
}

} // namespace

OverlayPen::OverlayPen(const Matrix4& frame, bool depthTest) : m_pixelRatio(qApp->devicePixelRatio())
{
    glPushAttrib(GL_ENABLE_BIT | GL_CURRENT_BIT | GL_LINE_BIT | GL_POINT_BIT);
    glDisable(GL_LIGHTING);
    glDisable(GL_TEXTURE_2D);
    glDisable(GL_POINT_SMOOTH);
    depthTest ? glEnable(GL_DEPTH_TEST) : glDisable(GL_DEPTH_TEST);
    glMatrixMode(GL_PROJECTION);
    glPushMatrix();
    glMatrixMode(GL_MODELVIEW);
    glPushMatrix();
    glMultMatrixd(frame[0]);
}

OverlayPen::~OverlayPen()
{
    glMatrixMode(GL_PROJECTION);
    glPopMatrix();
    glMatrixMode(GL_MODELVIEW);
    glPopMatrix();
    glPopAttrib();
}

void OverlayPen::PullForward() const
{
    glMatrixMode(GL_PROJECTION);
    PullTowardsEye();
    glMatrixMode(GL_MODELVIEW);
}

void OverlayPen::DrawTriangles(std::span<const Vector3> corners, Color color, int alpha) const
{
    Draw(GL_TRIANGLES, corners, color, alpha);
}

void OverlayPen::DrawLines(std::span<const Vector3> ends, Color color, double width, int alpha) const
{
    glLineWidth(static_cast<float>(width * m_pixelRatio));
    Draw(GL_LINES, ends, color, alpha);
}

void OverlayPen::DrawPoints(std::span<const Vector3> points, Color color, double size, int alpha) const
{
    glPointSize(static_cast<float>(size * m_pixelRatio));
    Draw(GL_POINTS, points, color, alpha);
}

void OverlayPen::DrawHandles(std::span<const Vector3> points, Color color, double size) const
{
    constexpr Color kRim = 0x101010;
    glMatrixMode(GL_PROJECTION);
    glPushMatrix();
    PullTowardsEye();
    DrawPoints(points, kRim, size + 4.0);
    DrawPoints(points, color, size + 2.0);
    glPopMatrix();
    glMatrixMode(GL_MODELVIEW);
}

void OverlayPen::Draw(unsigned primitive, std::span<const Vector3> points, Color color, int alpha) const
{
    if (points.empty())
        return;
    const auto blending = SwitchCapability(GL_BLEND, alpha < 255);
    glColor4ub(qRed(color), qGreen(color), qBlue(color), alpha);
    glEnableClientState(GL_VERTEX_ARRAY);
    glVertexPointer(3, GL_DOUBLE, sizeof(Vector3), points.data());
    glDrawArrays(primitive, 0, static_cast<int>(points.size()));
    glDisableClientState(GL_VERTEX_ARRAY);
}

} // namespace zelto
