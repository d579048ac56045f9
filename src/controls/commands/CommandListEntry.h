#pragma once

#include "controls/commands/CommandId.h"
#include "controls/commands/Shortcut.h"

#include <map>

namespace zelto {

class CAcceleratorManager;

/// The names of "Commandlist.h" with their numbers.
using CommandNameMap = std::map<std::string, CommandId, std::less<>>;

/// One line of "CommandList.txt": a command with up to two keys.
struct CommandListEntry {
    enum Flag { EntryReserved = 0x1, EntryControllerCommand = 0x2, EntryAlwaysEnabled = 0x4 };

    static constexpr int kPluginContext = 99;

    /// Reads "command display-name [keys] flags". `context` is the number of the line's section.
    static CommandListEntry Parse(int context, std::string_view line, const CommandNameMap& names);

    bool IsValid() const;
    /// The first key as menus show it.
    std::string FormatShortcut() const;
    bool SharesShortcut(const CommandListEntry& other) const;
    void AddAccelerators(CAcceleratorManager& accelerators) const;

    CommandId id = CommandId::None;
    int flags = 0;
    std::string name;
    Shortcut first;
    Shortcut second;
    int context = 0;
};

} // namespace zelto
