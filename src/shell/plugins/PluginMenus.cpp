/*
 * Places plugin actions on the menu bar or in a menu found by its `objectName`.
 */
#include "shell/plugins/PluginMenus.h"

#include <QMenuBar>

namespace zelto {
namespace {

constexpr char kPlaceholderName[] = "placeholder";

QAction* FindOwnAction(const QMenu& menu, const char* name)
{
    return menu.findChild<QAction*>(name, Qt::FindDirectChildrenOnly);
}

} // namespace

void AddPluginPlaceholder(QMenu& menu)
{
    QAction* placeholder = menu.addAction(QMenu::tr("(Empty)"));
    placeholder->setObjectName(kPlaceholderName);
    placeholder->setEnabled(false);
}

void AddPluginItem(QMenuBar& bar, const char* menuName, QAction& item)
{
    if (menuName == menus::kBar) {
        bar.insertAction(bar.actions().constLast(), &item);
        return;
    }
    QMenu& menu = *bar.findChild<QMenu*>(menuName);
    // A separator leaves "(Empty)" standing. Once that is gone the search gives null, and deleting
    // null does nothing.
    if (!item.isSeparator())
        delete FindOwnAction(menu, kPlaceholderName);
    // Without the end mark the search gives null, and `insertAction` appends.
    menu.insertAction(FindOwnAction(menu, menus::kEndOfPluginItems), &item);
}

} // namespace zelto
