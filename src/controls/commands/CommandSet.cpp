#include "controls/commands/CommandSet.h"

namespace zelto {

void CommandSet::Add(CommandId id, std::function<void()> run, std::function<CommandState()> state)
{
    m_handlers[id] = {std::move(run), std::move(state)};
}

std::optional<CommandState> CommandSet::Query(CommandId id) const
{
    const auto found = m_handlers.find(id);
    if (found == m_handlers.end())
        return std::nullopt;
    return found->second.state ? found->second.state() : CommandState{.ruledByList = true};
}

bool CommandSet::Execute(CommandId id)
{
    const auto state = CommandSet::Query(id);
    if (!state || !state->enabled)
        return false;
    m_handlers.at(id).run();
    return true;
}

} // namespace zelto
