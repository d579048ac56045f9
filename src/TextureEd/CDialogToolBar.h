#pragma once

#include "controls/commands/CommandMenu.h"

#include <QToolBar>

namespace zelto {

/// A fixed row of buttons for commands of its window; `CommandId::None` stands for a separator.
class CDialogToolBar : public QToolBar {
public:
    CDialogToolBar(CommandRouter& commands, std::initializer_list<CommandId> ids)
    {
        setMovable(false);
        AddCommands(*this, commands, ids);
    }
};

} // namespace zelto
