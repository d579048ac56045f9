#pragma once

#include "controls/commands/CommandTarget.h"
#include "controls/commands/Shortcut.h"

#include <QObject>

#include <map>
#include <vector>

class QAction;

namespace zelto {

class CommandList;

/// The commands of one window: hands each to the window's targets in turn, and makes the actions
/// that stand for them in menus, toolbars and buttons.
class CommandRouter : public QObject, public CommandTarget {
    Q_OBJECT

public:
    explicit CommandRouter(const CommandList& list, QObject* parent = nullptr);

    const CommandList& GetList() const { return m_list; }

    /// What a target works on. The command list can keep a command to the panes and their edit modes.
    enum class Role { Window, Panes };

    /// Targets are asked in the order of adding. A router may be another router's target.
    void AddTarget(CommandTarget& target, Role role = Role::Window);
    void RemoveTarget(CommandTarget& target);

    /// The answer of the first target that knows the command.
    std::optional<CommandState> Query(CommandId id) const override;
    /// Offers the command to every target until one takes it; a disabled command is not offered.
    bool Execute(CommandId id) override;
    /// Executes the command once the present event has been handled.
    void Post(CommandId id);

    /// Whether one of the key's commands is enabled.
    bool WantsKey(Shortcut shortcut) const;
    /// Runs the first of the key's commands that a target takes.
    bool ExecuteKey(Shortcut shortcut);

    /// The one action of a command, owned by the router: text, icon and tips from the command
    /// table, key text from the list. It is hidden while no target knows the command.
    QAction* GetAction(CommandId id);

    /// Brings all actions up to date. Happens by itself after each command; call it when a state
    /// may have changed for another reason.
    void UpdateActions();

private:
    struct Target {
        CommandTarget* target;
        Role role;
    };

    /// The target's own answer, as far as the flags of the command's line let it stand.
    std::optional<CommandState> Ask(const Target& target, CommandId id) const;
    void UpdateAction(CommandId id, QAction& action) const;

    const CommandList& m_list;
    std::vector<Target> m_targets;
    std::map<CommandId, QAction*> m_actions;
};

} // namespace zelto
