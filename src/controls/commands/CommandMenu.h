#pragma once

#include "controls/commands/CommandId.h"

#include <QString>

#include <vector>

class QPoint;
class QWidget;

namespace zelto {

class CommandRouter;
class CommandTarget;

/// Appends the commands' actions to a menu or a toolbar; `CommandId::None` stands for a separator.
void AddCommands(QWidget& holder, CommandRouter& commands, std::initializer_list<CommandId> ids);

/// As it is made, a separator.
struct CommandMenuItem {
    QString text = {};
    CommandId command = CommandId::None;
};

/// Opens a context menu of commands, each enabled as the target answers, and returns at once.
void ShowCommandMenu(QWidget& owner, CommandTarget& commands, const std::vector<CommandMenuItem>& items,
                     const QPoint& globalPoint);

} // namespace zelto
