#pragma once

#include "controls/commands/CommandTarget.h"

#include <QTabWidget>

namespace zelto {

class EditSession;

/// The tool panel beside the panes, with its tabs Create, Modify and Select. As a target it carries
/// out the commands that show a tab, and declines the one of the tab that is shown.
class CPropertySheetMain : public QTabWidget, public CommandTarget {
    Q_OBJECT

public:
    /// The buttons on the pages run their commands through `commands`.
    CPropertySheetMain(EditSession& editor, CommandTarget& commands, QWidget* parent = nullptr);

    std::optional<CommandState> Query(CommandId id) const override;
    bool Execute(CommandId id) override;

private:
    /// -1 when no tab belongs to the command.
    int IndexOfCommand(CommandId id) const;
    void AddPanelTab(QWidget* page, const QString& title, CommandId command);
};

} // namespace zelto
