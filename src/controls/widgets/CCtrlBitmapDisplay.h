#pragma once

#include <QFrame>

#include <memory>

namespace zelto {

class CPixelBitmap;

/// Shows a picture scaled to its frame, and lets a render appear row by row: `CreateBackBuffer` before it, then for
/// each row `SetPixel` and `UpdateRow`.
class CCtrlBitmapDisplay : public QFrame {
    Q_OBJECT

public:
    /// `size` is that of the picture, whatever becomes of the widget. The source image stays the caller's.
    explicit CCtrlBitmapDisplay(QSize size, const CPixelBitmap* source = nullptr, QWidget* parent = nullptr);
    ~CCtrlBitmapDisplay() override;

    /// Starts anew with the source image, or black.
    void CreateBackBuffer();
    /// Paints nothing. Pixels outside the back buffer are ignored.
    void SetPixel(int x, int y, int red, int green, int blue);
    /// Repaints the band of the widget that shows this row of the back buffer.
    void UpdateRow(int row);

    QSize sizeHint() const override;

protected:
    void paintEvent(QPaintEvent* event) override;

private:
    QSize m_size;
    const CPixelBitmap* m_source;
    /// A pixel wider and higher than the picture; not valid for an empty size.
    std::unique_ptr<CPixelBitmap> m_backBuffer;
};

} // namespace zelto
