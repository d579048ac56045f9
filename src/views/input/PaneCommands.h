#pragma once

#include "controls/commands/CommandSet.h"

namespace zelto {

class BaseView;
class ViewController;

/// The commands of the panes' menus and keys, for the pane that `ViewController::GetCommandPane` answers.
class PaneCommands : public CommandSet {
public:
    explicit PaneCommands(ViewController& panes);

    /// Without those that only a pane's menu has.
    std::optional<CommandState> Query(CommandId id) const override;
    bool Execute(CommandId id) override;

private:
    void AddForPane(CommandId id, const std::function<void(BaseView&)>& run, std::function<CommandState()> state = {});
    void AddChoices();
    void AddZooms();
    /// For a command that may change the pane's backdrop.
    void AddForBackdrop(CommandId id, void (BaseView::*run)());

    ViewController& m_panes;
};

} // namespace zelto
