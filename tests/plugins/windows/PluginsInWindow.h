#pragma once

#include "plugins/ScriptedPlugin.h"
#include "support/window/AppDriver.h"
#include "support/window/FormDriver.h"

#include <gmock/gmock.h>

namespace zelto::test {

/// The real main window. The plugins that a test adds are loaded by `app.Restart()`.
struct PluginsInWindow : testing::Test {
    ScriptedPlugin& AddPlugin(const std::string& name = "test")
    {
        return plugins.emplace_back(app.Home().File("Plugins/"), name);
    }
    /// A library of the build folder, such as "examples/plugins/star.so".
    void CopyPlugin(const std::string& built)
    {
        WriteFile(app.Home().File("Plugins" + built.substr(built.rfind('/'))), ReadFile(BuildFile(built)));
    }
    /// Restarts with one more that has a scene interface, and answers its table, whose entries can still be set.
    ZeltoSceneTable& StartWithScenePlugin()
    {
        ZeltoSceneTable* loaded = nullptr;
        AddPlugin("scene").AddScene("scene-id", [&](ZeltoSceneTable& table) { loaded = &table; });
        app.Restart();
        return *loaded;
    }
    void TearDown() override { entriesAreLive = false; }

    std::deque<ScriptedPlugin> plugins;
    AppDriver app;
};

} // namespace zelto::test
