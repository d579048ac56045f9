#pragma once

#include "controls/commands/CommandId.h"

#include <QString>

#include <string_view>
#include <vector>

class QPoint;
class QWidget;

namespace zelto {

class CommandRouter;
class CommandTarget;

/// Appends the commands' actions to a menu or a toolbar; `CommandId::None` stands for a separator.
void AddCommands(QWidget& holder, CommandRouter& commands, std::initializer_list<CommandId> ids);

/// A name of the user's as part of a menu text. A long one is cut in its middle, since copies differ at the end.
QString MenuTextOfName(std::string_view name);

/// As it is made, a separator.
struct CommandMenuItem {
    QString text = {};
    CommandId command = CommandId::None;
};

/// Opens a context menu of commands, each enabled as the target answers, and returns at once.
void ShowCommandMenu(QWidget& owner, CommandTarget& commands, const std::vector<CommandMenuItem>& items,
                     const QPoint& globalPoint);

} // namespace zelto
