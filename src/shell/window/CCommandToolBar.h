#pragma once

#include "controls/commands/CommandId.h"

#include <QToolBar>

#include <initializer_list>

namespace zelto {

class CommandRouter;

/// Appends the commands' actions to a menu or a toolbar; `CommandId::None` stands for a separator.
void AddCommands(QWidget& holder, CommandRouter& commands, std::initializer_list<CommandId> ids);

/// A toolbar of the main window. Its buttons are commands, with their icons and tips from the command table.
class CCommandToolBar : public QToolBar {
    Q_OBJECT

public:
    /// `name` is what its place is stored under.
    CCommandToolBar(const QString& title, const char* name, CommandRouter& commands, QWidget* parent);

    void AddButtons(std::initializer_list<CommandId> ids) { AddCommands(*this, m_commands, ids); }

private:
    CommandRouter& m_commands;
};

} // namespace zelto
