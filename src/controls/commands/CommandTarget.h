#pragma once

#include "controls/commands/CommandId.h"

#include <QString>

#include <optional>

namespace zelto {

/// How a command stands at this moment.
struct CommandState {
    bool enabled = true;
    bool checked = false;
    QString text = {}; ///< In place of the table's menu text, unless empty.
    /// The target has no rule for it: whether it is enabled stands in the command list.
    bool ruledByList = false;
};

/// Something that carries out commands. `CommandSet` makes one from a few functions.
class CommandTarget {
public:
    virtual ~CommandTarget() = default;

    /// Nothing for a command that is not this target's. Menus and toolbars leave out the commands
    /// that nobody knows.
    virtual std::optional<CommandState> Query(CommandId id) const = 0;

    /// False declines the command: the next target gets it, then the next command of the same key.
    virtual bool Execute(CommandId id) = 0;
};

} // namespace zelto
