#pragma once

#include "controls/commands/CommandId.h"

#include <QString>

#include <span>

namespace zelto {

/// How a command presents itself in menus, toolbars and tips.
struct CommandInfo {
    CommandId id;
    const char* name; ///< In the command list files.
    const char* keys; ///< As shipped; the user's stand in `CommandList`.
    const char* text;
    const char* tip;       ///< For the status bar; a second line is for its button, in place of the text.
    const char* icon = ""; ///< For `Icon`; empty when it has none.
    bool checkable = false;

    QString MenuText() const;
    QString StatusTip() const;
    /// Empty when the text serves.
    QString ToolTip() const;
};

std::span<const CommandInfo> AllCommands();

/// Null for a number that the table does not hold.
const CommandInfo* FindCommandInfo(CommandId id);

} // namespace zelto
