/*
 * Draws centred lines of credits that rise one pixel per timer tick. SetCredits splits the text,
 * LayOutLines turns it into styled lines with tops counted from the first, and paintEvent adds the
 * offset that m_risen gives. New markers, heights or credits lay the lines out again, while
 * colours only need a repaint.
 */
#include "controls/widgets/CCreditStatic.h"

#include "controls/DeviceDIB.h"
#include "imaging/dib/CDIB.h"

#include <QPaintEvent>
#include <QPainter>

namespace zelto {

namespace {

constexpr int kTicksBeforeFirstLine = 14;
constexpr double kLettersPerLineHeight = 0.85;
constexpr QColor kShadowColor(10, 10, 10);

QImage LoadBitmap(const QString& name)
{
    CDIB bitmap;
    return bitmap.LoadResource(name.toStdString()) ? ToDeviceBitmap(bitmap) : QImage();
}

} // namespace

CCreditStatic::CCreditStatic(QWidget* parent) : QWidget(parent)
{
    setAttribute(Qt::WA_OpaquePaintEvent);
    m_timer.setTimerType(Qt::PreciseTimer);
    connect(&m_timer, &QTimer::timeout, this, &CCreditStatic::Step);
}

void CCreditStatic::SetCredits(const QString& text, QChar separator)
{
    m_credits = text.split(separator);
    // While scrolling, new credits start again from below. After scrolling has run out m_risen
    // still holds its last value, so it is cleared for the new lines to stand still.
    m_risen = IsScrolling() ? std::optional(-kTicksBeforeFirstLine) : std::nullopt;
    setAccessibleDescription(m_credits.join(u'\n'));
    LayOutLines();
}

void CCreditStatic::SetSpeed(int index, int interval)
{
    if (interval != 0)
        m_intervals.at(index) = interval;
    // A running timer keeps its interval; the new speed counts from the next StartScrolling.
    m_speed = index;
}

void CCreditStatic::SetBackgroundColor(const QColor& color)
{
    m_backgroundColor = color;
    update();
}

void CCreditStatic::SetColor(LineStyle style, const QColor& color)
{
    m_colors.at(style) = color;
    update();
}

void CCreditStatic::SetTextHeight(LineStyle style, int height)
{
    m_heights.at(style) = std::max(height, 1);
    LayOutLines();
}

void CCreditStatic::SetMarker(LineStyle style, QChar marker)
{
    m_markers.at(style) = marker;
    LayOutLines();
}

bool CCreditStatic::SetBackgroundBitmap(const QString& name)
{
    m_background = LoadBitmap(name);
    update();
    return !m_background.isNull();
}

void CCreditStatic::LayOutLines()
{
    m_lines.clear();
    for (int top = 0; const QString& text : std::as_const(m_credits)) {
        Line line{text, NormalText, {}, top, 0};
        // The markers stand in the order of LineStyle, so the index found is the style. If two
        // styles share a marker, the first wins.
        const auto marker = std::ranges::find_if(m_markers, [&](QChar each) { return text.endsWith(each); });
        if (marker != m_markers.end()) {
            line.text.chop(1);
            line.style = LineStyle(marker - m_markers.begin());
            // A name that cannot be loaded leaves the bitmap null, and PaintLine then draws the
            // name as text.
            if (line.style == NormalText)
                line.bitmap = LoadBitmap(line.text);
        }
        // A bitmap has an empty line below it.
        line.height = line.bitmap.height() + m_heights[line.style];
        top += line.height;
        m_lines.push_back(std::move(line));
    }
    update();
}

bool CCreditStatic::StartScrolling()
{
    if (m_lines.empty())
        return false;
    m_risen = -kTicksBeforeFirstLine;
    m_timer.start(m_intervals.at(m_speed));
    update();
    return true;
}

void CCreditStatic::StopScrolling()
{
    m_timer.stop();
    m_risen.reset();
    update();
}

void CCreditStatic::Step()
{
    // Step can be called from outside, and m_risen is sure to hold a value only while the timer
    // runs.
    if (!IsScrolling())
        return;
    // The last line's top is now exactly at the bottom edge. m_risen is kept, so the final view
    // stays, unlike after StopScrolling.
    if (*m_risen >= m_lines.back().top)
        return m_timer.stop();
    ++*m_risen;
    // On a plain ground the pixels can be shifted and only the uncovered row repainted. A tiled
    // background stays in place behind the text, so everything must be redrawn.
    if (m_background.isNull())
        scroll(0, -1);
    else
        update();
}

void CCreditStatic::paintEvent(QPaintEvent* event)
{
    QPainter painter(this);
    painter.fillRect(event->rect(), m_background.isNull() ? QBrush(m_backgroundColor) : QBrush(m_background));
    if (m_lines.empty())
        return;
    const int total = m_lines.back().top + m_lines.back().height;
    // In a widget 200 high, lines of 120 in total stand still from 40, and begin scrolling from
    // 214. Lines too high for the widget start at its top.
    const int firstTop = m_risen ? height() - *m_risen : std::max((height() - total) / 2, 0);
    for (const Line& line : m_lines) {
        // After a shift just the bottom row is exposed, so few lines need drawing.
        if (event->rect().intersects({0, firstTop + line.top, width(), line.height}))
            PaintLine(painter, line, firstTop + line.top);
    }
}

void CCreditStatic::PaintLine(QPainter& painter, const Line& line, int top) const
{
    if (!line.bitmap.isNull())
        return painter.drawImage((width() - line.bitmap.width()) / 2, top, line.bitmap);

    QFont letters = font();
    letters.setPixelSize(std::max(int(line.height * kLettersPerLineHeight), 1));
    letters.setBold(line.style != NormalText);
    painter.setFont(letters);
    const QRect row(0, top, width(), line.height);
    painter.setPen(kShadowColor);
    // The shadow goes first, a pixel to the right and down, so that the coloured text covers it.
    painter.drawText(row.translated(1, 1), Qt::AlignCenter | Qt::TextSingleLine, line.text);
    painter.setPen(m_colors[line.style]);
    painter.drawText(row, Qt::AlignCenter | Qt::TextSingleLine, line.text);
}

} // namespace zelto
