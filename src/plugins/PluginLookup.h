#pragma once

// Plugins as tables of resources and commands name them.

#include <string>
#include <string_view>

namespace zelto {

class PluginInterface;
class PluginManager;

/// `idText` is an id as 16 hex digits. Null when no loaded plugin has it.
PluginInterface* FindPluginInterface(const PluginManager& manager, std::string_view idText);
/// The tip of a command that creates a plugin's object: the kind's name. Empty for any other command.
std::string GetCommandText(const PluginManager& manager, int command);

// ---- Called by no program so far.

/// The file name of the library that has that interface; empty when none does.
std::string GetPluginDllName(const PluginManager& manager, std::string_view idText);

} // namespace zelto
