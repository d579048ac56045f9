#pragma once

#include "controls/commands/CommandMenu.h"

#include <QToolBar>

#include <initializer_list>

namespace zelto {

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
