#pragma once

#include "plugins/PluginHandles.h"
#include "plugins/PluginHost.h"
#include "plugins/ScriptedKind.h"
#include "support/window/AppDriver.h"
#include "support/window/FormDriver.h"

#include <gmock/gmock.h>

namespace zelto::test {

/// The main window with a plugin that has a kind of object. `app.Restart()` loads it.
struct KindInWindow : testing::Test {
    void TearDown() override { entriesAreLive = false; }

    ScriptedPlugin& AddKind(std::function<void(ZeltoObjectTable&)> fill = {})
    {
        kind.AddTo(plugin.emplace(app.Home().File("Plugins/"), "things"), std::move(fill));
        return *plugin;
    }
    Object& CreateThing() { return app.Create(CommandId::FirstPluginCreate); }
    /// What the plugin has heard since the last call.
    std::vector<std::string> Heard() { return std::exchange(heard, {}); }

    std::optional<ScriptedPlugin> plugin;
    ScriptedKind kind;
    std::vector<std::string> heard;
    AppDriver app;
};

} // namespace zelto::test
