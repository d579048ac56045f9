#include "TextureEd/MenuKeys.h"

#include "controls/commands/CommandRouter.h"

#include <QApplication>
#include <QKeyEvent>
#include <QMenu>
#include <QMenuBar>

namespace zelto {

MenuKeys::MenuKeys(QMenuBar& menus, CommandRouter& router) : QObject(&router), m_menus(menus), m_router(router)
{
    qApp->installEventFilter(this);
}

bool MenuKeys::eventFilter(QObject* watched, QEvent* event)
{
    const bool isKey = event->type() == QEvent::KeyPress || event->type() == QEvent::ShortcutOverride;
    if (!isKey || !watched->isWidgetType() || static_cast<QWidget*>(watched)->window() != m_menus.window())
        return false;
    const auto& key = static_cast<const QKeyEvent&>(*event);
    QAction* menu = FindMenu(key);
    if (!menu || m_router.WantsKey(ShortcutOf(key)))
        return false;
    event->accept(); // of a ShortcutOverride: no mnemonic takes the key, and its KeyPress follows
    if (event->type() != QEvent::KeyPress)
        return true;
    m_menus.setActiveAction(menu);
    if (menu->menu()) { // Enter runs its first item
        QKeyEvent down(QEvent::KeyPress, Qt::Key_Down, Qt::NoModifier);
        QApplication::sendEvent(menu->menu(), &down);
    }
    return true;
}

QAction* MenuKeys::FindMenu(const QKeyEvent& key) const
{
    for (QAction* menu : m_menus.actions())
        if (QKeySequence::mnemonic(menu->text()) == QKeySequence(key.keyCombination()) && key.key() != 0)
            return menu;
    return nullptr;
}

} // namespace zelto
