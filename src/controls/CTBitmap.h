#pragma once

#include <QImage>

#include <memory>

class QPainter;

namespace zelto {

class CIndexedBitmap;

/// An off-screen picture that is a `QImage` and a pixel bitmap over the same bytes: fill it through either the
/// bitmap or the painter, then draw the image. It starts with zeroed pixels and lives for one repaint.
class CTBitmap {
public:
    /// True color, of the rectangle's size; the pixel bitmap is a `CPixelBitmap`.
    explicit CTBitmap(const QRect& rect);
    /// One byte a pixel, which is an index into the palette. Without a palette the object stays empty.
    CTBitmap(const QRect& rect, const QList<QRgb>* palette);
    ~CTBitmap();

    /// Null when the picture could not be made.
    CIndexedBitmap* GetPixelBitmap() { return m_pPixels.get(); }
    /// Null likewise. In the 8-bit form the grey level that it paints with is the index.
    QPainter* GetMemoryDC();
    const QImage& GetImage() const { return m_Bitmap; }

private:
    bool CreateImage(QSize size, QImage::Format format);

    QImage m_Bitmap;
    QImage m_indicesAsGreys; ///< Qt does not paint on indexed images.
    std::unique_ptr<CIndexedBitmap> m_pPixels;
    std::unique_ptr<QPainter> m_pDC;
};

} // namespace zelto
