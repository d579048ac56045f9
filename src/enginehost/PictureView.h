#pragma once

#include "enginehost/render/RenderPicture.h"

#include <QWidget>

namespace zelto {

/// Shows a render while it grows, made smaller where it does not fit. Hidden while there is no picture.
class PictureView : public QWidget {
public:
    PictureView();

    /// An empty size ends the display.
    void Begin(const QSize& size);
    void PutRow(const PixelRow& row);

    QSize sizeHint() const override { return m_picture.GetImage().size(); }

protected:
    void paintEvent(QPaintEvent* event) override;

private:
    RenderPicture m_picture;
};

} // namespace zelto
