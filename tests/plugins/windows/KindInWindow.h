#pragma once

#include "plugins/ScriptedKind.h"
#include "plugins/windows/PluginsInWindow.h"

namespace zelto::test {

/// The main window with a plugin that has a kind of object.
struct KindInWindow : PluginsInWindow {
    ScriptedPlugin& AddKind(std::function<void(ZeltoObjectTable&)> fill = {})
    {
        ScriptedPlugin& plugin = AddPlugin("things");
        kind.AddTo(plugin, std::move(fill));
        return plugin;
    }
    Object& CreateThing() { return app.Create(CommandId::FirstPluginCreate); }
    /// What the plugin has heard since the last call.
    std::vector<std::string> Heard() { return std::exchange(heard, {}); }

    ScriptedKind kind;
    std::vector<std::string> heard;
};

} // namespace zelto::test
