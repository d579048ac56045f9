#include "editing/modes/OverlayPen.h"

#include <QGuiApplication>
#include <QRgb>
#include <qopengl.h>

namespace zelto {

OverlayPen::OverlayPen(const Matrix4& frame, bool depthTest) : m_frame(frame), m_pixelRatio(qApp->devicePixelRatio())
{
    glPushAttrib(GL_ENABLE_BIT | GL_CURRENT_BIT | GL_LINE_BIT | GL_POINT_BIT);
    glDisable(GL_LIGHTING);
    glDisable(GL_TEXTURE_2D);
    glDisable(GL_POINT_SMOOTH);
    depthTest ? glEnable(GL_DEPTH_TEST) : glDisable(GL_DEPTH_TEST);
}

OverlayPen::~OverlayPen()
{
    glPopAttrib();
}

void OverlayPen::DrawLines(std::span<const Vector3> ends, Color color, double width) const
{
    glLineWidth(static_cast<float>(width * m_pixelRatio));
    Draw(GL_LINES, ends, color);
}

void OverlayPen::DrawPoints(std::span<const Vector3> points, Color color, double size) const
{
    glPointSize(static_cast<float>(size * m_pixelRatio));
    Draw(GL_POINTS, points, color);
}

void OverlayPen::DrawHandles(std::span<const Vector3> points, Color color, double size) const
{
    constexpr Color kRim = 0x101010;
    DrawPoints(points, kRim, size + 4.0);
    DrawPoints(points, color, size + 2.0);
}

void OverlayPen::Draw(unsigned primitive, std::span<const Vector3> points, Color color) const
{
    glColor3ub(qRed(color), qGreen(color), qBlue(color));
    glBegin(primitive);
    for (const Vector3& point : points) {
        const Vector3 placed = point * m_frame;
        glVertex3d(placed.x, placed.y, placed.z);
    }
    glEnd();
}

} // namespace zelto
