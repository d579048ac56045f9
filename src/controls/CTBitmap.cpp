/*
 * Builds one block of pixels that is reached in two ways: through a pixel bitmap that writes
 * bytes, and through a painter made on first request. `m_Bitmap` owns the bytes, and the other
 * members only point into them, so it must not be replaced or resized once they exist. When the
 * image cannot be made, both getters give null.
 */
#include "controls/CTBitmap.h"

#include "foundation/log/Log.h"
#include "imaging/CPixelBitmap.h"

#include <QPainter>

namespace zelto {

namespace {

constexpr int kPaletteSize = 256;

} // namespace

CTBitmap::CTBitmap(const QRect& rect)
{
    if (CreateImage(rect.size(), QImage::Format_BGR888))
        m_pPixels = std::make_unique<CPixelBitmap>(rect.width(), -rect.height(), m_Bitmap.depth(),
                                                   int(m_Bitmap.bytesPerLine()), m_Bitmap.bits());
}

CTBitmap::CTBitmap(const QRect& rect, const QList<QRgb>* palette)
{
    if (!palette) {
        ErrorLog("CTBitmap::CTBitmap(): Palette is NULL. Aborting");
        return;
    }
    if (!CreateImage(rect.size(), QImage::Format_Indexed8))
        return;
    QList<QRgb> colors = *palette;
    // Each of the 256 byte values needs a color: a palette of 16 gets black for 16 to 255, and a
    // longer one is cut.
    colors.resize(kPaletteSize, qRgb(0, 0, 0));
    m_Bitmap.setColorTable(colors);

    // Qt pads rows to 4 bytes, so a row of 5 indices takes 8; both views below must step by that.
    const int rowBytes = int(m_Bitmap.bytesPerLine());
    m_pPixels = std::make_unique<CIndexedBitmap>(rect.width(), -rect.height(), rowBytes, m_Bitmap.bits());
    m_indicesAsGreys = QImage(m_Bitmap.bits(), rect.width(), rect.height(), rowBytes, QImage::Format_Grayscale8);
}

CTBitmap::~CTBitmap() = default;

bool CTBitmap::CreateImage(QSize size, QImage::Format format)
{
    m_Bitmap = QImage(size, format);
    if (m_Bitmap.isNull()) {
        ErrorLog("Cannot create DC for memory!");
        return false;
    }
    m_Bitmap.fill(0u);
    return true;
}

QPainter* CTBitmap::GetMemoryDC()
{
    if (m_pPixels && !m_pDC)
        m_pDC = std::make_unique<QPainter>(m_indicesAsGreys.isNull() ? &m_Bitmap : &m_indicesAsGreys);
    return m_pDC.get();
}

} // namespace zelto
