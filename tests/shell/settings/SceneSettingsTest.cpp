#include "controls/color/CColDispButton.h"
#include "foundation/settings/RegistryKey.h"
#include "foundation/text/Text.h"
#include "materials/CTexFabrik.h"
#include "materials/CTextureDoc.h"
#include "povray/export/SceneExport.h"
#include "support/window/AppDriver.h"
#include "support/window/SheetDriver.h"

#include <gmock/gmock.h>

namespace zelto::test {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

struct SceneSheet : testing::Test {
    /// Cancels what `work` leaves open.
    void InSheet(const QString& page, const std::function<void(QDialog&)>& work)
    {
        app.AnswerDialog([&](QDialog& sheet) {
            if (!page.isEmpty())
                OpenPage(sheet, page);
            work(sheet);
        });
        app.Run(CommandId::EditSettings);
    }
    void Confirm(const QString& page, const std::function<void(QDialog&)>& work)
    {
        InSheet(page, [&](QDialog& sheet) {
            work(sheet);
            Click(sheet, "ok");
        });
    }
    const SceneSettings& Settings() { return app.Document().GetSettings(); }
    void Prepare(const std::function<void(SceneSettings&)>& change)
    {
        SceneSettings settings = Settings();
        change(settings);
        app.Document().SetSettings(settings);
    }
    std::string Exported() { return ReadFile(ExportPovScene(app.Document(), "scene", false).scenePath); }
    void OpenStartScene()
    {
        app.Editor().GetFiles().OpenScene(app.Home().File("MDL/ZeltoStart.mdl"));
        app.Editor().GetFiles().SaveScene(file);
        app.ChangeOptions([](GlobalState& options) { options.Resolution = {80, 60}; });
    }
    QImage Rendered()
    {
        const RenderOutcome outcome = app.Render();
        EXPECT_EQ(outcome.status, RenderOutcome::Status::Done) << outcome.message;
        return QImage(QString::fromStdString(outcome.picture));
    }

