#pragma once

#include <QRect>

class QScreen;
class QWidget;

namespace zelto {

/// Where the inside of a window may lie, so that its title bar shows too.
QRect GetScreenRoom(const QScreen& screen);

/// Lets the content scroll if its window would else be higher than the screen. Its place is in a layout of the window,
/// and what stands beside it, such as the buttons, stays in view.
void ScrollIfTooHigh(QWidget& content);

} // namespace zelto
