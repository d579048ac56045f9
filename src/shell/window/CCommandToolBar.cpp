/*
 * Turns lists of command ids into actions on a widget, and sets up a toolbar that can be moved but
 * not torn off.
 */
#include "shell/window/CCommandToolBar.h"

#include "controls/commands/CommandRouter.h"

namespace zelto {
namespace {

constexpr QSize kIconSize(22, 22);

} // namespace

void AddCommands(QWidget& holder, CommandRouter& commands, std::initializer_list<CommandId> ids)
{
    for (const CommandId id : ids) {
        // `None` stands for a separator and gets a fresh action owned by the holder; other ids
        // take the router's action.
        QAction* action = id == CommandId::None ? new QAction(&holder) : commands.GetAction(id);
        action->setSeparator(id == CommandId::None);
        holder.addAction(action);
    }
}

CCommandToolBar::CCommandToolBar(const QString& title, const char* name, CommandRouter& commands, QWidget* parent)
    : QToolBar(title, parent), m_commands(commands)
{
    setObjectName(name);
    setIconSize(kIconSize);
    setFloatable(false);
}

} // namespace zelto
