/*
 * Keeps an image and perhaps a second one for the disabled state, and has ShowImage hand the
 * fitting one to the base button.
 */
#include "controls/widgets/CCtrlBitmapButton.h"

#include "controls/Icons.h"

#include <QEvent>

namespace zelto {

CCtrlBitmapButton::CCtrlBitmapButton(const QIcon& image, const QString& tip, QWidget* parent)
    : CFlatButton(image, tip, parent), m_image(image)
{
    SetFlatFocus(true);
}

void CCtrlBitmapButton::SetImage(const QIcon& image, std::optional<QIcon> disabledImage)
{
    m_image = image;
    m_disabledImage = std::move(disabledImage);
    ShowImage();
}

void CCtrlBitmapButton::SetObjectImage(std::string_view name)
{
    SetImage(Icon(name));
}

void CCtrlBitmapButton::SetCaption(const QString& caption, Alignment alignment)
{
    setText(caption);
    SetAlignment(alignment);
}

void CCtrlBitmapButton::changeEvent(QEvent* event)
{
    // Without a disabled image the icon is the same in both states, and Qt greys it by itself.
    if (event->type() == QEvent::EnabledChange && m_disabledImage)
        ShowImage();
    CFlatButton::changeEvent(event);
}

void CCtrlBitmapButton::ShowImage()
{
    // Only an unset image falls back to m_image; a null icon that was set is used as it is.
    setIcon(isEnabled() ? m_image : m_disabledImage.value_or(m_image));
}

} // namespace zelto
