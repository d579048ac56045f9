#pragma once

#include "controls/widgets/CCtrlBitmapDisplay.h"

#include <cstdint>
#include <span>

namespace zelto {

/// Shows a thumbnail at its full size: all at once, or line by line as it is rendered.
class ThumbnailDisplay : public CCtrlBitmapDisplay {
    Q_OBJECT

public:
    explicit ThumbnailDisplay(QWidget* parent = nullptr);

    void DrawPicture(const QImage& picture);
    /// Three bytes a pixel.
    void DrawLine(int line, std::span<const std::uint8_t> pixels);
};

} // namespace zelto
