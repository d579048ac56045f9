#include "foundation/log/Log.h"
#include "plugins/PluginFixture.h"
#include "plugins/PluginLookup.h"

#include <filesystem>

namespace zelto::test {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

struct PluginLoading : PluginFixture {
    /// Answers the log.
    std::string Load()
    {
        SetLogFolder(folder.Path());
        PluginLogEnabled = true;
        host.LoadPlugins();
        PluginLogEnabled = false;
        EXPECT_THAT(prompts.notices, IsEmpty()) << "they wait for the end of the start";
        host.FinishStartup();
        return ReadFile(folder.File("LoadPlugins.log"));
    }

    /// Each library with the number of its interfaces.
    std::vector<std::string> Loaded()
    {
        std::vector<std::string> loaded;
        for (int index = 0; const PluginDll* dll = manager.GetDll(index); ++index)
            loaded.push_back(fmt::format("{} {}", dll->GetFileName(), dll->GetInterfaces().size()));
        return loaded;
    }

    static void FillMenu(ZeltoMenuTable& table)
    {
        table.Command = [](int) { return 0; };
        table.GetItemEx = [](int, ZeltoMenuItemRecord*) { return 1; };
    }
};

TEST_F(PluginLoading, TheLibrarysVersionDecides)
{
    for (const int version : {2000, 1999, 1103, 1102})
        AddPlugin(fmt::format("v{}", version)).AddScene(fmt::format("{}", version)).info.version = version;
    AddPlugin("old files").Add(ZELTO_INTERFACE_FILES, 100, "files").info.version = 1000;

    const std::string log = Load();
    EXPECT_THAT(Loaded(), ElementsAre("old files.so 1", "v1103.so 1", "v1999.so 1"));
    EXPECT_THAT(log, HasSubstr("Incompatible version: Plugin reports V2.000. Zelto support up to V1.104\n"
                               "Failed to load v2000.so\n"));
    EXPECT_THAT(log, HasSubstr(" Interfaces  : 1\n   1. : Plugin Scene V2.10\nSuccessfully loaded v1999.so\n"));
    EXPECT_THAT(prompts.notices, ElementsAre("incompatible v1102.so"));
    EXPECT_THAT(prompts.lastWarning->reason, HasSubstr("written for Zelto V3.1 and"));
}

TEST_F(PluginLoading, ARefusedInterfaceCostsTheLibraryAndAnUnknownOneOnlyItself)
{
    AddPlugin("a")
        .Add<ZeltoMenuTable>(ZELTO_INTERFACE_MENU, 102, "menu", FillMenu)
        .Add(ZELTO_INTERFACE_OBJECT, 111, "o");
    AddPlugin("b").AddScene("scene").Add(9, 100, "ninth").Add(ZELTO_INTERFACE_FILES, 100, "files");
    AddPlugin("c")
        .Add(ZELTO_INTERFACE_IMPORT, 100, "no", {}, ZELTO_ERROR_VERSION)
        .Add(ZELTO_INTERFACE_EXPORT, 100, "menu");

    EXPECT_THAT(Load(), HasSubstr("Plugin Import V1.00\nCould not load interface!\n"));
    EXPECT_THAT(Loaded(), ElementsAre("b.so 2", "c.so 1"));
    EXPECT_THAT(prompts.notices, ElementsAre("incompatible a.so", "unknown b.so"));
}

TEST_F(PluginLoading, TheFirstToHaveAnIdKeepsIt)
{
    AddPlugin("a").AddScene("same").Add(ZELTO_INTERFACE_FILES, 100, "same");
    AddPlugin("b").AddScene("same").AddScene("own");
    Load();
    EXPECT_THAT(Loaded(), ElementsAre("a.so 1", "b.so 1"));
    EXPECT_THAT(prompts.notices, ElementsAre("duplicate a.so", "duplicate b.so"));
    EXPECT_EQ(prompts.lastWarning->holder.fileName, "a.so");
    EXPECT_EQ(manager.GetDllNameById(ToPluginId("same\0\0\0")), "a.so");
    EXPECT_EQ(manager.GetDllNameById(ToPluginId("nobody's")), "");
    EXPECT_EQ(GetPluginDllName(manager, "73616D6500000000"), "a.so");
    EXPECT_EQ(FindPluginInterface(manager, "73616D6500000001"), nullptr);
}

TEST_F(PluginLoading, ATableStaysGoodAlsoWhenItsInterfaceIsDropped)
{
    std::vector<ZeltoSceneTable*> tables;
    const auto note = [&](ZeltoSceneTable& table) { tables.push_back(&table); };
    AddPlugin("a").AddScene("same", note).AddScene("same", note);
    AddPlugin("b")
        .Add<ZeltoSceneTable>(ZELTO_INTERFACE_SCENE, ZELTO_SCENE_VERSION, "no", note, ZELTO_ERROR_FAILED)
        .AddScene("own");
    Load();
    EXPECT_THAT(Loaded(), ElementsAre("a.so 1", "b.so 1"));
    ASSERT_EQ(tables.size(), 3U);
    for (const ZeltoSceneTable* table : tables) {
        ZeltoObject selected = nullptr;
        EXPECT_EQ(table->GetSelectedSceneObject(&selected), ZELTO_OK);
    }
}

TEST_F(PluginLoading, AMenuNeedsItsCommandAndItsItems)
{
    const auto oldItems = [](ZeltoMenuTable& table) {
        table.GetItem = [](int32_t*, int, int32_t*, const char**, intptr_t*) { return 1; };
    };
    const auto both = [&](ZeltoMenuTable& table) {
        oldItems(table);
        table.Command = [](int) { return 0; };
    };
    AddPlugin("old").Add<ZeltoMenuTable>(ZELTO_INTERFACE_MENU, 101, "1", both);
    AddPlugin("new").Add<ZeltoMenuTable>(ZELTO_INTERFACE_MENU, 102, "2", FillMenu);
    AddPlugin("new items, old version").Add<ZeltoMenuTable>(ZELTO_INTERFACE_MENU, 101, "3", FillMenu);
    AddPlugin("no command").Add<ZeltoMenuTable>(ZELTO_INTERFACE_MENU, 102, "4", oldItems);
    Load();
    EXPECT_THAT(Loaded(), ElementsAre("new.so 1", "old.so 1"));
}

TEST_F(PluginLoading, ATableIsOfferedWithItsSizeAndTheLowerVersion)
{
    std::vector<std::pair<int, int>> offered;
    const auto note = [&](ZeltoSceneTable& table) { offered.emplace_back(table.size, table.version); };
    AddPlugin().AddScene("newer", note, 230).AddScene("older", note, 150);
    Load();
    const int size = sizeof(ZeltoSceneTable);
    EXPECT_THAT(offered, ElementsAre(std::pair(size, 210), std::pair(size, 150)));
}

TEST_F(PluginLoading, TheStartGoesOnAfterFilesThatAreNoPlugins)
{
    WriteFile(pluginFolder + "a.so", "text");
    CopyPlugin("tests/plugins/fixtures/no_exports.so");
    CopyPlugin("tests/plugins/fixtures/scripted.so"); // without a script it declines
    ZeltoPluginInfo& info = AddPlugin("z").AddScene("z").info;
    std::memset(info.name, 'n', sizeof info.name);

    const std::string log = Load();
    EXPECT_THAT(Loaded(), ElementsAre("z.so 1"));
    EXPECT_EQ(manager.GetDll(0)->GetPluginName(), std::string(31, 'n'));
    EXPECT_THAT(user.messages, ElementsAre(HasSubstr("The Plugin 'a.so' could not be loaded.")));
    for (const char* line : {"DLL was not loaded!\nGetLastError ->  /", "  Length          : 4\n",
                             "Call to GetProcAddress(\"GetDLLInfo\") failed!\nFailed to load no_exports.so",
                             "Call to GetDLLInfo returned false\nFailed to load scripted.so"})
        EXPECT_THAT(log, HasSubstr(line));
}

TEST_F(PluginLoading, FoldersAreSearchedInTurnAndTheCurrentOneNever)
{
    AddPlugin("a").AddScene("a");
    scripted.emplace_back(folder.File("first/"), "z").AddScene("z");
    scripted.emplace_back(folder.Path(), "here").AddScene("here");
    preferences.Change([&](GlobalState& state) {
        state.PluginsPath = fmt::format("{0}first;;{0}nowhere;{1};{1};", folder.Path(), pluginFolder);
    });
    const std::filesystem::path before = std::filesystem::current_path();
    std::filesystem::current_path(folder.Path());
    Load();
    std::filesystem::current_path(before);
    EXPECT_THAT(Loaded(), ElementsAre("z.so 1", "a.so 1"));
    EXPECT_THAT(prompts.notices, IsEmpty());
}

} // namespace
} // namespace zelto::test
