/*
 * Draws a tool button whose icon, colours and edges depend on whether it is pressed or under the
 * mouse. The colours, border and focus settings are stored and take effect in paintEvent, which
 * alters Qt's style option before the desktop's style draws it. A click also opens the stored link
 * if the button is not checkable.
 */
#include "controls/widgets/CFlatButton.h"

#include "controls/widgets/CHyperLink.h"

#include <QBitmap>
#include <QEvent>
#include <QStyleOptionToolButton>
#include <QStylePainter>

namespace zelto {

namespace {

QIcon MaskedIcon(const QImage& bitmap, QRgb transparent)
{
    // A null icon is what paintEvent takes to mean that there is no second picture.
    if (bitmap.isNull())
        return {};
    QPixmap picture = QPixmap::fromImage(bitmap);
    picture.setMask(picture.createMaskFromColor(QColor(transparent)));
    return picture;
}

} // namespace

CFlatButton::CFlatButton(const QIcon& icon, const QString& tip, QWidget* parent) : QToolButton(parent)
{
    setAutoRaise(true);
    setIcon(icon);
    setToolTip(tip);
    setAccessibleName(tip);
    connect(this, &QToolButton::clicked, this, [this] {
        // The link is looked up at the click, so it may be set or changed after construction.
        if (!isCheckable() && !m_link.isEmpty())
            OpenLink(m_link, this);
    });
}

void CFlatButton::SetIcons(const QIcon& icon, const QIcon& other)
{
    m_otherIcon = other;
    setIcon(icon);
}

void CFlatButton::SetBitmaps(const QImage& bitmap, QRgb transparent, const QImage& other, QRgb otherTransparent)
{
    // Takes the larger width and the larger height: 16 by 16 and 20 by 12 give 20 by 16.
    setIconSize(bitmap.size().expandedTo(other.size()));
    SetIcons(MaskedIcon(bitmap, transparent), MaskedIcon(other, otherTransparent));
}

void CFlatButton::SetAlignment(Alignment alignment)
{
    setToolButtonStyle(alignment == Alignment::Above ? Qt::ToolButtonTextUnderIcon : Qt::ToolButtonTextBesideIcon);
    // The image gets to the right of the caption by mirroring the whole button.
    setLayoutDirection(alignment == Alignment::Right ? Qt::RightToLeft : Qt::LeftToRight);
}

CFlatButton::Alignment CFlatButton::GetAlignment() const
{
    // Has to be asked first, since Above and Left share the same layout direction.
    if (toolButtonStyle() == Qt::ToolButtonTextUnderIcon)
        return Alignment::Above;
    return isRightToLeft() ? Alignment::Right : Alignment::Left;
}

void CFlatButton::SetBorder(bool on)
{
    m_border = on;
    update();
}

void CFlatButton::SetFlatFocus(bool on)
{
    m_flatFocus = on;
    update();
}

void CFlatButton::SetColour(ColorIndex index, const QColor& color)
{
    m_colors.at(index) = color;
    update();
}

QColor CFlatButton::GetColour(ColorIndex index) const
{
    // The checked access throws for an index out of range, which makes the plain one after it
    // sound.
    if (m_colors.at(index).isValid())
        return m_colors[index];
    return palette().color(index == kActiveText || index == kText ? QPalette::ButtonText : QPalette::Button);
}

void CFlatButton::SetDefaultColours()
{
    m_colors = {};
    update();
}

bool CFlatButton::event(QEvent* event)
{
    // Reporting the event as handled keeps the base class from showing the tip, while its text
    // stays set.
    return (event->type() == QEvent::ToolTip && !m_showsTip) || QToolButton::event(event);
}

void CFlatButton::paintEvent(QPaintEvent*)
{
    QStylePainter painter(this);
    QStyleOptionToolButton option;
    initStyleOption(&option);

    const bool pressed = isDown() || isChecked();
    const bool active = pressed || (underMouse() && isEnabled());
    // The other icon is the one at rest. For a checkable button hovering does not count, or it
    // would look checked under the mouse.
    if (!m_otherIcon.isNull() && !(isCheckable() ? pressed : active))
        option.icon = m_otherIcon;
    // Painted here as well as put in the palette, because a style may draw no ground for a flat
    // button at rest.
    if (const QColor& ground = m_colors[active ? kActiveBackground : kBackground]; ground.isValid()) {
        painter.fillRect(rect(), ground);
        option.palette.setColor(QPalette::Button, ground);
    }
    // A disabled button keeps the desktop's greyed text, whatever colour was set.
    if (const QColor& ink = m_colors[active ? kActiveText : kText]; ink.isValid() && isEnabled())
        option.palette.setColor(QPalette::ButtonText, ink);
    // Without these flags the style draws no raised or sunken edge. The icon and colours were
    // chosen above from the button itself, so they still follow its state.
    if (autoRaise() && !m_border)
        option.state &= ~(QStyle::State_MouseOver | QStyle::State_Raised | QStyle::State_Sunken | QStyle::State_On);
    if (autoRaise() && !m_flatFocus)
        option.state &= ~QStyle::State_HasFocus;
    painter.drawComplexControl(QStyle::CC_ToolButton, option);
}

} // namespace zelto
