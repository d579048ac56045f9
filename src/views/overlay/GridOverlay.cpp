/*
 * Works out a pane's grid lines once, in the constructor, and paints them from what was stored.
 * The spacing is the locked one or follows from the width of the window; `MakeLines` turns it into
 * pixel positions with a value and a weight, for columns and rows alike. `DrawLines` then fills
 * them weight by weight. A perspective pane gets no lines.
 */
#include "views/overlay/GridOverlay.h"

#include "foundation/text/Numbers.h"
#include "views/paint/PaneColors.h"
#include "views/projection/PaneProjection.h"

#include <QPainter>

namespace zelto {
namespace {

constexpr int kMostNumberedIntervals = 24;

// Intervals cut off at either end count in full: a start of 3, an extent of 10 and a step of 5
// give 3 - 0 = 3.
double CountIntervals(double start, double extent, double step)
{
    return std::ceil((start + extent) / step) - std::floor(start / step);
}

} // namespace

GridSpacing GridSpacing::For(const PaneProjection& pane)
{
    const GridLabels labels = LooseLabel(0.0, pane.window.size.*GetWindowAxes(pane.type).horizontal);
    return {labels.step, labels.exponent};
}

GridOverlay::GridOverlay(const PaneProjection& pane, std::optional<GridSpacing> locked)
    : m_size(pane.width, pane.height), m_spacing(locked ? *locked : GridSpacing::For(pane))
{
    if (pane.IsPerspective())
        return;
    const WindowAxes axes = GetWindowAxes(pane.type);
    const double left = pane.window.origin.*axes.horizontal;
    const double pixelSize = pane.GetPixelSize();
    m_columns = MakeLines(left, pixelSize, pane.width, axes.horizontalSign);
    // Pixel rows count downwards, so a row's number is its window coordinate with the sign turned.
    m_rows = MakeLines(pane.window.origin.*axes.vertical, pixelSize, pane.height, -1.0);
    // Spacing fitted to the pane is always numbered; a locked one only while there are few enough
    // columns.
    m_numbers = !locked || CountIntervals(left, pixelSize * pane.width, m_spacing.step) <= kMostNumberedIntervals;
}

std::vector<GridOverlay::Line> GridOverlay::MakeLines(double start, double pixelSize, int pixels, double sign) const
{
    const double intervals = CountIntervals(start, pixelSize * pixels, m_spacing.step);
    // Lines must be more than two pixels apart on average: 400 pixels take fewer than 200
    // intervals. The negated comparison also turns away NaN, before the cast to `int` below.
    if (!(intervals < pixels / 2.0))
        return {};
    // Ten units of the last decimal place: an exponent of 0 makes multiples of 10 major, one of 2
    // multiples of 0.1.
    const double major = std::pow(10.0, 1 - m_spacing.exponent);
    const double first = std::floor(start / m_spacing.step);
    std::vector<Line> lines;
    for (int i = 0; i <= int(intervals); ++i) {
        // Multiplying a whole number, rather than adding up steps, gathers no rounding error and
        // gives exactly 0 at the origin, on which the test for the axis relies.
        const double at = (first + i) * m_spacing.step;
        const double pixel = (at - start) / pixelSize;
        // The first line may lie before the pane's edge and the last beyond it.
        if (pixel < 0.0 || pixel >= pixels)
            continue;
        if (at == 0.0)
            lines.push_back({pixel, 0.0, Weight::Axis});
        else
            lines.push_back(
                {pixel, sign * at, NearlyEqual(at / major, std::round(at / major)) ? Weight::Major : Weight::Minor});
    }
    return lines;
}

QString GridOverlay::GetNumber(const Line& line) const
{
    // An exponent of 2 writes 0.25, and negative ones write no decimals; beyond 5 either way the
    // number would get too long.
    if (std::abs(m_spacing.exponent) > 5)
        return QString::number(line.value, 'E', 1);
    return QString::number(line.value, 'f', std::max(m_spacing.exponent, 0));
}

void GridOverlay::DrawLines(QPainter& painter, const PaneColors& colors, double opacity) const
{
    // Whole device pixels keep the lines sharp and all alike.
    const double ratio = painter.device()->devicePixelRatio();
    // At a ratio of 1.5 a line is 1 / 1.5 wide, one device pixel; at 2 it is two device pixels.
    const double width = std::max(std::floor(ratio), 1.0) / ratio;
    const auto snap = [&](double pixel) { return std::floor(pixel * ratio) / ratio; };

    // The order matters where lines cross: major lines cover minor ones, and the axes come last,
    // on top.
    for (const auto& [weight, color] : {std::pair(Weight::Minor, colors.gridMinor),
                                        {Weight::Major, colors.gridMajor},
                                        {Weight::Axis, colors.gridAxis}}) {
        QColor ink = QColor::fromRgb(color);
        ink.setAlphaF(float(opacity));
        for (const Line& line : m_columns) {
            if (line.weight == weight)
                painter.fillRect(QRectF(snap(line.pixel), 0.0, width, m_size.height()), ink);
        }
        for (const Line& line : m_rows) {
            if (line.weight == weight)
                painter.fillRect(QRectF(0.0, snap(line.pixel), m_size.width(), width), ink);
        }
    }
}

} // namespace zelto
