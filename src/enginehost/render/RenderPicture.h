#pragma once

#include <QImage>

namespace zelto {

struct PixelRow;

/// The picture of a render as far as it has come, for the screen: a very large one is kept smaller.
class RenderPicture {
public:
    /// Black. Without a size there is no picture, and rows are dropped.
    explicit RenderPicture(const QSize& size = {});

    void PutRow(const PixelRow& row);
    const QImage& GetImage() const { return m_image; }

private:
    QSize m_size; // of the render
    QImage m_image;
};

} // namespace zelto
