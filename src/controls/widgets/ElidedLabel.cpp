/*
 * Shortens its text in the middle to fit the present width. Painting and the tip both ask
 * GetShownText, so the tip with the whole text comes up just when the painted one is cut.
 */
#include "controls/widgets/ElidedLabel.h"

#include "controls/ToolTip.h"

#include <QHelpEvent>
#include <QStylePainter>
#include <QToolTip>

namespace zelto {

ElidedLabel::ElidedLabel(QWidget* parent) : QLabel(parent)
{
    setTextFormat(Qt::PlainText);
}

QSize ElidedLabel::minimumSizeHint() const
{
    // The width of 0 lets a layout make the label narrower than its text.
    return {0, fontMetrics().height()};
}

QString ElidedLabel::GetShownText() const
{
    return fontMetrics().size(0, text()).width() <= width()
               ? text()
               : fontMetrics().elidedText(text(), Qt::ElideMiddle, width());
}

bool ElidedLabel::event(QEvent* event)
{
    if (event->type() != QEvent::ToolTip || GetShownText() == text())
        return QLabel::event(event);
    QToolTip::showText(static_cast<QHelpEvent*>(event)->globalPos(), ToolTipOf(text()), this);
    return true;
}

void ElidedLabel::paintEvent(QPaintEvent*)
{
    QStylePainter(this).drawItemText(rect(), alignment(), palette(), isEnabled(), GetShownText(), foregroundRole());
}

} // namespace zelto
