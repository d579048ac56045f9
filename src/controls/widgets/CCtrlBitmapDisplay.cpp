/*
 * Keeps a picture in a back buffer and paints it stretched or shrunk to the frame, picking one
 * image pixel for each display pixel. SetPixel changes only the buffer, and UpdateRow then asks
 * for the part of the widget that shows the row. Both UpdateRow and paintEvent place rows through
 * Sample, so the band asked for matches what is painted. The source image is held by plain pointer
 * and has to outlive its use here.
 */
#include "controls/widgets/CCtrlBitmapDisplay.h"

#include "controls/CTBitmap.h"
#include "imaging/CPixelBitmap.h"

#include <QPaintEvent>
#include <QPainter>

namespace zelto {

namespace {

constexpr int kBitsPerPixel = 24;
constexpr int kNoBitmapMargin = 10;

/// Which column or row of the image a column or row of the display shows, in steps of 16.16 fixed point.
int Sample(int place, int displaySize, int imageSize)
{
    // Dividing by one less than the display size takes the last place to the image's end, which
    // the minimum below brings back inside. An image of 3 on a display of 5 has a step of 0.75 and
    // shows 0, 0, 1, 2, 2.
    const int64_t step = displaySize > 1 ? (int64_t(imageSize) << 16) / (displaySize - 1) : 0;
    return int(std::min<int64_t>(place * step >> 16, imageSize - 1));
}

void CopyPixel(const CIndexedBitmap& from, QPoint source, CIndexedBitmap& to, QPoint target)
{
    int red = 0, green = 0, blue = 0;
    from.GetPixelRGB(source.x(), source.y(), red, green, blue);
    to.SetPixelRGB(target.x(), target.y(), red, green, blue);
}

} // namespace

CCtrlBitmapDisplay::CCtrlBitmapDisplay(QSize size, const CPixelBitmap* source, QWidget* parent)
    : QFrame(parent), m_size(size), m_source(source)
{
    setFrameStyle(StyledPanel | Sunken);
    CreateBackBuffer();
}

CCtrlBitmapDisplay::~CCtrlBitmapDisplay() = default;

void CCtrlBitmapDisplay::CreateBackBuffer()
{
    // A picture of 100 by 80 gets a buffer of 101 by 81.
    const QSize size = m_size.isEmpty() ? QSize(0, 0) : m_size + QSize(1, 1);
    m_backBuffer = std::make_unique<CPixelBitmap>(size.width(), size.height(), kBitsPerPixel);
    if (m_source) {
        // Copied pixel for pixel without scaling; what does not fit in the buffer is left out.
        for (int y = 0; y < std::min(m_source->Height(), m_backBuffer->Height()); ++y)
            for (int x = 0; x < std::min(m_source->Width(), m_backBuffer->Width()); ++x)
                CopyPixel(*m_source, {x, y}, *m_backBuffer, {x, y});
    }
    update();
}

void CCtrlBitmapDisplay::SetPixel(int x, int y, int red, int green, int blue)
{
    if (QRect(0, 0, m_backBuffer->Width(), m_backBuffer->Height()).contains(x, y))
        m_backBuffer->SetPixelRGB(x, y, red, green, blue);
}

void CCtrlBitmapDisplay::UpdateRow(int row)
{
    const QRect display = contentsRect();
    QRect band;
    // An enlarged picture shows a row on several lines. A shrunk one may skip the row, and the
    // band then stays empty and nothing is repainted.
    for (int y = 0; y < display.height(); ++y) {
        if (Sample(y, display.height(), m_backBuffer->Height()) == row)
            band |= QRect(display.left(), display.top() + y, display.width(), 1);
    }
    update(band);
}

QSize CCtrlBitmapDisplay::sizeHint() const
{
    return m_size.grownBy(contentsMargins());
}

void CCtrlBitmapDisplay::paintEvent(QPaintEvent* event)
{
    QFrame::paintEvent(event);
    const QRect display = contentsRect();
    const QRect area = event->rect() & display;
    if (area.isEmpty())
        return;

    QPainter painter(this);
    // With an empty picture size there is no usable buffer, so the source image is painted
    // directly.
    const CPixelBitmap* image = m_backBuffer->IsValid() ? m_backBuffer.get() : m_source;
    if (!image || !image->IsValid()) {
        painter.drawText(display.adjusted(kNoBitmapMargin, kNoBitmapMargin, 0, 0), tr("No Bitmap"));
        return;
    }
    CTBitmap band(area);
    CIndexedBitmap* pixels = band.GetPixelBitmap();
    if (!pixels)
        return;
    // Places are counted from the display's corner and not from the exposed area's, so a partial
    // repaint picks the same pixels as a full one.
    const QPoint offset = area.topLeft() - display.topLeft();
    for (int y = 0; y < area.height(); ++y) {
        const int row = Sample(offset.y() + y, display.height(), image->Height());
        for (int x = 0; x < area.width(); ++x)
            CopyPixel(*image, {Sample(offset.x() + x, display.width(), image->Width()), row}, *pixels, {x, y});
    }
    painter.drawImage(area.topLeft(), band.GetImage());
}

} // namespace zelto
