#include "controls/number/CSlider.h"

#include <QMouseEvent>
#include <QPainter>
#include <QStyle>

#include <cmath>

namespace zelto {

namespace {

constexpr int kThumbRadius = 6;
constexpr int kMargin = kThumbRadius + 1;
constexpr double kGrooveHeight = 4;
constexpr double kMinimumMarkDistance = 3;

} // namespace

CSlider::CSlider(int maximum, QWidget* parent) : QAbstractSlider(parent)
{
    setOrientation(Qt::Horizontal);
    setRange(0, maximum);
    setFocusPolicy(Qt::StrongFocus);
    setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Fixed);
    // The pointer would cover the thumb.
    connect(this, &QAbstractSlider::sliderPressed, this, [this] { setCursor(Qt::BlankCursor); });
    connect(this, &QAbstractSlider::sliderReleased, this, &QWidget::unsetCursor);
}

void CSlider::SetTicks(Ticks ticks)
{
    m_ticks = ticks;
    update();
}

void CSlider::SetPos(int position)
{
    const QSignalBlocker silent(this);
    setValue(position);
}

QSize CSlider::sizeHint() const
{
    return {140, 22};
}

QSize CSlider::minimumSizeHint() const
{
    return {48, 22};
}

int CSlider::GetTrackWidth() const
{
    return width() - 2 * kMargin;
}

double CSlider::PixelOf(double position) const
{
    return kMargin + (maximum() > 0 ? position * GetTrackWidth() / maximum() : 0);
}

void CSlider::PaintMarks(QPainter& painter, double start, double spacing, double top, double length) const
{
    if (!(PixelOf(spacing) - kMargin >= kMinimumMarkDistance))
        return;
    QColor color = palette().color(QPalette::WindowText);
    color.setAlpha(90);
    // Half a position of slack keeps the mark at the very end.
    for (double position = std::fmod(start, spacing); position <= maximum() + 0.5; position += spacing) {
        if (position >= 0)
            painter.fillRect(QRectF(std::floor(PixelOf(position)), top, 1, length), color);
    }
}

void CSlider::paintEvent(QPaintEvent*)
{
    QPainter painter(this);
    painter.setRenderHint(QPainter::Antialiasing);
    const double middle = height() / 2 - 1;
    const double thumb = PixelOf(value());
    PaintMarks(painter, m_ticks.minorStart, m_ticks.minor, middle + 5, 3);
    PaintMarks(painter, m_ticks.start, m_ticks.major, middle + 5, 6);

    QColor grey = palette().color(QPalette::WindowText);
    grey.setAlpha(50);
    QRectF groove(kMargin, middle - kGrooveHeight / 2, GetTrackWidth(), kGrooveHeight);
    painter.setPen(Qt::NoPen);
    painter.setBrush(grey);
    painter.drawRoundedRect(groove, 2, 2);
    groove.setRight(thumb);
    const QColor accent = palette().color(QPalette::Active, QPalette::Highlight);
    painter.setBrush(isEnabled() ? accent : grey);
    painter.drawRoundedRect(groove, 2, 2);

    grey.setAlpha(130);
    painter.setPen(hasFocus() || isSliderDown() ? accent : grey);
    painter.setBrush(isEnabled() ? QBrush(Qt::white) : palette().window());
    painter.drawEllipse(QPointF(thumb, middle), kThumbRadius, kThumbRadius);
}

void CSlider::mousePressEvent(QMouseEvent* event)
{
    if (event->button() != Qt::LeftButton)
        return;
    setSliderDown(true);
    mouseMoveEvent(event);
    update();
}

void CSlider::mouseMoveEvent(QMouseEvent* event)
{
    if (isSliderDown() && GetTrackWidth() > 0)
        setValue(QStyle::sliderValueFromPosition(0, maximum(), event->pos().x() - kMargin, GetTrackWidth()));
}

void CSlider::mouseReleaseEvent(QMouseEvent* event)
{
    if (event->button() == Qt::LeftButton)
        setSliderDown(false);
    update();
}

void CSlider::hideEvent(QHideEvent*)
{
    setSliderDown(false); // no button release will come
}

void CSlider::wheelEvent(QWheelEvent* event)
{
    event->ignore();
}

} // namespace zelto
