#include "foundation/files/Paths.h"
#include "foundation/text/QtText.h"
#include "support/FakeHost.h"
#include "support/window/AppDriver.h"
#include "support/window/FormDriver.h"

#include <fmt/core.h>
#include <gmock/gmock.h>

#include <filesystem>

namespace zelto::test {
namespace {

using testing::AllOf;
using testing::ElementsAre;
using testing::EndsWith;
using testing::HasSubstr;
using testing::StartsWith;
using Status = RenderOutcome::Status;

std::string TextsOf(const QDialog& dialog)
{
    QString texts = dialog.windowTitle();
    for (const QLabel* label : dialog.findChildren<QLabel*>())
        texts += '\n' + label->text();
    return texts.toStdString();
}

int CountDifferentPixels(const QImage& a, const QImage& b)
{
    int count = 0;
    for (int y = 0; y < a.height(); ++y) {
        for (int x = 0; x < a.width(); ++x)
            count += a.pixel(x, y) != b.pixel(x, y);
    }
    return count;
}

class Rendering : public testing::Test {
protected:
    Rendering()
    {
        if (app.Document().GetCameraList().GetCount() == 0)
            app.Create(CommandId::CreateCamera);
        sphere = &app.Create(CommandId::CreateSphere);
        app.AnswerFile(app.Home().File("Demo.mdl"));
        app.Run(CommandId::FileSave);
        app.ChangeOptions([this](GlobalState& options) {
            options.Resolution = {64, 48};
            options.UseCamAspect = false;
            options.IncludeFilePOV = header;
        });
        WriteFile(header, "background { rgb <0.2, 0.4, 0.8> }\n");
    }

    RenderCommands& Commands() { return app.Frame().GetView().GetRenderCommands(); }
    QImage Backdrop() { return app.Pane(ViewType::Perspective).GetBackdrop().GetPicture(); }

