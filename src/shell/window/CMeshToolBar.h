#pragma once

#include "controls/commands/CommandMenu.h"

#include <QToolBar>

#include <initializer_list>

namespace zelto {

/// The toolbars of the main window and of the mesh edit mode. Their buttons are commands, with icons and tips from the
/// command table.
class CMeshToolBar : public QToolBar {
    Q_OBJECT

public:
    /// `name` is what its place is stored under.
    CMeshToolBar(const QString& title, const char* name, CommandRouter& commands, QWidget* parent);

    void AddButtons(std::initializer_list<CommandId> ids) { AddCommands(*this, m_commands, ids); }

private:
    CommandRouter& m_commands;
};

} // namespace zelto