    AppDriver app;
    const std::string file = app.Home().File("MDL/scene.mdl");
};

TEST_F(SceneSheet, FogSkyAndRadiosityShowInThePictureAndSurviveARestart)
{
    OpenStartScene();
    const auto farFloor = [this] { return Rendered().pixelColor(40, 1); };
    Confirm("Fog", [](QDialog& sheet) { Click(sheet, "addFog"); });
    const QColor foggy = farFloor();
    EXPECT_LT(foggy.saturation(), 20);

    Confirm("Fog", [](QDialog& sheet) {
        Click(sheet, "fogOn");
        OpenPage(sheet, "Background");
        emit FindEditor<CColDispButton>(sheet, "background").colorEdited(CColorModel({0, 0, 1, 0, 0}));
        EXPECT_EQ(TextOf(sheet, "backgroundBlue"), "1.00");
        OpenPage(sheet, "Radiosity");
        Click(sheet, "radiosityOn");
        Choose(sheet, "preset", "Draft");
    });
    const QColor skyLit = farFloor();
    EXPECT_GT(skyLit.blue(), skyLit.red() + 50);

    const std::string text = Exported();
    app.Run(CommandId::FileSave);
    app.Restart();
    app.Editor().GetFiles().OpenScene(file);
    EXPECT_EQ(Exported(), text);
    InSheet({}, [](QDialog& sheet) { EXPECT_EQ(TextOf(sheet, "recursion_limit"), "1"); });
}

TEST_F(SceneSheet, ANamedMediaAndPhotonsAreRendered)
{
    OpenStartScene();
    for (const char* name : {"Dust", "Smoke"})
        AsTextureDoc(app.Document().GetMaterials())
            ->GetModel()
            .GetRoot()
            .AddChild(CTexFabrik::CreateItem(NodeKind::Media, name));
    app.Document().FindObjectByName("Ball")->SetPhotonTarget(true);
    Confirm("Media", [](QDialog& sheet) {
        SelectRow(sheet, "media", 1);
        EXPECT_THAT(RowsOf(sheet, "media"), ElementsAre("Dust", "*Smoke"));
        EXPECT_TRUE(IsEnabled(sheet, "apply"));
        Click(sheet, "mediaOn");
        OpenPage(sheet, "Photons");
        Click(sheet, "photonsOn");
    });
    EXPECT_THAT(Exported(), testing::AllOf(HasSubstr("media { Smoke }"), HasSubstr("photons {")));
    EXPECT_FALSE(Rendered().isNull());
}

TEST_F(SceneSheet, TheHeightfieldSwitchGivesSixteenBitGreys)
{
    OpenStartScene();
    EXPECT_FALSE(Rendered().isGrayscale());
    Confirm({}, [](QDialog& sheet) { Click(sheet, "hfGray16"); });
    EXPECT_EQ(Rendered().format(), QImage::Format_Grayscale16);
    app.Editor().GetFiles().NewScene();
    EXPECT_FALSE(app.Document().GetSettings().hfGray16) << "only the relief was to be grey";
}

TEST_F(SceneSheet, EachFieldChangesItsOwnValueOfTheExport)
{
    struct Field {
        const char* key;
        const char* value;
        const char* word = nullptr; ///< In the exported line, where it is not the key.
    };
    // clang-format off
    const std::pair<const char*, std::vector<Field>> pages[] = {
        {"Global Settings", {
            {"assumedGamma", "2.25", "assumed_gamma"}, {"adcBailout", "0.125", "adc_bailout"},
            {"maxIntersections", "77", "max_intersections"}, {"maxTraceLevel", "17", "max_trace_level"},
            {"numberOfWaves", "19", "number_of_waves"}, {"noiseGenerator", "3", "noise_generator"},
            {"charset", "ascii"}, {"hfGray16", "on", "hf_gray_16"}}},
        {"Fog", {
            {"distance", "12.5"}, {"fogOffset", "1.5", "fog_offset"}, {"fogAltitude", "2.5", "fog_alt"},
            {"upX", "0.25", "up"}, {"upY", "0.75", "up"}, {"upZ", "1.5", "up"},
            {"turbulenceX", "0.25", "turbulence"}, {"turbulenceY", "0.75", "turbulence"}, {"turbulenceZ", "1.5", "turbulence"},
            {"turbulenceDepth", "0.25", "turb_depth"}, {"octaves", "4"}, {"omega", "0.75"}, {"lambda", "2.5"}}},
        {"Radiosity", {
            {"brightness", "1.5"}, {"count", "5000"}, {"error_bound", "0.25"}, {"gray_threshold", "0.75"},
            {"low_error_factor", "0.25"}, {"minimum_reuse", "0.125"}, {"nearest_count", "9"}, {"recursion_limit", "25"},
            {"adc_bailout", "0.25"}, {"pretrace_start", "0.75"}, {"pretrace_end", "0.125"}, {"max_sample", "2.5"},
            {"always_sample", "off"}, {"media", "on"}, {"normal", "on"}}},
        {"Photons", {
            {"photonCount", "100000", "count             100000"}, {"spacing", "0.25"}, {"jitter", "0.75"},
            {"photonTraceLevel", "13", "max_trace_level"}, {"photonAdcBailout", "0.375", "adc_bailout"},
            {"autostop", "0.25"}, {"mediaSteps", "33", "media"}, {"mediaFactor", "2.5", "media"},
            {"gatherMin", "31", "gather"}, {"gatherMax", "222", "gather"}, {"expandIncrease", "0.75", "expand_thresholds"},
            {"expandMin", "55", "expand_thresholds"}, {"radius", "0.25"}}},
        {"Includes", {{"comment", "By me", "By me"}}},
    };
    // clang-format on
    Prepare([](SceneSettings& settings) {
        Fog fog;
        fog.type = FogType::Ground;
        fog.turbulence = {1, 1, 1};
        settings.fogs = {fog};
        settings.radiosityOn = true;
        settings.photonsOn = true;
        settings.photonSpacing = 0;
    });
    Confirm({}, [](QDialog&) {});

    for (const auto& [page, fields] : pages) {
        for (const Field& field : fields) {
            SCOPED_TRACE(field.key);
            const std::vector<std::string> before = Split(Exported(), "\n");
            Confirm(page, [&](QDialog& sheet) { Work(sheet, field.key, field.value); });
            std::vector<std::string> changed = Split(Exported(), "\n");
            for (const std::string& line : before) {
                if (const auto same = std::ranges::find(changed, line); same != changed.end())
                    changed.erase(same);
            }
            const char* number = field.value == std::string("off") ? "0" : field.value;
            EXPECT_THAT(changed,
                        ElementsAre(testing::AllOf(HasSubstr(field.word ? field.word : field.key), HasSubstr(number))));
        }
    }

    app.Editor().GetFiles().SaveScene(file);
    const std::string text = Exported();
    app.Editor().GetFiles().OpenScene(file);
    EXPECT_EQ(Exported(), text);
    for (const auto& page : pages) {
        InSheet(page.first, [&](QDialog& sheet) {
            for (const Field& field : page.second)
                EXPECT_THAT(ShownBy(sheet, field.key), testing::StartsWith(field.value)) << field.key;
        });
    }
}

TEST_F(SceneSheet, CancelKeepsOnlyWhatWasApplied)
{
    RegistryKey key;
    key.Create(RegistryKeyPath("Settings"));
    key.WriteDword("ActiveSettingSheet", 9);
    InSheet({}, [](QDialog& sheet) {
        Fill(sheet, "assumedGamma", "3");
        OpenPage(sheet, "Fog");
    });
    int stored = 0;
    EXPECT_TRUE(key.ReadDword("ActiveSettingSheet", stored) && stored == 9);
    EXPECT_FALSE(app.Document().IsModified());
    EXPECT_EQ(Settings().assumedGamma, 1.8);

    InSheet({}, [](QDialog& sheet) {
        Fill(sheet, "assumedGamma", "2");
        OpenPage(sheet, "Photons");
        Click(sheet, "apply");
        EXPECT_EQ(TextOf(sheet, "cancel"), "Close");
        Click(sheet, "photonsOn");
    });
    EXPECT_EQ(Settings().assumedGamma, 2);
    EXPECT_FALSE(Settings().photonsOn);
    InSheet({}, [](QDialog& sheet) { EXPECT_EQ(PageInFront(sheet), "Photons"); });
}

TEST_F(SceneSheet, OkCutsColorsAndLeavesOtherNumbersTheirDigits)
{
    Prepare([](SceneSettings& settings) {
        settings.ambientLight = {0.5, 2, 1};
        settings.backgroundColor = Vector3(0.5);
    });
    Confirm("Photons", [](QDialog&) {});
    EXPECT_EQ(Settings().iridWavelength, Vector3(63 / 255.0, 45 / 255.0, 35 / 255.0));
    EXPECT_EQ(Settings().ambientLight, Vector3(127 / 255.0, 2, 1));
    EXPECT_EQ(Settings().backgroundColor, Vector3(0.5)) << "its page was not opened";
    EXPECT_EQ(Settings().adcBailout, 1 / 255.0);
    EXPECT_EQ(Settings().photonCount, 0);
    EXPECT_TRUE(app.Document().IsModified());
}

TEST_F(SceneSheet, NumbersThatCannotBeAreRefusedOrLimited)
{
    Confirm({}, [this](QDialog& sheet) {
        Fill(sheet, "adcBailout", "1.5");
        Enter(sheet, "maxTraceLevel", "-3");
        EXPECT_TRUE(sheet.isVisible());
        EXPECT_EQ(Settings().adcBailout, 1 / 255.0) << "a refused entry applies nothing";
        QCoreApplication::processEvents();
        EXPECT_EQ(TextOf(sheet, "maxTraceLevel"), "10");
        Fill(sheet, "detailLevel", "250");
        Fill(sheet, "assumedGamma", QString(400, u'9'));
    });
    EXPECT_THAT(app.TakeMessages(), ElementsAre("Please enter a positive integer."));
    const SceneSettings& s = Settings();
    EXPECT_EQ(std::tuple(s.maxTraceLevel, s.adcBailout, s.wireDensity, s.assumedGamma), std::tuple(10u, 1.0, 100, 1.8));
}

TEST_F(SceneSheet, TheFogPageFollowsItsCurrentLayer)
{
    Confirm("Fog", [](QDialog& sheet) {
        const auto enabled = [&] {
            std::string keys;
            for (const char* key : {"deleteFog", "distance", "fogOffset", "upZ", "omega", "octaves"})
                keys += IsEnabled(sheet, key) ? std::string(key) + ' ' : "";
            return keys;
        };
        EXPECT_EQ(enabled(), "");
        for (int count = 0; count < 3; ++count)
            Click(sheet, "addFog");
        Click(sheet, "deleteFog");
        EXPECT_EQ(enabled(), "deleteFog distance ");
        Choose(sheet, "fogType", "Ground Fog");
        EXPECT_THAT(RowsOf(sheet, "fogs"), ElementsAre("Layer 1 (Constant)", "*Layer 2 (Ground)"));
        Fill(sheet, "turbulenceZ", "0.5");
        EXPECT_EQ(enabled(), "deleteFog distance fogOffset upZ omega octaves ");
        TypeOnly(sheet, "distance", "7");
        SelectRow(sheet, "fogs", 0);
        EXPECT_EQ(enabled(), "deleteFog distance ");
        Click(sheet, "fogOn");
        EXPECT_EQ(enabled(), "");
    });
    ASSERT_EQ(Settings().fogs.size(), 2u);
    EXPECT_EQ(Settings().fogs[0].distance, 10);
    EXPECT_EQ(Settings().fogs[1].distance, 7);
}

TEST_F(SceneSheet, IncludesAreAddedAndRemovedAndMissingNamesStay)
{
    Prepare([](SceneSettings& settings) {
        settings.includes = "a.inc||b.inc|";
        settings.globalMedia = {true, "Gone", {}};
    });
    app.AnswerFile("/x|y.inc");
    app.AnswerFile("/c.inc");
    Confirm("Includes", [](QDialog& sheet) {
        EXPECT_THAT(RowsOf(sheet, "includes"), ElementsAre("a.inc", "b.inc"));
        SelectRow(sheet, "includes", 0);
        Click(sheet, "removeInclude");
        EXPECT_FALSE(IsEnabled(sheet, "removeInclude"));
        Click(sheet, "addInclude");
        Click(sheet, "addInclude");
        Click(sheet, "includeFirst");
        EXPECT_FALSE(IsEnabled(sheet, "apply"));
        OpenPage(sheet, "Media");
        EXPECT_THAT(RowsOf(sheet, "media"), ElementsAre("No named media found."));
    });
    EXPECT_THAT(app.TakeMessages(), ElementsAre(HasSubstr("/x|y.inc")));
    EXPECT_THAT(Split(Settings().includes, "|"), ElementsAre("b.inc", "/c.inc"));
    EXPECT_FALSE(Settings().includeFirst);
    EXPECT_EQ(Settings().globalMedia.name, "Gone");
}

TEST_F(SceneSheet, OneNumberBrightensAllLights)
{
    app.Create(CommandId::CreatePointLight);
    const std::tuple<const char*, const char*, bool> steps[] = {
        {"50", "*1.5000", true}, {"200", "*3.0000", true}, {"0", "*3.0000", false}};
    for (const auto& [typed, exported, modified] : steps) {
        app.Document().SetModified(false);
        app.AnswerDialog([typed = typed](QDialog& dialog) {
            QTest::keyClicks(dialog.focusWidget(), typed); // straight over the number that is shown
            QTest::keyClick(dialog.focusWidget(), Qt::Key_Return);
        });
        app.Run(CommandId::AdjustAllLights);
        EXPECT_THAT(Exported(), HasSubstr(exported));
        EXPECT_EQ(app.Document().IsModified(), modified) << typed;
    }
}

TEST_F(SceneSheet, APresetIsSavedListedNextTimeAndLoaded)
{
    Prepare([](SceneSettings& settings) { settings.radiosityOn = true; });
    InSheet("Radiosity", [](QDialog& sheet) {
        Choose(sheet, "preset", "Final");
        EXPECT_FALSE(IsEnabled(sheet, "apply"));
        Fill(sheet, "count", "77");
        EXPECT_EQ(ShownBy(sheet, "preset"), "Custom");
        InNextDialog([](QDialog& prompt) {
            QTest::keyClicks(prompt.focusWidget(), "Mine");
            prompt.accept();
        });
        Click(sheet, "savePreset");
    });
    Confirm("Radiosity", [](QDialog& sheet) { Choose(sheet, "preset", "Mine"); });
    EXPECT_EQ(std::pair(Settings().radCount, Settings().radErrorBound), std::pair(77, 0.3));
}

} // namespace
} // namespace zelto::test
