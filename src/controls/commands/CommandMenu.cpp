#include "controls/commands/CommandMenu.h"

#include "controls/commands/CommandRouter.h"

#include <QMenu>

namespace zelto {

void AddCommands(QWidget& holder, CommandRouter& commands, std::initializer_list<CommandId> ids)
{
    for (const CommandId id : ids) {
        QAction* action = id == CommandId::None ? new QAction(&holder) : commands.GetAction(id);
        action->setSeparator(id == CommandId::None);
        holder.addAction(action);
    }
}

void ShowCommandMenu(QWidget& owner, CommandTarget& commands, const std::vector<CommandMenuItem>& items,
                     const QPoint& globalPoint)
{
    auto* menu = new QMenu(&owner);
    menu->setAttribute(Qt::WA_DeleteOnClose);
    for (const CommandMenuItem& item : items) {
        const auto run = [&commands, id = item.command] { commands.Execute(id); };
        if (item.command == CommandId::None)
            menu->addSeparator();
        else if (const auto state = commands.Query(item.command))
            menu->addAction(item.text, &owner, run)->setEnabled(state->enabled);
    }
    menu->popup(globalPoint);
}

} // namespace zelto
