#pragma once

#include "controls/commands/CommandTarget.h"

#include <functional>
#include <map>

namespace zelto {

/// A command target made of one function per command:
///
///     Add(CommandId::Undo, [this] { Undo(); }, [this] { return CommandState{.enabled = CanUndo()}; });
class CommandSet : public CommandTarget {
public:
    CommandSet() = default;
    CommandSet(const CommandSet&) = delete;
    CommandSet& operator=(const CommandSet&) = delete;

    /// Without `state` the command is enabled unless the command list disables it. A disabled command is declined.
    void Add(CommandId id, std::function<void()> run, std::function<CommandState()> state = {});

    std::optional<CommandState> Query(CommandId id) const override;
    bool Execute(CommandId id) override;

private:
    struct Handler {
        std::function<void()> run;
        std::function<CommandState()> state;
    };
    std::map<CommandId, Handler> m_handlers;
};

} // namespace zelto
