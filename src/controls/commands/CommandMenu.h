#pragma once

#include "controls/commands/CommandId.h"

#include <QString>

#include <vector>

class QPoint;
class QWidget;

namespace zelto {

class CommandTarget;

/// As it is made, a separator.
struct CommandMenuItem {
    QString text = {};
    CommandId command = CommandId::None;
};

/// Opens a context menu of commands, each enabled as the target answers, and returns at once.
void ShowCommandMenu(QWidget& owner, CommandTarget& commands, const std::vector<CommandMenuItem>& items,
                     const QPoint& globalPoint);

} // namespace zelto
