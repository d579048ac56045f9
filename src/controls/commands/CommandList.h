#pragma once

#include "controls/commands/CAcceleratorManager.h"
#include "controls/commands/CommandListEntry.h"
#include "controls/commands/MouseModeModifiers.h"

#include <QString>

namespace zelto {

class UserInterface;

/// The keys of the commands, from "Commandlist.h" and "CommandList.txt". A list that was not
/// loaded has no keys, and the usual modifiers for the mouse.
class CommandList {
public:
    /// Reads both files from the home folder; false when one of them cannot be opened. `user` is
    /// told of numbers that have two names.
    bool LoadCommandList(const std::string& homeFolder, UserInterface& user);

    void AddCommand(CommandListEntry entry);
    /// Its key comes before the same key of the files, whenever it is added.
    void AddPluginCommand(CommandId id, std::string name, Shortcut key);

    /// The first entry of that command, or null.
    const CommandListEntry* FindCommand(CommandId id) const;

    /// The commands to offer a key stroke to, those of plugins first, then in the order of the file.
    std::vector<CommandId> CommandsOfKey(Shortcut shortcut) const;

    /// "Ctrl-N"; empty for a command without a key.
    QString KeyText(CommandId id) const;

    /// The text of a menu item, with a tab and the command's key in place of what follows a tab.
    QString DecorateMenuText(CommandId id, const QString& text) const;

    const MouseModeModifiers& GetMouseModeModifiers() const { return m_mouseModes; }

private:
    std::vector<CommandId> OwnCommandsOfKey(Shortcut shortcut) const;
    Qt::KeyboardModifiers ModifierMaskOf(CommandId id) const;

    std::vector<CommandListEntry> m_entries;
    CAcceleratorManager m_accelerators;
    MouseModeModifiers m_mouseModes;
};

} // namespace zelto
