#include "Panes.h"

#include "foundation/files/Stream.h"
#include "support/window/FormDriver.h"

#include <QPainter>

namespace zelto::test {
namespace {

constexpr Color kGreen = 0x00ff00;
constexpr Color kBlue = 0x0000ff;

class Backdrops : public Panes {
protected:
    Backdrops()
    {
        scene.state.RaytraceToOpenGLBackdrop = true;
        scene.state.RefreshRateOpenGLBackdrop = 10;
    }

    /// 40 x 30 pixels in the backdrops' folder: green above blue.
    void WriteImage(const std::string& name)
    {
        QImage image(40, 30, QImage::Format_RGB888);
        image.fill(QColor::fromRgb(kBlue));
        QPainter(&image).fillRect(0, 0, 40, 15, QColor::fromRgb(kGreen));
        WriteFile(scene.home.File("Maps/" + name), "");
        ASSERT_TRUE(image.save(QString::fromStdString(scene.home.File("Maps/" + name))));
    }

    bool SendGreenLine(int line, int width)
    {
        const QByteArray pixels = QByteArray::fromHex("00ff00").repeated(width);
        return views.OnRenderLine(line, width, reinterpret_cast<const uint8_t*>(pixels.data()));
    }
};

TEST_F(Backdrops, RenderGrowsInFrontOfTheSceneUntilSomethingChanges)
{
    scene.Add<Cube>().SetScale(3, 3, 3);
    scene.AddCamera({0, -10, 0});
    scene.AddCamera({0, 10, 0});
    Update();
    side.ViewPopupPress(CommandId::PaneFirstCamera + 1);

    views.OnRenderStarted(40, 30);
    EXPECT_FALSE(side.HasBackdrop() || top.HasBackdrop());
    for (int line = 0; line < 25; ++line)
        ASSERT_TRUE(SendGreenLine(line, 40));
    EXPECT_EQ(ColorAt(perspective.grabFramebuffer(), 150, 180), kGreen);
    EXPECT_EQ(ColorAt(perspective.grabFramebuffer(), 150, 230), Background());

    views.OnRenderStopped();
    EXPECT_EQ(ColorAt(perspective.grabFramebuffer(), 150, 230), kGreen);
    views.InvalidateViews();
    EXPECT_NE(ColorAt(perspective.grabFramebuffer(), 150, 180), kGreen);
    EXPECT_EQ(ColorAt(perspective.grabFramebuffer(), 10, 100), kGreen);
}

TEST_F(Backdrops, LinesMustFitThePictureOrItsRegion)
{
    scene.AddCamera({0, -10, 0});
    Update();
    EXPECT_TRUE(SendGreenLine(0, 7));
    views.OnRenderStarted(40, 30);
    EXPECT_FALSE(SendGreenLine(0, 39));
    EXPECT_FALSE(SendGreenLine(30, 40));
    EXPECT_FALSE(SendGreenLine(-1, 40));

    // The region counts as it was when the render started.
    scene.doc.SetRenderRegion({250, 500, 0, 500});
    views.OnRenderStarted(40, 30);
    scene.doc.SetRenderRegion({});
    EXPECT_TRUE(SendGreenLine(0, 20));
    EXPECT_TRUE(SendGreenLine(1, 400));
    const QImage& picture = perspective.GetBackdrop().GetPicture();
    EXPECT_EQ(ColorAt(picture, 19, 15), kGreen);
    EXPECT_EQ(ColorAt(picture, 19, 14), Background());
    EXPECT_EQ(ColorAt(picture, 10, 15), kGreen);
    EXPECT_EQ(ColorAt(picture, 9, 15), Background());
}

TEST_F(Backdrops, RenderThatFailsAtOnceLeavesTheSceneInSight)
{
    scene.Add<Cube>().SetScale(3, 3, 3);
    scene.AddCamera({0, -10, 0});
    Update();
    views.OnRenderStarted(40, 30);
    views.OnRenderStopped();
    EXPECT_NE(ColorAt(perspective.grabFramebuffer(), 150, 180), Background());
}

TEST_F(Backdrops, ANewRenderShowsNothingOfTheOneBefore)
{
    scene.AddCamera({0, -10, 0});
    Update();
    for (int time = 0; time < 2; ++time) {
        views.OnRenderStarted(4000, 4000);
        perspective.GetBackdrop().ShowRendered(); // while its pictures are still being filled
        EXPECT_EQ(ColorAt(perspective.GetBackdrop().GetPicture(), 0, 0), Background());
        EXPECT_TRUE(SendGreenLine(0, 4000));
    }
}

TEST_F(Backdrops, ARegionGoesIntoTheRenderBeforeOfItsSize)
{
    scene.AddCamera({0, -10, 0});
    Update();
    views.OnRenderStarted(40, 30);
    EXPECT_TRUE(SendGreenLine(0, 40));
    views.OnRenderStopped();
    scene.doc.SetRenderRegion({250, 500, 0, 500});

    views.OnRenderStarted(40, 30);
    EXPECT_TRUE(SendGreenLine(0, 20));
    EXPECT_EQ(ColorAt(perspective.GetBackdrop().GetPicture(), 39, 0), kGreen);
    EXPECT_EQ(ColorAt(perspective.GetBackdrop().GetPicture(), 19, 15), kGreen);
    views.OnRenderStarted(40, 31);
    EXPECT_EQ(ColorAt(perspective.GetBackdrop().GetPicture(), 39, 0), Background());
}

TEST_F(Backdrops, RenderThatIsNotShownStillRemovesTheImage)
{
    scene.AddCamera({0, -10, 0});
    Update();
    WriteImage("plan.png");
    perspective.GetBackdrop().Choose({"plan.png"});
    ASSERT_TRUE(perspective.HasBackdrop());
    scene.state.RaytraceToOpenGLBackdrop = false;
    views.OnRenderStarted(40, 30);
    EXPECT_FALSE(perspective.HasBackdrop());
}

TEST_F(Backdrops, ImageLiesInTheWorldAndComesBackWithTheScene)
{
    WriteImage("car/plan.png");
    top.GetBackdrop().Choose({.fileName = scene.home.File("Maps/car/plan.png"), .halfWidth = 10});
    EXPECT_EQ(top.GetBackdrop().GetSettings().halfHeight, 7.5);

    Stream saved, read;
    saved.OpenMemory(StreamMode::WriteBinary | StreamMode::Memory);
    views.SaveState(saved);
    views.ClearBackdrops();
    EXPECT_EQ(ColorAt(top.grabFramebuffer(), 130, 115), Background());
    read.OpenMemory(StreamMode::ReadBinary | StreamMode::Memory, saved.GetBuffer());
    read.SetVersion(77);
    views.LoadState(read);
    views.AfterSceneLoad();

    const QImage picture = top.grabFramebuffer();
    EXPECT_EQ(ColorAt(picture, 130, 115), kGreen);
    EXPECT_EQ(ColorAt(picture, 250, 215), kBlue);
    EXPECT_EQ(ColorAt(picture, 130, 100), Background());
}

TEST_F(Backdrops, AreFoundWhereTheyWereOrHaveMovedTo)
{
    for (const char* file : {"plan.png", "car/plan.png", "moved/plan.png", "last/side.png"})
        WriteImage(file);
    const std::string folder = scene.home.File("Maps/");
    scene.files.GetType(FileKind::Backdrop)->lastFolder = folder + "last/";
    const struct {
        std::string stored, scene, found;
    } cases[] = {
        {folder + "car/plan.png", folder + "moved/car.mdl", folder + "car/plan.png"},
        {folder + "gone/plan.png", folder + "moved/car.mdl", folder + "moved/plan.png"},
        {folder + "gone/plan.png", "", folder + "plan.png"},
        {folder + "gone/side.png", "", folder + "gone/side.png"}, // the last one chosen is another picture
        // As older scenes have it.
        {"plan.png", folder + "moved/car.mdl", folder + "plan.png"},
        {"side.png", "", folder + "last/side.png"},
    };
    for (const auto& c : cases) {
        top.GetBackdrop().Restore({c.stored}, c.scene);
        EXPECT_EQ(top.GetBackdrop().GetSettings().fileName, c.found) << c.stored;
    }
}

TEST_F(Backdrops, CountAsAChangeWhenTheSceneKeepsThem)
{
    const auto changes = [this] { return std::ranges::count(editor.calls, "backdrop"); };
    const auto inDialog = [this](const std::function<void(QDialog&)>& work) {
        InNextDialog([&](QDialog& dialog) {
            work(dialog);
            dialog.accept();
        });
        top.ViewPopupPress(CommandId::PaneBackdrop);
    };
    WriteImage("plan.png");
    top.GetBackdrop().Choose({.fileName = "plan.png", .halfWidth = 10});
    inDialog([](QDialog&) {});
    EXPECT_EQ(changes(), 0);
    inDialog([](QDialog& dialog) { Fill(dialog, "scaleX", "5"); });
    EXPECT_EQ(changes(), 1);
    for (int press = 0; press < 2; ++press)
        top.ViewPopupPress(CommandId::PaneClearBackdrop);
    EXPECT_EQ(changes(), 2);

    scene.AddCamera({0, -10, 0});
    Update();
    views.OnRenderStarted(40, 30);
    ASSERT_TRUE(perspective.HasBackdrop());
    perspective.ViewPopupPress(CommandId::PaneClearBackdrop);
    EXPECT_EQ(changes(), 2) << "no file keeps a rendered picture";
}

TEST_F(Backdrops, NegativeScaleMirrorsTheImage)
{
    WriteImage("plan.png");
    top.GetBackdrop().Choose({.fileName = "plan.png", .keepAspect = false, .halfWidth = 10, .halfHeight = -7.5});
    EXPECT_EQ(ColorAt(top.grabFramebuffer(), 130, 115), kBlue);
}

TEST_F(Backdrops, FileThatIsNoImageIsReported)
{
    top.GetBackdrop().Restore({"lost.png"}, "");
    EXPECT_EQ(top.GetBackdrop().GetSettings().fileName, "lost.png");
    EXPECT_FALSE(top.HasBackdrop());
    top.GetBackdrop().Choose({"lost.png"});
    EXPECT_FALSE(top.HasBackdrop());
    EXPECT_THAT(scene.user.messages, testing::ElementsAre("Cannot load lost.png. Is it a valid image file?"));
}

} // namespace
} // namespace zelto::test
