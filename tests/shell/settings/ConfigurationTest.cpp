#include "controls/form/PathEdit.h"
#include "controls/prompts/CDlgDir.h"
#include "support/window/AppDriver.h"
#include "support/window/SheetDriver.h"

#include <filesystem>
#include <gmock/gmock.h>

namespace zelto::test {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

struct Configuration : testing::Test {
    void InSheet(const QString& page, const std::function<void(QDialog&)>& work)
    {
        app.AnswerDialog([&](QDialog& sheet) {
            OpenPage(sheet, page);
            work(sheet);
        });
        app.PressKey(Qt::Key_O, Qt::AltModifier);
    }
    const GlobalState& Options() { return app.Editor().GetState(); }
    static void PickFolderNext(const std::string& folder)
    {
        std::filesystem::create_directories(folder);
        InNextDialog([folder](QDialog& dialog) {
            static_cast<CDlgDir&>(dialog).setDirectory(QString::fromStdString(folder));
            dialog.accept();
        });
    }

    AppDriver app;
};

TEST_F(Configuration, EveryControlReachesItsOptionAndSurvivesARestart)
{
    struct Control {
        const char* key;
        const char* value;
        std::function<bool(const GlobalState&)> holds;
    };
    const auto is = [](auto member, auto value) {
        return [=](const GlobalState& state) { return state.*member == value; };
    };
    const auto divisions = [](int index, int count) {
        return [=](const GlobalState& state) { return state.WireframeDivs[index] == count; };
    };
    using G = GlobalState;
    // clang-format off
    const std::pair<const char*, std::vector<Control>> pages[] = {
        {"Zelto", {
            {"textureProxies", "off", is(&G::TextureProxies, false)}, {"localAxis3", "on", is(&G::ShowLocalAxis, 3)},
            {"autoName", "off", is(&G::AutoNameOnCreate, false)}, {"checkTextures", "on", is(&G::CheckTexturesBeforeExport, true)},
            {"askBeforeExport", "on", is(&G::AskBeforeExport, true)}, {"undoSize", "7", is(&G::UndoBufferSize, 7)},
            {"recentFiles", "4", [this](const G&) { return app.Services().recentFiles.GetSize() == 4; }},
            {"thumbnailSize", "64", is(&G::MDLThumbnailSize, 64)}, {"saveThumbnails", "off", is(&G::MDLSaveThumbnails, false)},
            {"startupScene", "/scenes/first.mdl", is(&G::StartupScene, "/scenes/first.mdl")},
            {"loadStartupOnNew", "on", is(&G::LoadStartupOnNew, true)}, {"loadLastScene", "on", is(&G::LoadLastScene, true)}}},
        {"Compatibility", {
            {"switchAfterCreate", "off", is(&G::SwitchToModifyAfterCreate, false)},
            {"switchAfterSelect", "off", is(&G::SwitchToModifyAfterSelect, false)},
            {"renderToBackdrop", "off", is(&G::RenderToBackdrop, false)}, {"selectOnClick", "on", is(&G::SelectOnClick, true)},
            {"leaveEditOnOK", "on", is(&G::LeaveEditOnOK, true)}, {"switchMoveMode", "off", is(&G::SwitchMoveModeOnLock, false)}}},
        {"Material Editor", {
            {"reducePreview", "off", is(&G::ReducePreview, false)}, {"useAddMenus", "on", is(&G::UseAddMenus, true)},
            {"libraryPath", "/libraries/", is(&G::TextureLibraryPath, "/libraries/")},
            {"useReferenceIfSame", "off", is(&G::UseTexRefIfSame, false)}, {"dontAskOnPaste", "off", is(&G::DontAskTexOnPaste, false)}}},
        {"Snap", {
            {"snapEnabled", "on", is(&G::SnapEnabled, true)},
            {"translateX", "0.0", is(&G::SnapTranslate, Vector3(0, 0.1, 0.1))}, {"scaleY", "0.25", is(&G::SnapScale, Vector3(0.1, 0.25, 0.1))},
            {"rotateZ", "1.5", is(&G::SnapRotate, Vector3(5, 5, 1.5))}}},
        {"Advanced", {
            {"sphere", "30", divisions(WireDivs::Sphere, 30)}, {"cylinder", "32", divisions(WireDivs::Cylinder, 32)},
            {"cone", "34", divisions(WireDivs::Cone, 34)}, {"torus", "36", divisions(WireDivs::Torus, 36)},
            {"spotlight", "38", divisions(WireDivs::Spotlight, 38)}, {"disc", "40", divisions(WireDivs::Disc, 40)},
            {"superquadric", "42", divisions(WireDivs::Superquadric, 42)},
            {"pluginsPath", "/plugins/", is(&G::PluginsPath, "/plugins/")},
            {"ikIterations", "33", is(&G::IKMaxIterations, 33)}, {"ikDeviation", "0.5", is(&G::IKMaxDeviation, 0.5)}}},
        {"Interface", {
            {"scheme", "Default", is(&G::ColorScheme, "Default")}, {"palette", "Nature", is(&G::ColorPalette, "Nature")},
            {"textureSize", "256", is(&G::OpenGLMaxTextureSize, 256)}, {"antialiasTextures", "on", is(&G::OpenGLAntialiasTexture, true)},
            {"refreshLines", "5", is(&G::RefreshRateOpenGLBackdrop, 5)}, {"raytraceToBackdrop", "off", is(&G::RaytraceToOpenGLBackdrop, false)},
            {"forceSoftware", "on", is(&G::ForceOpenGLSoftware, true)}}},
    };
    // clang-format on
    for (const auto& [page, controls] : pages) {
        for (const Control& control : controls) {
            EXPECT_FALSE(control.holds(Options())) << control.key;
            InSheet(page, [&](QDialog& sheet) {
                if (auto* path = qobject_cast<PathEdit*>(&FindEditor(sheet, control.key)))
                    emit path->pathEdited(control.value); // as after browsing
                else
                    Work(sheet, control.key, control.value);
                Click(sheet, "ok");
            });
            EXPECT_TRUE(control.holds(Options())) << control.key;
        }
    }
    app.AnswerSavePrompt(MessageAnswer::No);
    app.Restart();
    for (const auto& page : pages) {
        InSheet(page.first, [&](QDialog& sheet) {
            for (const Control& control : page.second)
                EXPECT_EQ(ShownBy(sheet, control.key), control.value) << control.key;
        });
    }
}

TEST_F(Configuration, EntriesAreRoundedCopiedAndOnlyTakenAtOk)
{
    const GlobalState before = Options();
    for (const char* button : {"cancel", "ok"}) {
        EXPECT_TRUE(Options() == before);
        InSheet("Advanced", [&](QDialog& sheet) {
            Fill(sheet, "sphere", "9");
            Fill(sheet, "cone", "3");
            QTest::keyClick(&FindEditor(sheet, "cone"), Qt::Key_Down);
            EXPECT_EQ(TextOf(sheet, "sphere") + ' ' + TextOf(sheet, "cone"), "10 8");
            OpenPage(sheet, "Snap");
            Click(sheet, "snapEnabled");
            Fill(sheet, "rotateAll", "2");
            Fill(sheet, "scaleX", "0");
            OpenPage(sheet, "Zelto");
            Fill(sheet, "visibilityLevel", "7");
            Click(sheet, button);
        });
    }
    EXPECT_EQ(Options().SnapRotate, Vector3(2));
    EXPECT_EQ(Options().SnapScale.x, 0.0001);
    EXPECT_EQ(app.Document().GetVisibilityLevel(), 7);
}

TEST_F(Configuration, TheUndoBufferShrinksAndIsClearedAtOnce)
{
    for (int count = 0; count < 10; ++count)
        app.Create(CommandId::CreateCube);
    InSheet("Zelto", [&](QDialog& sheet) { Enter(sheet, "undoSize", "5"); });
    EXPECT_EQ(app.Editor().GetUndoStack().GetCount(), 5);
    InSheet("Zelto", [&](QDialog& sheet) {
        Click(sheet, "clearUndo");
        EXPECT_FALSE(IsEnabled(sheet, "clearUndo"));
        EXPECT_EQ(TextOf(sheet, "cancel"), "Close");
    });
    EXPECT_FALSE(app.State(CommandId::Undo).enabled);
}

TEST_F(Configuration, ASchemeShowsAtOnceAndCancelTakesItBack)
{
    const auto paneColor = [this] { return app.Pane(ViewType::Top).grabFramebuffer().pixel(101, 103); };
    const QRgb before = paneColor();
    InSheet("Interface", [&](QDialog& sheet) {
        Choose(sheet, "scheme", "Default");
        Choose(sheet, "palette", "Nature");
        Choose(sheet, "textureSize", "256");
        EXPECT_NE(paneColor(), before);
        EXPECT_EQ(Options().PickerColourTable.colors.size(), 24u);
        EXPECT_FALSE(IsEnabled(sheet, "apply"));
    });
    EXPECT_EQ(paneColor(), before);
    EXPECT_EQ(std::pair(Options().ColorPalette, Options().OpenGLMaxTextureSize),
              std::pair(std::string("Default"), 256));

    std::filesystem::remove(Options().ColorFile);
    InSheet("Interface", [&](QDialog& sheet) { EXPECT_EQ(FindEditor<QComboBox>(sheet, "scheme").count(), 0); });
    EXPECT_EQ(paneColor(), before);
    EXPECT_FALSE(Options().PickerColourTable.colors.empty());
}

TEST_F(Configuration, SearchPathsHoldWhenTheirCategoryIsLeft)
{
    FileSelector& files = app.Services().files;
    files.GetType(FileKind::HeightField)->searchPath = "/a/;;/b/";
    const std::string hills = app.Home().File("hills/");
    WriteFile(hills + "hill.png", "");
    InSheet("Search Paths", [&](QDialog& sheet) {
        Choose(sheet, "category", "Height Fields");
        for (const std::string& folder : {hills, app.Home().File("x;y/")}) {
            PickFolderNext(folder);
            Click(sheet, "addFolder");
        }
        EXPECT_FALSE(IsEnabled(sheet, "moveDown"));
        Click(sheet, "moveUp");
        EXPECT_THAT(RowsOf(sheet, "folders"), ElementsAre("/a/", "", '*' + hills, "/b/"));
        Choose(sheet, "category", "Blobs");
        SelectRow(sheet, "folders", 0);
        Click(sheet, "deleteFolder");
    });
    EXPECT_THAT(app.TakeMessages(), ElementsAre(HasSubstr("x;y")));
    EXPECT_EQ(files.GetType(FileKind::HeightField)->searchPath, "/a/;;" + hills + ";/b/;");
    EXPECT_EQ(files.ResolveFile(FileKind::HeightField, "hill.png"), hills + "hill.png");
    EXPECT_NE(files.GetType(FileKind::Blob)->searchPath, "");
}

TEST_F(Configuration, SearchPathsHoldWhenTheirPageIsLeft)
{
    FileSelectorType& blobs = *app.Services().files.GetType(FileKind::Blob);
    blobs.searchPath = "/a/;/b/;";
    InSheet("Search Paths", [](QDialog& sheet) {
        Choose(sheet, "category", "Blobs");
        SelectRow(sheet, "folders", 0);
        Click(sheet, "deleteFolder");
        OpenPage(sheet, "Snap");
    });
    EXPECT_EQ(blobs.searchPath, "/b/;");
}

TEST_F(Configuration, TheFileDialogsStartInAChangedFolder)
{
    const std::string folder = app.Home().File("Work/");
    InSheet("Zelto", [&](QDialog& sheet) {
        PickFolderNext(folder);
        FindEditor<PathEdit>(sheet, "modelPath").Browse();
        Click(sheet, "ok");
    });
    app.Restart();
    const FileSelectorType& scenes = *app.Services().files.GetType(FileKind::Scene);
    EXPECT_EQ(scenes.lastFolder, folder);
    EXPECT_EQ(scenes.searchPath, app.Home().File("MDL/"));
}

TEST_F(Configuration, ExportAsksBeforeItReplacesTheScene)
{
    app.ChangeOptions([](GlobalState& options) { options.AskBeforeExport = true; });
    app.Editor().GetFiles().SaveScene(app.Home().File("a.mdl"));
    app.Run(CommandId::Export);
    const std::string script = app.Home().File("POVSCN/a.pov");
    WriteFile(script, "mine");
    app.Run(CommandId::Export);
    EXPECT_EQ(ReadFile(script), "mine");
    app.AnswerMessage(MessageAnswer::Yes);
    app.Run(CommandId::Export);
    EXPECT_NE(ReadFile(script), "mine");
    EXPECT_THAT(app.TakeMessages(), ElementsAre(HasSubstr(script), HasSubstr(script)));
}

TEST_F(Configuration, PickingWithoutShiftShowsTheModifyTab)
{
    app.Create(CommandId::CreateCube);
    for (const bool locked : {false, true}) {
        app.Editor().SelectObject(nullptr);
        app.Run(CommandId::CreateTab);
        if (locked)
            app.Pane(ViewType::Top).ViewPopupPress(CommandId::PaneSelect);
        app.Click(ViewType::Top, {1, 0, 0}, locked ? Qt::NoModifier : Qt::ShiftModifier);
        ASSERT_TRUE(app.Editor().GetSelectedObject());
        const auto& tabs = *app.Frame().findChild<QTabWidget*>();
        EXPECT_EQ(tabs.tabText(tabs.currentIndex()).remove('&'), locked ? "Modify" : "Create");
    }
}

} // namespace
} // namespace zelto::test
