#pragma once

#include "controls/commands/CommandId.h"
#include "controls/commands/Shortcut.h"

#include <vector>

namespace zelto {

/// Knows which command a key stroke stands for.
class CAcceleratorManager {
public:
    /// Refuses a key that the command has already, a second name for a command, and a name that
    /// another command bears.
    bool SetAccel(Shortcut shortcut, CommandId id, std::string_view name);

    /// The command that was given this key first, or `CommandId::None`.
    CommandId Find(Shortcut shortcut) const;

private:
    struct Accelerator {
        Shortcut shortcut;
        CommandId id;
        std::string name;
    };
    std::vector<Accelerator> m_accelerators;
};

} // namespace zelto
