/*
 * A push button whose menu is filled by the caller's function just before it shows, and is then
 * centred below the button.
 */
#include "controls/widgets/CMenuButtonCtrl.h"

#include "foundation/WindowPlacement.h"

#include <QMenu>
#include <QScreen>

namespace zelto {

namespace {

/// Opens in the middle below its button, not at the button's edge.
class MenuBelowMiddle : public QMenu {
public:
    using QMenu::QMenu;

protected:
    void showEvent(QShowEvent* event) override
    {
        const QWidget& button = *parentWidget();
        QRect place = geometry();
        // Only the horizontal place changes: with the button's middle at 500, a menu 200 wide
        // starts at about 400.
        place.moveCenter({button.mapToGlobal(button.rect().center()).x(), place.center().y()});
        move(ClampWindowToScreen(button.screen()->availableGeometry(), place).topLeft());
        QMenu::showEvent(event);
    }
};

} // namespace

CMenuButtonCtrl::CMenuButtonCtrl(const QString& text, std::function<void(QMenu&)> fill, QWidget* parent)
    : QPushButton(text, parent)
{
    auto* popup = new MenuBelowMiddle(this);
    connect(popup, &QMenu::aboutToShow, this, [popup, fill = std::move(fill)] {
        // Without this, the entries would pile up with each opening.
        popup->clear();
        fill(*popup);
    });
    setMenu(popup);
}

} // namespace zelto
