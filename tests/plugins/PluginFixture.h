#pragma once

#include "materials/CTextureDoc.h"
#include "materials/PlainMaterial.h"
#include "plugins/PluginHandles.h"
#include "plugins/PluginHost.h"
#include "plugins/ScriptedPlugin.h"
#include "support/Waiting.h"
#include "support/window/EditorFixture.h"

namespace zelto::test {

/// Takes down the notices about plugins, each as a word and the plugin's file.
struct RecordingPluginPrompts : PluginPrompts {
    void ShowWarning(const PluginWarning& warning) override
    {
        constexpr const char* kWords[] = {"incompatible ", "unknown ", "duplicate "};
        notices.push_back(kWords[static_cast<int>(warning.kind)] + warning.plugin.fileName);
        lastWarning = warning;
    }
    void TellMissing(const PluginTexts& plugin) override { notices.push_back("missing " + plugin.fileName); }
    void TellWrongAmountWritten(const PluginTexts& plugin) override { notices.push_back("wrote " + plugin.fileName); }
    bool AskToCorrectPosition(const PluginTexts& plugin) override
    {
        notices.push_back("read " + plugin.fileName);
        return corrects;
    }

    std::vector<std::string> notices;
    std::optional<PluginWarning> lastWarning;
    bool corrects = true;
};

/// A host without a window, on an empty scene that has materials.
struct PluginFixture : ::testing::Test {
    PluginFixture()
    {
        preferences.Change([&](GlobalState& state) {
            state.PluginsPath = pluginFolder;
            state.PrintPathPOV = folder.Path();
        });
    }
    void TearDown() override { entriesAreLive = false; }

    // Plugins are added, and then all loaded at once by `host.LoadPlugins()`.

    ScriptedPlugin& AddPlugin(const std::string& name = "test") { return scripted.emplace_back(pluginFolder, name); }
    /// A library of the build folder, such as "examples/plugins/star.so".
    void CopyPlugin(const std::string& built)
    {
        WriteFile(pluginFolder + built.substr(built.rfind('/') + 1), ReadFile(BuildFile(built)));
    }
    /// Loads all with one more that has a scene interface, and answers its table, whose entries can still be set.
    ZeltoSceneTable& LoadScenePlugin()
    {
        ZeltoSceneTable* loaded = nullptr;
        AddPlugin("scene").AddScene("scene-id", [&](ZeltoSceneTable& table) { loaded = &table; });
        host.LoadPlugins();
        return *loaded;
    }

    CZeltoDoc& Doc() { return session.GetDocument(); }
    Object& Create(ObjectType type) { return *session.CreateNewObject(type); }
    ZeltoObject HandleOf(BaseObject& object) { return host.GetHandles().HandleOf(&object); }
    void AddMaterial(const std::string& name)
    {
        AsTextureDoc(Doc().GetMaterials())->GetModel().AddTopItem(MakePlainMaterial(name, {}));
    }
    /// Lets the program work off what is posted.
    static void Settle()
    {
        for (int turn = 0; turn < 3; ++turn)
            QCoreApplication::processEvents();
    }

    TempFolder folder;
    const std::string pluginFolder = folder.File("Plugins/");
    std::deque<ScriptedPlugin> scripted;
    PluginManager manager;
    Preferences preferences{folder.Path()};
    ScriptedUser user;
    FileSelector files{preferences.Get(), user};
    EditSession session{{preferences.Get(), files, user, MakeSceneMaterials}, preferences, user};
    PluginWindow window;
    RecordingPluginPrompts prompts;
    PluginHost host{manager, session, window, prompts};
};

} // namespace zelto::test
