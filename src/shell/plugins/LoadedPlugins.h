#pragma once

#include "shell/help/CDlgPluginList.h"

namespace zelto {

class PluginManager;

/// What "Loaded Plugins" shows: an entry for each library, in the order of loading.
std::vector<PluginListEntry> ListLoadedPlugins(const PluginManager& manager);

} // namespace zelto
