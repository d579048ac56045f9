#pragma once

#include "controls/commands/CommandMenu.h"

#include <QToolBar>

#include <functional>

namespace zelto {

/// A fixed row of buttons.
class CDialogToolBar : public QToolBar {
public:
    CDialogToolBar();
    /// For commands of its window; `CommandId::None` stands for a separator.
    CDialogToolBar(CommandRouter& commands, std::initializer_list<CommandId> ids);

    /// For what is no command. `key` becomes the button's object name.
    QAction* AddButton(std::string_view key, std::string_view icon, const QString& tip,
                       const std::function<void()>& run);
};

} // namespace zelto
