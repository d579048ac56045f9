/*
 * Draws the texts and frames over a pane's scene with the caller's painter, in pixels. Texts that
 * go through DrawText share m_taken: a drawn patch claims its rectangle, and a later text that
 * would overlap it or leave the pane is dropped, so earlier calls have priority. DrawRulers also
 * narrows m_insideRulers, which DrawAxisNames and DrawNotice read, so it has to run before them.
 * World labels and the notice go to the painter directly and neither claim nor look for room.
 */
#include "views/overlay/PaneLabels.h"

#include "foundation/text/QtText.h"
#include "model/objects/Camera.h"
#include "views/overlay/GridOverlay.h"
#include "views/paint/PaintList.h"
#include "views/paint/PaneColors.h"
#include "views/projection/PaneProjection.h"
#include "views/projection/RegionMapping.h"

#include <QGuiApplication>
#include <QPainter>

#include <algorithm>

namespace zelto {
namespace {

constexpr double kMargin = 3.0;
constexpr double kPadding = 3.0;
// Out of 255, so a patch hides about three quarters of what lies under it.
constexpr int kPatchAlpha = 190;

struct AxisName {
    char letter;
    // An index into PaneColors::axes.
    int color; ///< of the x, y or z axis
};

// The 3D entry has no axis names; DrawAxisNames leaves a perspective pane before it would read
// them.
struct ViewNames {
    const char* title;
    AxisName horizontal;
    AxisName vertical;
};

/// By view type.
constexpr ViewNames kViewNames[] = {
    {"TOP", {'X', 0}, {'Y', 1}}, {"FRONT", {'X', 0}, {'Z', 2}}, {"SIDE", {'Y', 1}, {'Z', 2}}, {"3D", {}, {}},
    {"UV", {'U', 0}, {'V', 1}},
};

QColor Ink(Color color, int alpha = 255)
{
    // fromRgb ignores any alpha bits in the color, so the opacity comes from the argument alone.
    QColor ink = QColor::fromRgb(color);
    ink.setAlpha(alpha);
    return ink;
}

QFont MakeFont(double scale, QFont::Weight weight)
{
    QFont font = QGuiApplication::font();
    // QFontInfo gives a size in pixels even when the application's font is set in points, where
    // QFont::pixelSize() is -1. A font of 13 pixels scaled by 0.84 gives 10.92, hence 11; nothing
    // gets smaller than 10.
    font.setPixelSize(std::max(qRound(QFontInfo(font).pixelSize() * scale), 10));
    font.setWeight(weight);
    // The texts lie on a translucent patch or on the scene itself, where subpixel rendering can
    // leave colored fringes.
    font.setStyleStrategy(QFont::NoSubpixelAntialias);
    return font;
}

void DrawFrame(QPainter& painter, const QRectF& frame, const QColor& color)
{
    painter.fillRect(QRectF(frame.left(), frame.top(), frame.width(), 1.0), color);
    // QRectF's bottom() and right() are top plus height and left plus width, so these two lines
    // lie just past the rectangle. From 10 with a width of 20 the right line covers pixel 30, and
    // the extra 1.0 here fills the corner below it.
    painter.fillRect(QRectF(frame.left(), frame.bottom(), frame.width() + 1.0, 1.0), color);
    painter.fillRect(QRectF(frame.left(), frame.top(), 1.0, frame.height()), color);
    painter.fillRect(QRectF(frame.right(), frame.top(), 1.0, frame.height()), color);
}

} // namespace

// The painter, pane and colors are kept by reference and must outlive this object. Until rulers
// are drawn, the inner area is the pane less the margin on each side.
PaneLabels::PaneLabels(QPainter& painter, const PaneProjection& pane, const PaneColors& colors)
    : m_painter(painter), m_pane(pane), m_colors(colors), m_small(MakeFont(0.84, QFont::Normal)),
      m_smallBold(MakeFont(0.84, QFont::DemiBold)),
      m_insideRulers(kMargin, kMargin, pane.width - 2.0 * kMargin, pane.height - 2.0 * kMargin)
{
}

QRectF PaneLabels::DrawText(const QString& text, QPointF anchor, Qt::Alignment alignment, const QColor& color,
                            const QFont& font)
{
    const QFontMetricsF metrics(font);
    const QSizeF size(std::ceil(metrics.horizontalAdvance(text)) + 2.0 * kPadding, std::ceil(metrics.height()) + 2.0);
    // An axis with neither flag is centered on the anchor: an extent of 40 at 100 starts at 100
    // for low, 60 for high and 80 for neither. Rounding keeps the patch on whole pixels.
    const auto start = [&](double at, double extent, Qt::Alignment low, Qt::Alignment high) {
        return std::round(at - extent * (alignment & low ? 0.0 : alignment & high ? 1.0 : 0.5));
    };
    const QRectF patch(QPointF(start(anchor.x(), size.width(), Qt::AlignLeft, Qt::AlignRight),
                               start(anchor.y(), size.height(), Qt::AlignTop, Qt::AlignBottom)),
                       size);
    // Patches that only touch do not intersect, and one flush with the pane's edge is still
    // contained. A text that is dropped claims no room, and the caller gets a null rectangle.
    if (!QRectF(0, 0, m_pane.width, m_pane.height).contains(patch) ||
        std::ranges::any_of(m_taken, [&](const QRectF& taken) { return taken.intersects(patch); }))
        return {};
    m_taken.push_back(patch);

    m_painter.fillRect(patch, Ink(m_colors.background, kPatchAlpha));
    m_painter.setFont(font);
    m_painter.setPen(color);
    // drawText takes the baseline, hence the ascent; the 1.0 is half of the 2.0 added to the
    // height.
    m_painter.drawText(patch.topLeft() + QPointF(kPadding, 1.0 + std::round(metrics.ascent())), text);
    return patch;
}

void PaneLabels::DrawWorldLabels(std::span<const WorldLabel> labels)
{
    const QFontMetricsF metrics(m_smallBold);
    m_painter.setFont(m_smallBold);
    for (const WorldLabel& label : labels) {
        const std::optional<QPointF> at = m_pane.Project(label.position);
        // Only the center has to lie in the pane, so a label near the edge may be cut off.
        if (!at || !QRectF(0, 0, m_pane.width, m_pane.height).contains(*at))
            continue;
        const QString text = ToQString(label.text);
        // The point given to drawText is the left end of the baseline. Half the width to the left
        // and half a capital's height down centers the text: 30 wide with capitals of 8 starts at
        // (-15, +4) from the point.
        const QPoint start = (*at + QPointF(-metrics.horizontalAdvance(text), metrics.capHeight()) / 2.0).toPoint();
        // With no patch behind it, the text gets a dark shadow one pixel off, drawn first so that
        // the color covers it.
        m_painter.setPen(Ink(0x000000, 150));
        m_painter.drawText(start + QPoint(1, 1), text);
        m_painter.setPen(Ink(label.color));
        m_painter.drawText(start, text);
    }
}

void PaneLabels::DrawPictureEdges()
{
    if (!m_pane.IsPerspective())
        return;
    const QRectF picture = m_pane.GetPictureRect();
    const QColor shade = Ink(0x000000, 90);
    const QColor edge = Ink(m_colors.gridLabels, 150);
    // The right bar takes its width from the left one, which relies on a centered picture. With a
    // bar of 40 in a pane of 400, the bars cover 0 to 39 and 360 to 399, and the edge lines are
    // their innermost pixels, 39 and 360.
    if (const int bar = qRound(picture.left()); bar > 0) {
        m_painter.fillRect(0, 0, bar, m_pane.height, shade);
        m_painter.fillRect(m_pane.width - bar, 0, bar, m_pane.height, shade);
        m_painter.fillRect(bar - 1, 0, 1, m_pane.height, edge);
        m_painter.fillRect(m_pane.width - bar, 0, 1, m_pane.height, edge);
    }
    if (const int bar = qRound(picture.top()); bar > 0) {
        m_painter.fillRect(0, 0, m_pane.width, bar, shade);
        m_painter.fillRect(0, m_pane.height - bar, m_pane.width, bar, shade);
        m_painter.fillRect(0, bar - 1, m_pane.width, 1, edge);
        m_painter.fillRect(0, m_pane.height - bar, m_pane.width, 1, edge);
    }
}

void PaneLabels::DrawRenderRegion(const RenderRegion& region)
{
    if (!m_pane.IsPerspective() || !m_pane.camera)
        return;
    if (const IntRect pixels = RegionToPixels(region, m_pane); pixels != IntRect{})
        DrawFrame(m_painter, QRectF(pixels.left, pixels.top, pixels.Width(), pixels.Height()),
                  Ink(m_colors.renderRegion));
}

void PaneLabels::DrawTitle(const Camera* camera)
{
    const QFont font = MakeFont(1.0, QFont::DemiBold);
    // The view type is the index, so the table has to keep the order of that enumeration.
    const QString title = camera ? ToQString(camera->GetName()) : QString(kViewNames[int(m_pane.type)].title);
    // Eliding in the middle keeps both ends of a long name, and the limit of half the pane leaves
    // the upper right corner to the frame rate.
    DrawText(QFontMetrics(font).elidedText(title, Qt::ElideMiddle, m_pane.width / 2), {kMargin, kMargin},
             Qt::AlignLeft | Qt::AlignTop, Ink(m_colors.labels), font);
}

void PaneLabels::DrawRulers(const GridOverlay& grid)
{
    if (!grid.HasNumbers())
        return;
    const QColor ink = Ink(m_colors.gridLabels);
    // The columns go first, so in the lower left corner a row's number gives way to a column's.
    for (const GridOverlay::Line& line : grid.GetColumns()) {
        const QRectF patch =
            DrawText(grid.GetNumber(line), {line.pixel, double(m_pane.height)}, Qt::AlignBottom, ink, m_small);
        if (!patch.isNull())
            m_insideRulers.setBottom(patch.top());
    }
    for (const GridOverlay::Line& line : grid.GetRows()) {
        const QRectF patch = DrawText(grid.GetNumber(line), {0.0, line.pixel}, Qt::AlignLeft, ink, m_small);
        // Row numbers differ in width, so the widest one counts. A dropped number answers a null
        // rectangle with a right side of 0, which the maximum ignores.
        m_insideRulers.setLeft(std::max(m_insideRulers.left(), patch.right()));
    }
}

void PaneLabels::DrawAxisNames()
{
    if (m_pane.IsPerspective())
        return;
    const ViewNames& names = kViewNames[int(m_pane.type)];
    // Where the horizontal axis runs to the left, the plus name belongs on the left edge and the
    // minus name on the right.
    const bool growsToTheRight = GetWindowAxes(m_pane.type).horizontalSign > 0.0;
    const auto draw = [&](bool positive, AxisName axis, QPointF anchor, Qt::Alignment side) {
        const QRectF patch =
            DrawText(QString(positive ? '+' : '-') + axis.letter, anchor, side, Ink(m_colors.labels), m_small);
        // A line two pixels high along the bottom of the patch shows the axis color, fainter on
        // the negative side.
        if (!patch.isNull())
            m_painter.fillRect(patch.adjusted(kPadding, patch.height() - 2.0, -kPadding, 0.0),
                               Ink(m_colors.axes[axis.color], positive ? 255 : 110));
    };
    draw(true, names.vertical, {m_pane.width / 2.0, m_insideRulers.top()}, Qt::AlignTop);
    draw(false, names.vertical, {m_pane.width / 2.0, m_insideRulers.bottom()}, Qt::AlignBottom);
    draw(growsToTheRight, names.horizontal, {m_insideRulers.right(), m_pane.height / 2.0}, Qt::AlignRight);
    draw(!growsToTheRight, names.horizontal, {m_insideRulers.left(), m_pane.height / 2.0}, Qt::AlignLeft);
}

void PaneLabels::DrawFrameRate(const QString& text)
{
    // An empty text would still paint a patch as wide as its padding.
    if (!text.isEmpty())
        DrawText(text, {m_pane.width - kMargin, kMargin}, Qt::AlignRight | Qt::AlignTop, Ink(m_colors.labels, 110),
                 m_small);
}

void PaneLabels::DrawNotice(const QString& text)
{
    m_painter.setFont(MakeFont(1.0, QFont::Normal));
    m_painter.setPen(Ink(m_colors.gridLabels));
    m_painter.drawText(m_insideRulers, Qt::AlignCenter | Qt::TextWordWrap, text);
}

} // namespace zelto
