/*
 * Turns the textual plugin ids and command numbers that resources use into queries to the manager,
 * which holds the only state.
 */
#include "plugins/PluginLookup.h"

#include "plugins/PluginManager.h"

namespace zelto {

PluginInterface* FindPluginInterface(const PluginManager& manager, std::string_view idText)
{
    return manager.FindInterface(PluginId::FromString(idText));
}

std::string GetPluginDllName(const PluginManager& manager, std::string_view idText)
{
    return manager.GetDllNameById(PluginId::FromString(idText));
}

std::string GetCommandText(const PluginManager& manager, int command)
{
    int pluginCommand = 0;
    PluginInterface* owner = manager.FindCommandTarget(command, pluginCommand);
    // Only object interfaces carry a kind name, so commands of other interfaces end up empty.
    const ObjectInterface* kind = owner ? owner->As<ObjectInterface>() : nullptr;
    return kind ? PluginText(kind->GetTable().name) : std::string();
}

} // namespace zelto
