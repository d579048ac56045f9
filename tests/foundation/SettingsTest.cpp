#include "foundation/settings/Preferences.h"
#include "foundation/settings/RecentFileList.h"
#include "foundation/settings/RegistryKey.h"
#include "support/DamagedCopies.h"
#include "support/TestFiles.h"

#include <gmock/gmock.h>

namespace zelto {
namespace {

using namespace test;
using testing::ElementsAre;

std::string SettingsFile()
{
    return getenv("XDG_CONFIG_HOME") + std::string("/Harnwick/Zelto For Windows.ini");
}

GlobalState LoadedState(const std::string& homeFolder = {})
{
    Preferences preferences(homeFolder);
    preferences.Load();
    return preferences.Get();
}

TEST(RegistryKey, ValuesKeepTheirKindAndIgnoreCase)
{
    const std::string longText = std::string(3000, 'a') + ", \"ä\";\\";
    {
        RegistryKey key;
        ASSERT_TRUE(key.Create(RegistryKeyPath("Options")));
        key.WriteBool("Flag", true);
        key.WriteDword("Count", 1);
        key.WriteDouble("Step", 0.25);
        key.WriteString("CommandLine", "first");
        key.WriteString("Commandline", longText);
    }
    EXPECT_THAT(ReadFile(SettingsFile()),
                testing::AllOf(testing::StartsWith("[Options]"), testing::HasSubstr("Step=0.25\n")));

    RegistryKey key;
    ASSERT_TRUE(key.Open(RegistryKeyPath("OPTIONS")));
    int number = 7;
    bool flag = false;
    std::string text;
    EXPECT_FALSE(key.ReadDword("Flag", number) || key.ReadBool("Count", flag) || key.ReadBinary("Flag", &number, 4));
    EXPECT_EQ(number, 7);
    EXPECT_TRUE(key.ReadBool("flag", flag) && flag);
    EXPECT_TRUE(key.ReadString("CommandLine", text));
    EXPECT_EQ(text, longText);
}

TEST(RegistryKey, EmptyKeysExistAndAreListedInOrder)
{
    RegistryKey key;
    for (const char* tool : {"b 100%2F", "C", "A/B", "c"}) {
        bool wasNew = false;
        key.Create(RegistryKeyPath("Tools\\") + tool, &wasNew);
        EXPECT_EQ(wasNew, *tool != 'c');
    }
    EXPECT_TRUE(key.Exists(RegistryKeyPath("Tools\\a/b")));
    EXPECT_FALSE(key.Exists("Software\\Other\\Tools"));

    key.SetRoot(RegistryKey::Root::User, RegistryKey::Access::ReadOnly);
    ASSERT_TRUE(key.Open(RegistryKeyPath("Tools")));
    EXPECT_FALSE(key.WriteDword("Count", 1));
    std::vector<std::string> names;
    for (std::string name; key.EnumKey(name);)
        names.push_back(name);
    EXPECT_THAT(names, ElementsAre("A/B", "b 100%2F", "C"));
}

TEST(Preferences, ChangesOfEveryKindAreStoredAndAnnounced)
{
    const TempFolder home;
    Preferences preferences(home.Path());
    int announced = 0;
    QObject::connect(&preferences, &Preferences::changed,
                     [&](const GlobalState& before) { announced += before.Display; });
    preferences.Change([](GlobalState& state) {
        state.Display = false;
        state.UndoBufferSize = 7;
        state.JitterRays = 0.125;
        state.Resolution = {1920, 1080};
        state.SnapRotate = {1, 2.5, 3};
        state.WireframeDivs[WireDivs::Torus] = 32;
        state.FormatDouble = "%.2f";
        state.PrintPathPOV = "/exports";
        state.AlignBitmaps = 8;
        state.BitmapSwapGreenAndBlue = false;
    });
    EXPECT_EQ(announced, 1);
    EXPECT_EQ(preferences.Get().PrintPathPOV, "/exports/");
    EXPECT_TRUE(LoadedState(home.Path()) == preferences.Get());

    preferences.Save();
    EXPECT_TRUE(LoadedState(home.Path()) == preferences.Get());
    EXPECT_THAT(ReadFile(SettingsFile()), testing::HasSubstr("SnapRotate=1.0 2.5 3.0\nSnapScale=0.1\n"));
}

TEST(Preferences, StoredValuesAreNotTrusted)
{
    RegistryKey key;
    key.Create(RegistryKeyPath("Options"));
    key.WriteBool("ShowLocalAxis", true);
    key.WriteDword("UndoBufferSize", -5);
    key.WriteDword("MosaicBegin", 24);
    key.WriteString("Resolution", "-3x200");
    key.WriteString("SnapScale", "0,5");
    key.WriteString("SnapRotate", "1 2");
    key.WriteString("SnapTranslate", "0 -1 3");
    key.Create(RegistryKeyPath("Config"));
    key.WriteString("FormatInt", "%s%n");
    key.WriteString("ModelPath", "/scenes");
    const std::array<int32_t, 10> divisions{-4, 13, INT32_MAX};
    key.WriteBinary("WireframeDivs", divisions.data(), sizeof divisions);

    const GlobalState state = LoadedState();
    EXPECT_EQ(std::tuple(state.ShowLocalAxis, state.UndoBufferSize, state.MosaicBegin), std::tuple(3, 1, 16));
    EXPECT_EQ(state.Resolution, (RenderSize{1, 200}));
    EXPECT_EQ(state.SnapScale, Vector3(0.5));
    EXPECT_EQ(state.SnapRotate, Vector3(1));
    EXPECT_EQ(state.SnapTranslate, Vector3(0, 0.1, 3));
    EXPECT_EQ(state.FormatInt, "%d");
    EXPECT_EQ(state.StartupScene, "/scenes/ZeltoStart.mdl");
    EXPECT_THAT(state.WireframeDivs, ElementsAre(8, 12, 1024, 8, 8, 8, 8, 0, 0, 0));
}

TEST(Preferences, TheStartingSettingsGiveWayToTheUsersOwn)
{
    const TempHome home;
    Preferences preferences(home.Path());
    preferences.Load();
    EXPECT_TRUE(preferences.Get().RaytraceToOpenGLBackdrop);
    EXPECT_FALSE(preferences.Get().CheckTexturesBeforeExport);

    preferences.Change([](GlobalState& state) { state.CheckTexturesBeforeExport = true; });
    EXPECT_TRUE(LoadedState(home.Path()).CheckTexturesBeforeExport);
}

TEST(Preferences, SurviveDamagedFiles)
{
    const TempFolder home;
    const std::string settings = "[Options]\nResolution=8x6\nMosaicEnd=4\nSnapScale=1 2 3\nDisplay=@ByteArray(\\0)\n";
    ForEachDamagedCopy(settings, [&](const std::string& damaged) {
        WriteFile(SettingsFile(), damaged);
        const GlobalState state = LoadedState(home.Path());
        EXPECT_GE(std::min({state.Resolution.width, state.Resolution.height, state.MosaicEnd}), 1);
    });

    const std::string colors = "[Default:Viewports]\nLabels 1 2 3\n[Palette:Default]\nNumColumns 4\n'Red' 255 0 0\n";
    ForEachDamagedCopy(colors, [&](const std::string& damaged) {
        WriteFile(home.File("ZeltoColors.txt"), damaged);
        const GlobalState state = LoadedState(home.Path());
        EXPECT_LE(state.GetColor("Viewports", "Labels"), 0xffffffu);
        EXPECT_GE(state.PickerColourTable.columns, 1);
        EXPECT_TRUE(state.ListColorSchemes());
    });
}

TEST(Preferences, ReadTheCharacterMapping)
{
    const TempFolder home;
    WriteFile(home.File("Zelto.INI"), "[TrueType CharMapping]\n228 138 ; ä\n\n7\n65 66\n[END]\n1 2\n");
    EXPECT_THAT(LoadedState(home.Path()).TrueTypeCharMapping,
                ElementsAre(testing::Pair(228, 138), testing::Pair(65, 66)));
}

TEST(Colors, SchemesAndPalettesComeFromTheColorFile)
{
    const TempFolder home;
    GlobalState state(home.Path());
    EXPECT_EQ(state.ListColorSchemes(), std::nullopt);

    WriteFile(state.ColorFile,
              "[late NIGHT:Viewports]\nbackground 1 2 3\n[Late Night:Browser]\nText 4 5 6\nUnknown 1 1 1\n"
              "[Day:Wireframe]\n[Palette:warm]\nNumColumns 0\n'Red; hot' 511 0 16\n");
    EXPECT_THAT(state.ListColorSchemes().value(), ElementsAre("Late Night", "Day"));
    EXPECT_THAT(state.ListColorPalettes().value(), ElementsAre("Warm"));

    state.SetColorScheme("Late Night");
    state.SetColorScheme("Missing");
    EXPECT_EQ(state.GetColor("Viewports", "Background"), 0x010203u);
    EXPECT_EQ(state.GetColor("Browser", "Text"), 0x040506u);
    state.SetColorScheme("Day");
    EXPECT_EQ(state.GetColor("Viewports", "Background"), 0x707070u);

    state.SetColorPalette("Warm");
    EXPECT_EQ(state.PickerColourTable, (ColorTable{{{"Red; hot", 0xff0010}}, 1}));
}

TEST(RecentFileList, KeepsTheNewestOnceAndRemembers)
{
    {
        RecentFileList files;
        files.SetSize(3);
        for (const char* path : {"a", "b", "c", "d", "c"})
            files.Add(path);
        files.Remove(1);
        files.Add("e");
        EXPECT_EQ(files.GetCount(), 4) << "the new length holds from the next start on";
    }
    const RecentFileList files;
    EXPECT_EQ(files.GetSize(), 3);
    EXPECT_EQ(files.GetAt(0) + "," + files.GetAt(1) + "," + files.GetAt(2), "e,c,b");
    EXPECT_EQ(files.GetCount(), 3);
}

} // namespace
} // namespace zelto
