#pragma once

#include <QRect>

#include <algorithm>

namespace zelto {

inline QRect CenterWindowOver(const QRect& reference, QRect window)
{
    window.moveTo(reference.x() + (reference.width() - window.width()) / 2,
                  reference.y() + (reference.height() - window.height()) / 2);
    return window;
}

/// Shrinks and moves the window until it lies within the screen.
inline QRect ClampWindowToScreen(const QRect& screen, QRect window)
{
    window.setSize(window.size().boundedTo(screen.size()));
    window.moveTo(std::clamp(window.x(), screen.x(), screen.x() + screen.width() - window.width()),
                  std::clamp(window.y(), screen.y(), screen.y() + screen.height() - window.height()));
    return window;
}

} // namespace zelto
