#include "controls/widgets/CMenuButtonCtrl.h"

#include <QMenu>

namespace zelto {

CMenuButtonCtrl::CMenuButtonCtrl(const QString& text, std::function<void(QMenu&)> fill, QWidget* parent)
    : QPushButton(text, parent)
{
    auto* popup = new QMenu(this);
    connect(popup, &QMenu::aboutToShow, this, [popup, fill = std::move(fill)] {
        popup->clear();
        fill(*popup);
    });
    setMenu(popup);
}

} // namespace zelto
