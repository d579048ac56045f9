/*
 * Measures how high a window may be and, where its least height exceeds that, moves the content
 * into a scroll area that takes its place in the layout.
 */
#include "controls/form/ScreenRoom.h"

#include <QLayout>
#include <QScreen>
#include <QScrollArea>
#include <QScrollBar>

#include <algorithm>

namespace zelto {

namespace {

constexpr int kTitleBarHeight = 38;
constexpr int kLeastLines = 6;

int GetLeastHeight(const QWidget& widget)
{
    const int height = widget.minimumSizeHint().height();
    return widget.hasHeightForWidth() ? std::max(height, widget.heightForWidth(widget.sizeHint().width())) : height;
}

/// The layouts around the widget would take it in only later, after the window has its size.
void ForgetSizes(QWidget& widget)
{
    for (QWidget* changed = &widget; !changed->isWindow(); changed = changed->parentWidget())
        changed->updateGeometry();
}

} // namespace

QRect GetScreenRoom(const QScreen& screen)
{
    return screen.availableGeometry().adjusted(0, kTitleBarHeight, 0, 0);
}

void ScrollIfTooHigh(QWidget& content)
{
    const QWidget& window = *content.window();
    ForgetSizes(content);
    const int excess = GetLeastHeight(window) - GetScreenRoom(*window.screen()).height();
    if (excess <= 0 || !content.parentWidget()->layout()) // it scrolls already, but the screen was higher
        return;

    auto* scroll = new QScrollArea;
    scroll->setFrameShape(QFrame::NoFrame);
    scroll->setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    scroll->setWidgetResizable(true);
    // Only the content shrinks: with 200 too many, one that needs 900 gets 700, but never less
    // than six lines of text. The bar's width is added since nothing scrolls sideways.
    scroll->setMinimumSize(content.minimumSizeHint().width() + scroll->verticalScrollBar()->sizeHint().width(),
                           std::max(GetLeastHeight(content) - excess, kLeastLines * content.fontMetrics().height()));
    // Must precede `setWidget`, which gives the content another parent. The layout hands back its
    // old item, which is deleted here.
    delete content.parentWidget()->layout()->replaceWidget(&content, scroll);
    scroll->setWidget(&content);
    // After `setWidget`, which turns the filling on.
    content.setAutoFillBackground(false);
    scroll->viewport()->setAutoFillBackground(false);
    ForgetSizes(*scroll);
}

} // namespace zelto