    AppDriver app;
    const std::string header = app.Home().File("header.inc");
    const std::string exports = app.Home().File("POVSCN/");
    Object* sphere = nullptr;
};

TEST_F(Rendering, ThePaneShowsThePictureThatLiesBesideTheExport)
{
    const RenderOutcome outcome = app.Render();
    ASSERT_EQ(outcome.picture, exports + "demo.png") << outcome.message;
    ASSERT_EQ(Backdrop().size(), QSize(64, 48));
    EXPECT_EQ(CountDifferentPixels(Backdrop(), QImage(ToQString(outcome.picture))), 0);
    EXPECT_FALSE(FileExists(app.Home().File("Rendering.mdl")));

    app.Create(CommandId::CreateCube);
    app.ChangeOptions([](GlobalState& options) {
        options.Resolution = {40, 20};
        options.OutputFormat = "S";
    });
    EXPECT_EQ(app.Render().picture, exports + "demo.bmp");
    EXPECT_EQ(Backdrop().size(), QSize(40, 20));
    EXPECT_TRUE(FileExists(app.Home().File("Rendering.mdl")));
    EXPECT_TRUE(app.Document().IsModified());
}

TEST_F(Rendering, ARegionIsPutIntoThePaneAndThePictureAlike)
{
    const auto paintSky = [&](double scale) {
        WriteFile(
            header,
            fmt::format("sky_sphere {{ pigment {{ bozo scale {} color_map {{ [0 rgb x] [1 rgb z] }} }} }}\n", scale));
    };
    app.ChangeOptions([](GlobalState& options) { options.Resolution = {40, 40}; });
    paintSky(0.05);
    QImage before(ToQString(app.Render().picture));
    paintSky(0.07);
    for (const auto& [region, pixels] : {
             std::pair{RenderRegion{.left = 333, .right = 760, .bottom = 240, .top = 667}, QRect(13, 13, 17, 17)},
             {{.left = 700, .top = 300}, QRect(27, 27, 13, 13)}, // to POV-Ray, 0.7 of 40 is just below 28
         }) {
        app.Document().SetRenderRegion(region);
        const QImage picture(ToQString(app.Render().picture));
        ASSERT_EQ(picture.size(), QSize(40, 40));
        EXPECT_EQ(CountDifferentPixels(Backdrop(), picture), 0) << region.left;
        EXPECT_EQ(CountDifferentPixels(picture, before),
                  CountDifferentPixels(picture.copy(pixels), before.copy(pixels)));
        EXPECT_NE(picture.copy(pixels), before.copy(pixels));
        before = picture;
    }
}

TEST(UntitledScene, IsRenderedForAPluginUnderTheNameOfItsExport)
{
    AppDriver app;
    app.Create(CommandId::CreateSphere);
    RenderCommands& commands = app.Frame().GetView().GetRenderCommands();
    EXPECT_EQ(commands.OnRaytrace(), RaytraceResult::Submitted);
    EXPECT_TRUE(WaitUntil([&] { return !commands.IsRendering(); }));
    EXPECT_TRUE(FileExists(app.Home().File("POVSCN/untitled.png")));
}

TEST_F(Rendering, AMosaicRenderStaysOutOfThePane)
{
    app.ChangeOptions([](GlobalState& options) { options.MosaicInUse = true; });
    EXPECT_EQ(app.Render().status, Status::Done);
    EXPECT_TRUE(Backdrop().isNull());
}

TEST_F(Rendering, TheStatusExplainsAPictureWithoutACamera)
{
    std::string status;
    QObject::connect(&Commands(), &RenderCommands::statusChanged,
                     [&](const QString& text) { status = text.toStdString(); });
    app.Editor().DeleteObject(*app.Document().GetCameraList().GetActive());
    EXPECT_EQ(app.Render().status, Status::Done);
    EXPECT_THAT(status, StartsWith("The scene has no camera. Picture saved as "));
}

TEST_F(Rendering, MissingDescriptionsAreToldEvenWithoutTheCheck)
{
    const std::string solids = app.Home().File("UDO/Solids.udo"), away = app.Home().File("away");
    app.AnswerFile(solids);
    app.Create(CommandId::CreateUserObject);
    app.Run(CommandId::FileSave);
    std::filesystem::rename(solids, away);
    app.Editor().GetFiles().OpenScene(app.Home().File("Demo.mdl"));
    app.ChangeOptions([](GlobalState& options) { options.CheckTexturesBeforeExport = false; });

    EXPECT_EQ(Commands().OnRaytrace(), RaytraceResult::NotExported);
    EXPECT_THAT(app.TakeMessages(), ElementsAre(EndsWith("cannot be found:\n\nSolids.udo")));
    std::filesystem::rename(away, solids);
    EXPECT_EQ(app.Render().status, Status::Done);
    EXPECT_FALSE(app.Document().FindObjectByName("Octahedron")->GetCurrentWire().GetMesh().faces.empty());
}

TEST_F(Rendering, AMistakeIsToldOnceInPOVRaysWords)
{
    WriteFile(header, "sphere { nonsense }\n");
    EXPECT_EQ(app.Render().status, Status::SceneError);
    EXPECT_THAT(app.TakeMessages(), ElementsAre(AllOf(StartsWith("POV-Ray reported an error during parsing."),
                                                      HasSubstr("'demo.pov' line"), HasSubstr("'nonsense'"))));
    WriteFile(header, "");
    EXPECT_EQ(app.Render().status, Status::Done);
}

TEST_F(Rendering, StoppingWhileItParsesIsNoMistakeAndFreesTheExport)
{
    WriteFile(header, "#while (1) #end\n");
    EXPECT_FALSE(app.State(CommandId::StopRendering).enabled);
    app.Run(CommandId::Raytrace);
    ASSERT_TRUE(WaitUntil([&] { return !Backdrop().isNull(); }));
    app.Run(CommandId::Export);
    EXPECT_THAT(app.TakeMessages(), ElementsAre(StartsWith("POV-Ray is currently rendering this scene.")));

    EXPECT_TRUE(app.Run(CommandId::StopRendering));
    EXPECT_FALSE(app.State(CommandId::StopRendering).enabled);
    WriteFile(header, "// second export\n");
    app.Run(CommandId::Export);
    EXPECT_THAT(ReadFile(exports + "demo.pov"), HasSubstr("second export"));
}

TEST_F(Rendering, ABusyPOVRayIsStoppedOnlyWhenTheUserSaysSo)
{
    FakeHost host;
    host.Do("busy /somewhere/test.pov");
    app.AnswerDialog([](QDialog& dialog) {
        EXPECT_THAT(TextsOf(dialog), AllOf(StartsWith("POV-Ray Status"), HasSubstr("The scene test.pov being")));
    });
    app.Run(CommandId::Raytrace);
    EXPECT_EQ(host.Do("services"), "");

    app.AnswerDialog([](QDialog& dialog) { dialog.accept(); });
    app.Run(CommandId::Raytrace);
    EXPECT_TRUE(WaitUntil([&] { return host.Do("services") == "423"; })); // stop, request, render
}

TEST_F(Rendering, APOVRayThatDoesNotStopGetsNoRequest)
{
    FakeHost host;
    host.Do("stubborn test.pov");
    bool reentered = true;
    app.AnswerDialog([&](QDialog& dialog) {
        dialog.accept();
        QTimer::singleShot(0, [&] { reentered = Commands().Execute(CommandId::Raytrace); });
    });
    app.Run(CommandId::Raytrace);

    EXPECT_THAT(app.TakeMessages(), ElementsAre(StartsWith("POV-Ray did not stop rendering.")));
    EXPECT_EQ(host.Do("services"), "4");
    EXPECT_FALSE(reentered);
}

TEST_F(Rendering, AStopCountsHoweverLateTheRenderBegins)
{
    FakeHost host;
    ASSERT_EQ(Commands().OnRaytrace(), RaytraceResult::Submitted);
    ASSERT_TRUE(WaitUntil([&] { return host.Do("services") == "23"; }));
    app.Run(CommandId::StopRendering);
    EXPECT_FALSE(Commands().IsRendering());
    ASSERT_TRUE(WaitUntil([&] { return host.Do("services") == "234"; }));

    host.Do("event 1 0");
    EXPECT_TRUE(WaitUntil([&] { return host.Do("services") == "2344"; }));
}

TEST_F(Rendering, WhateverPOVRayRendersCanBeStopped)
{
    FakeHost host;
    const QAction* stop = app.Frame().GetCommands().GetAction(CommandId::StopRendering);
    EXPECT_FALSE(stop->isEnabled());
    host.Do("busy /somewhere/test.pov");
    EXPECT_TRUE(WaitUntil([&] { return stop->isEnabled(); }));
    EXPECT_TRUE(app.Run(CommandId::StopRendering));
    EXPECT_FALSE(stop->isEnabled());
    EXPECT_EQ(host.Do("services"), "4");
}

TEST_F(Rendering, AForeignRenderLeavesThePaneAlone)
{
    FakeHost host;
    ASSERT_EQ(Commands().OnRaytrace(), RaytraceResult::Submitted);
    for (const char* command : {"event 1 0", "event 2 0"})
        host.Do(command);
    ASSERT_TRUE(WaitUntil([&] { return !Commands().IsRendering(); }));
    app.Frame().GetView().GetMainViewController().ClearBackdrops();

    for (const char* command : {"event 1 0", "assign 0 0 1 1 1", "assign 0 1 1 1 1", "event 2 1"})
        host.Do(command);
    EXPECT_TRUE(Backdrop().isNull());
}

TEST_F(Rendering, TheProgressGoesOnOnceAnotherSceneIsBegun)
{
    FakeHost host;
    int done = 0;
    QObject::connect(&Commands(), &RenderCommands::renderProgress, [&](int lines) { done = lines; });
    ASSERT_EQ(Commands().OnRaytrace(), RaytraceResult::Submitted);
    for (const char* command : {"busy demo.pov", "event 1 0", "assign 63 0 1 0 0", "assign 0 1 1 0 0"})
        host.Do(command);
    ASSERT_TRUE(WaitUntil([&] { return done > 0; }));
    const int before = done;
    app.Editor().GetFiles().NewScene();
    for (const char* command : {"assign 63 1 1 0 0", "assign 0 2 1 0 0"})
        host.Do(command);
    EXPECT_TRUE(WaitUntil([&] { return done > before; }));
    EXPECT_TRUE(Backdrop().isNull());
}

TEST_F(Rendering, OkInTheOptionsCostsARunningRenderNoRow)
{
    FakeHost host;
    ASSERT_EQ(Commands().OnRaytrace(), RaytraceResult::Submitted);
    for (const char* command : {"busy demo.pov", "event 1 0", "assign 63 0 1 0 0"})
        host.Do(command);
    app.AnswerDialog([](QDialog& dialog) { dialog.accept(); });
    app.Run(CommandId::RenderOptions);
    host.Do("assign 0 1 1 0 0");
    EXPECT_TRUE(WaitUntil([&] { return !Backdrop().isNull() && Backdrop().pixel(63, 0) == qRgb(255, 0, 0); }));
}

TEST_F(Rendering, ARefusedRequestSaysWhy)
{
    const std::string engine = app.Editor().GetState().POVRayEXE;
    app.ChangeOptions([](GlobalState& options) { options.POVRayEXE = "/nowhere/bin/pvengine"; });
    EXPECT_EQ(Commands().OnRaytrace(), RaytraceResult::NotStarted);
    EXPECT_THAT(app.TakeMessages(), ElementsAre(StartsWith("Cannot start POV-Ray.")));
    app.ChangeOptions([](GlobalState& options) { options.POVRayEXE = "/usr/bin/povray"; });
    EXPECT_EQ(Commands().OnRaytrace(), RaytraceResult::NotStarted);
    EXPECT_THAT(app.TakeMessages(), ElementsAre(HasSubstr("should be " + engine)));

    app.ChangeOptions([&](GlobalState& options) {
        options.POVRayEXE = engine;
        options.CheckTexturesBeforeExport = true;
    });
    app.Editor().SelectObject(nullptr);
    EXPECT_EQ(Commands().OnRaytrace(), RaytraceResult::NotExported);
    EXPECT_EQ(app.TakeMessages().size(), 1u);
    EXPECT_EQ(app.Editor().GetSelectedObject(), sphere);
}

TEST_F(Rendering, AMissingExportFolderLeadsToTheOptions)
{
    std::filesystem::remove_all(exports);
    std::string title;
    app.AnswerDialog([&](QDialog& dialog) { title = dialog.windowTitle().toStdString(); });
    app.Run(CommandId::Raytrace);

    ASSERT_TRUE(WaitUntil([&] { return !title.empty(); }));
    EXPECT_EQ(title, "Rendering Options");
    EXPECT_THAT(app.TakeMessages(), ElementsAre(HasSubstr("target directory")));
}

TEST(RenderingUntitled, CancellingTheNameEndsTheCommand)
{
    AppDriver app;
    app.AnswerFile({});
    app.Run(CommandId::Raytrace);
    EXPECT_FALSE(app.State(CommandId::StopRendering).enabled);
}

TEST_F(Rendering, TheWarningOfAMissingPovrayCanBeSwitchedOff)
{
    const std::string path = getenv("PATH");
    setenv("PATH", app.Home().Path().c_str(), true);
    for (const bool tick : {false, true}) {
        app.AnswerDialog([tick](QDialog& dialog) {
            EXPECT_THAT(TextsOf(dialog), HasSubstr("apt install povray"));
            if (tick)
                Click(dialog, "unwanted");
            dialog.accept();
        });
        Commands().CheckInstallation();
    }
    Commands().CheckInstallation();
    setenv("PATH", path.c_str(), true);
}

TEST_F(Rendering, WrongSettingsOfPOVRayAreMendedAsTicked)
{
    const std::string ini = app.Home().File("pov/ini/pvengine.ini");
    WriteFile(ini, "[General]\nOneInstance=1\n");
    WriteFile(app.Home().File("pov/bin/pvengine"), "");
    app.ChangeOptions([&](GlobalState& options) { options.POVRayEXE = app.Home().File("pov/bin/pvengine"); });

    app.AnswerDialog([](QDialog& dialog) {
        EXPECT_FALSE(IsEnabled(dialog, "singleInstance"));
        Click(dialog, "paths");
        dialog.accept();
    });
    Commands().CheckInstallation();
    EXPECT_EQ(ReadFile(ini), "[General]\nOneInstance=1\n[GUIExtensions]\nUseExtensions=1\nExtDll15=" +
                                 BuildFile("ZeltoCtrl.so") + "\n");
}

} // namespace
} // namespace zelto::test
