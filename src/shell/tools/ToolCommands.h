#pragma once

#include "controls/commands/CommandTarget.h"
#include "shell/tools/CustomTool.h"

#include <vector>

namespace zelto {

class UserInterface;

/// The custom tools as commands, from `CommandId::FirstCustomTool` on. They are read from the settings once.
class ToolCommands : public CommandTarget {
public:
    static constexpr int kMostTools = 51;

    /// Also enters an installed model converter into the settings, unless a tool runs it already.
    explicit ToolCommands(UserInterface& user);

    std::optional<CommandState> Query(CommandId id) const override;
    bool Execute(CommandId id) override;

private:
    const CustomTool* Find(CommandId id) const;

    UserInterface& m_user;
    std::vector<CustomTool> m_tools;
};

} // namespace zelto
