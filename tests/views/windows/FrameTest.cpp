/*
 * Paints scenes and checks the pixels that come out. Tests on Panes change the scene, call
 * Update() and grab a pane's framebuffer; tests on OffScreen draw with a FramePainter into a
 * framebuffer object of their own. The pixel positions rest on the default flat view: 51 units
 * over 400 pixels, about 7.84 pixels a unit, with the world's origin near (188, 165). Another pane
 * size or default window therefore moves the expected numbers. Lit colors are compared by ratio or
 * threshold, since shading alters their exact values.
 */
#include "Panes.h"

#include "imaging/CPixelBitmap.h"
#include "support/ImageMaterials.h"
#include "support/window/PaneComparison.h"
#include "views/opengl/FramePainter.h"
#include "views/opengl/OpenGLSetup.h"
#include "views/paint/GeometryCache.h"
#include "views/paint/SceneView.h"

#include <QOffscreenSurface>
#include <QOpenGLContext>
#include <QOpenGLFramebufferObject>

namespace zelto::test {
namespace {

using testing::AllOf;
using testing::ElementsAre;
using testing::Ge;
using testing::Le;

/// The places along a line of pixels that have the color.
std::vector<int> Find(const QImage& picture, Color color, QPoint from, QPoint step)
{
    std::vector<int> places;
    // The walk ends at the first point outside the picture, so a start outside gives an empty
    // list. A step of {0, 0} would never end from a valid start.
    for (QPoint at = from; picture.valid(at); at += step) {
        if (ColorAt(picture, at.x(), at.y()) == color)
            places.push_back(step.x() ? at.x() : at.y());
    }
    return places;
}

// Allows one pixel to either side, because an edge at 180.4 may be rounded either way: About(180)
// takes 179, 180 and 181.
auto About(int place)
{
    return AllOf(Ge(place - 1), Le(place + 1));
}

// Green is doubled and 40 added, so shaded red still counts: with green 30, red must exceed 100.
// Blue is not looked at, so magenta passes as well.
bool IsReddish(Color color)
{
    return qRed(color) > 2 * qGreen(color) + 40;
}

// The cube reaches one unit from the origin, so its edges lie 7.84 pixels to either side of (188,
// 165). Two wire pixels leave 398 of 400 in the background color, which shows that faces and grid
// are absent from that row.
TEST_F(Panes, WireframeShowsTheOutlineAndNothingElse)
{
    scene.Add<Cube>();
    Update();
    top.ViewPopupPress(CommandId::PaneWireframe);
    top.ViewPopupPress(CommandId::PaneGrid);
    const QImage picture = top.grabFramebuffer();
    const Color wire = Scheme("Wireframe", "Default");
    EXPECT_THAT(Find(picture, wire, {0, 165}, {1, 0}), ElementsAre(About(180), About(196)));
    EXPECT_THAT(Find(picture, wire, {188, 0}, {0, 1}), ElementsAre(About(157), About(173)));
    EXPECT_EQ(Find(picture, Background(), {0, 165}, {1, 0}).size(), 398U);
}

TEST_F(Panes, LinesOfLaterObjectsLieOnTopThoughTheyWereShownFirst)
{
    constexpr Color kLast = 0x0000ff;
    std::vector<Cube*> cubes;
    for (const Color color : {0xff0000U, 0xff0000U, 0xff0000U, 0xff0000U, kLast}) {
        cubes.push_back(&scene.Add<Cube>());
        cubes.back()->SetOwnColor(color);
    }
    Update();
    for (Cube* cube : cubes)
        cube->GetCurrentWire().EditMesh(); // else all share one
    top.ViewPopupPress(CommandId::PaneWireframe);
    for (int shown = 1; shown <= std::ssize(cubes); ++shown) {
        // Shows the cubes from the last to the first: round 1 gives visibility 0 to index 4 alone,
        // round 2 to indices 3 and 4, and so on. Blue must keep both pixels although the red cubes
        // in the same place join later.
        for (int i = 0; i < std::ssize(cubes); ++i)
            cubes[i]->SetVisibility(i + shown < std::ssize(cubes) ? BaseObject::kMaxVisibility : 0);
        views.InvalidateViews();
        EXPECT_EQ(Find(top.grabFramebuffer(), kLast, {0, 165}, {1, 0}).size(), 2U) << shown;
    }
}

TEST_F(Panes, PaintingLeavesTheSettingsOfAUVPaneAsTheyWouldBeSaved)
{
    top.SetViewType(ViewType::UV);
    const int alpha = top.GetSettings().alpha;
    top.grabFramebuffer();
    EXPECT_EQ(top.GetSettings().alpha, alpha);
    EXPECT_EQ(alpha, 128);
}

TEST_F(Panes, GridLinesLieOnRoundNumbers)
{
    const QImage picture = top.grabFramebuffer();
    const Color minor = Scheme("Viewports", "GridMinor"), axis = Scheme("Viewports", "GridAxis");
    // Minor lines stand ten units or 78.4 pixels apart: from the axis at 188 that gives 110 and 31
    // on the left, 267 and 345 on the right. Row 50 and column 140 run between the lines parallel
    // to them, which would otherwise fill the whole scan.
    EXPECT_THAT(Find(picture, minor, {0, 50}, {1, 0}), ElementsAre(About(31), About(110), About(267), About(345)));
    EXPECT_THAT(Find(picture, minor, {140, 0}, {0, 1}), ElementsAre(About(8), About(86), About(243)));
    EXPECT_THAT(Find(picture, axis, {0, 50}, {1, 0}), ElementsAre(188));
    EXPECT_THAT(Find(picture, axis, {140, 0}, {0, 1}), ElementsAre(About(165)));
}

TEST_F(Panes, CameraLookingStraightDownSeesALitCube)
{
    Cube& cube = scene.Add<Cube>();
    cube.SetOwnColor(0xff0000);
    scene.AddCamera({0, 0, 20}, {}, "Kamera ü\u0080");
    // A scale of -1 mirrors the cube and reverses the winding of its triangles. That must neither
    // cull the visible face nor turn it away from the light.
    for (const double mirror : {1.0, -1.0}) {
        cube.SetScale(mirror, 1, 1);
        Update();
        const Color color = ColorAt(perspective.grabFramebuffer(), 190, 160);
        EXPECT_GT(qRed(color), 200);
        EXPECT_LT(qGreen(color), 100);
    }
}

TEST_F(Panes, FacesTowardsTheLightAreBrighter)
{
    scene.Add<Sphere>().SetScale(10, 10, 10);
    scene.Add<Light>().SetTranslate(100, 0, 0);
    Update();
    const QImage picture = top.grabFramebuffer();
    // Both pixels lie 62 from the centre at 188, inside the radius of about 78, so they differ
    // only in which side of the sphere they show; the light stands on the right.
    EXPECT_GT(qGray(picture.pixel(250, 150)), qGray(picture.pixel(126, 150)) + 60);
}

TEST_F(Panes, TheInsideOfABowlIsPainted)
{
    auto& bowl = scene.Add<RotationalSweep>();
    // The profile does not return to the axis at its upper end, so the top pane looks into the
    // open bowl. Pixel (198, 155) is under two units from the centre, within the floor of radius 5
    // after scaling.
    bowl.GetNodeList() = {{0, -1}, {1, -1}, {1.8, 0}, {2, 1}};
    bowl.SetScale(Vector3(5));
    bowl.SetOwnColor(0xff0000);
    Update();
    EXPECT_TRUE(IsReddish(ColorAt(top.grabFramebuffer(), 198, 155)));
}

TEST_F(Panes, HiddenLineHidesWhatIsBehindFaces)
{
    scene.Add<Cube>().SetScale(5, 5, 5);
    scene.Add<Cube>().SetOwnColor(0xff0000);
    Update();
    const auto showsInnerCube = [&](CommandId mode) {
        top.ViewPopupPress(mode);
        const QImage picture = top.grabFramebuffer();
        // The outer cube covers about 149 to 227 across and the inner one 180 to 196, so this
        // pixel lies on the inner cube's left edge, behind a face of the outer.
        return IsReddish(ColorAt(picture, 180, 160));
    };
    EXPECT_TRUE(showsInnerCube(CommandId::PaneSmoothWireframe));
    EXPECT_FALSE(showsInnerCube(CommandId::PaneHiddenLine));
    EXPECT_EQ(ColorAt(top.grabFramebuffer(), 170, 150), Background());
}

TEST_F(Panes, DisabledPaneShowsOnlyItsBackground)
{
    top.ViewPopupPress(CommandId::PaneDisable);
    EXPECT_EQ(Find(top.grabFramebuffer(), Background(), {0, 10}, {1, 0}).size(), 400U);
}

TEST_F(Panes, OnlyWhatChangedIsSentToOpenGL)
{
    std::vector<Cube*> cubes;
    for (int i = 0; i < 500; ++i)
        cubes.push_back(&scene.Add<Cube>());
    Sphere& sphere = scene.Add<Sphere>();
    Camera& camera = scene.AddCamera({0, -10, 3});
    Update();
    const auto frame = [&] {
        scene.doc.UpdateAllMatrices();
        perspective.grabFramebuffer();
        const FrameStatistics& last = perspective.GetLastFrame();
        return std::array{last.drawCalls, last.uploadedWires, last.uploadedInstances};
    };
    // Uploads everything once, so that the later frames count only what changed since. The cubes
    // share one wire and need a single draw call together; the sphere takes the second.
    frame();

    NavigateCamera(camera, Navigation::Orbit, {9, 9}, perspective.size());
    EXPECT_THAT(frame(), ElementsAre(2, 0, 0));
    cubes[250]->SetTranslate(1, 2, 3);
    EXPECT_THAT(frame(), ElementsAre(2, 0, 1));
    sphere.GetCurrentWire().EditMesh().vertices[0].z = -2;
    EXPECT_EQ(frame()[1], 1);
}

TEST_F(Panes, OfFacesInOnePlaneTheFirstShowsAlsoWhileItIsDragged)
{
    constexpr Color kColors[] = {0xff0000, 0x00ff00, 0x0000ff};
    std::vector<Cube*> cubes;
    for (const Color color : kColors) {
        cubes.push_back(&scene.Add<Cube>());
        cubes.back()->SetOwnColor(color);
        cubes.back()->SetScale(5, 5, 5);
    }
    top.SetShortcuts(Shortcuts::Always);
    for (Cube* dragged : cubes) {
        editor.selected = dragged;
        // Moving along x keeps the top and front faces in their common planes, and cubes from -5
        // to 5 still overlap after steps of 2 and 4. The last step returns home, so the next cube
        // starts among coinciding faces again.
        for (const double x : {0, 2, 4, 0}) {
            dragged->SetTranslate(x, 0, 0);
            Update();
            ExpectShortcutsNotToShow(views);
        }
    }
}

TEST_F(Panes, WhateverChangesAroundTheSelectedObjectShows)
{
    Cube& cube = scene.Add<Cube>();
    Sphere& sphere = scene.Add<Sphere>();
    Light& light = scene.Add<Light>();
    Camera& camera = scene.AddCamera({3, -40, 20});
    sphere.SetScale(9, 9, 9);
    light.SetTranslate(20, -30, 30);
    editor.selected = &cube;
    const auto setInPanes = [&](auto member, auto value) {
        for (BaseView* pane : {&top, &perspective}) {
            ViewSettings settings = pane->GetSettings();
            settings.*member = value;
            pane->SetSettings(settings);
        }
    };
    const std::vector<uint8_t> line(3 * 40, 200);
    // The order counts, because each change stays in force for the later ones. The backdrop has to
    // be created before it can take a line, be shown and be released.
    const std::function<void()> changes[] = {
        [&] { cube.SetTranslate(0, -12, 8); },
        [&] { sphere.SetOwnColor(0xff0000); },
        [&] { sphere.GetCurrentWire().EditMesh().vertices[3].z += 1; },
        [&] { light.SetTranslate(-20, -30, 10); },
        [&] {
            light.SetColor({1, 0.2, 0.2, 1});
        },
        [&] { scene.state.SpecularLevel = 1; },
        [&] { scene.state.Shininess = 3; },
        [&] {
            NavigateCamera(camera, Navigation::Orbit, {9, 9}, perspective.size());
        },
        [&] {
            top.SetWorldWindow({{-20, -20, -20}, {40, 40, 40}});
        },
        [&] { views.ExecuteFor(top, CommandId::PaneLockGrid); },
        [&] {
            top.SetWorldWindow({{-9, -9, -9}, {18, 18, 18}});
        },
        [&] { views.ExecuteFor(top, CommandId::PaneGrid); },
        [&] { setInPanes(&ViewSettings::lightFactor, 0.5); },
        [&] { setInPanes(&ViewSettings::useSceneLights, true); },
        [&] { setInPanes(&ViewSettings::doBackFaceCull, false); },
        [&] { perspective.GetBackdrop().CreateRenderBackdrop(40, 30, {}); },
        [&] { perspective.GetBackdrop().LineRendered(4, line); },
        [&] { perspective.GetBackdrop().ShowRendered(); },
        [&] { perspective.GetBackdrop().ReleaseBackdrop(); },
        [&] { sphere.SetVisibility(BaseObject::kMaxVisibility); },
        [&] { editor.selected = nullptr; },
    };
    for (BaseView* pane : {&front, &top, &side, &perspective})
        pane->SetShortcuts(Shortcuts::Always);
    for (const CommandId mode : {CommandId::PaneTextured, CommandId::PaneWireframe}) {
        front.ViewPopupPress(mode);
        // Checking before as well as after tells a difference caused by the change from one that
        // was already there. The traced number is the change's index in the list.
        for (int number = 0; const auto& change : changes) {
            SCOPED_TRACE(number++);
            ExpectShortcutsNotToShow(views);
            change();
            scene.doc.UpdateAllMatrices();
            scene.doc.ResolveAllColors();
            views.InvalidateViews();
            ExpectShortcutsNotToShow(views);
        }
    }
}

TEST_F(Panes, APaneThatWasHiddenShowsTheChangesOfThatTime)
{
    QWidget cover(&views);
    views.GetArrangement().SetPaneCover(&cover);
    Sphere& sphere = scene.Add<Sphere>();
    // Runs the event loop for 50 ms, so that pending paint events are handled before the next
    // step.
    const auto settle = [] { QTest::qWait(50); };
    const auto change = [&, size = 3.0]() mutable {
        sphere.SetScale(Vector3(size += 2.0));
        Update();
    };
    const auto coverTop = [&] { views.GetArrangement().CoverPane(&top); };
    const auto uncover = [&] { views.GetArrangement().CoverPane(nullptr); };
    const std::vector<std::vector<std::function<void()>>> orders = {
        {change, coverTop, settle, uncover}, // so soon that it is not painted before
        {coverTop, settle, change, uncover},
    };
    for (int number = 0; const auto& order : orders) {
        SCOPED_TRACE(number++);
        settle();
        for (const auto& step : order)
            step();
        settle();
        ExpectPanesToBeRenewed(views);
    }
    // The cover is a local of this test, so the arrangement has to let go of it before it is
    // destroyed.
    views.GetArrangement().SetPaneCover(nullptr);
}

TEST_F(Panes, EditModeFiltersObjectsAndDrawsInWorldCoordinates)
{
    struct Marker : EditModePainter {
        bool ShouldPaint(const BaseView&, const BaseObject&, unsigned&) const override { return false; }
        void DrawOverlay(BaseView&) override
        {
            glColor3ub(255, 0, 0);
            // The centre (13, 13) lies 102 pixels right of and above the origin, at (290, 63), the
            // pixel checked below. The exact match with pure red also shows that no light tints
            // the overlay.
            glRectd(12, 12, 14, 14);
        }
    };
    editor.editMode = std::make_unique<Marker>();
    scene.Add<Cube>().SetScale(5, 5, 5);
    Update();
    const QImage picture = top.grabFramebuffer();
    EXPECT_EQ(ColorAt(picture, 290, 63), 0xff0000U);
    EXPECT_EQ(ColorAt(picture, 170, 150), Background());
}

TEST_F(Panes, ThumbnailShowsTheCameraPane)
{
    EXPECT_EQ(views.GetThumbnail(120, 90), nullptr);
    scene.Add<Sphere>().SetOwnColor(0xff0000);
    scene.AddCamera({0, -4, 0});
    Update();
    const std::unique_ptr<CPixelBitmap> thumbnail = views.GetThumbnail(120, 120);
    ASSERT_TRUE(thumbnail);
    const auto at = [&](int x, int y) {
        int red = 0, green = 0, blue = 0;
        thumbnail->GetPixelRGB(x, y, red, green, blue);
        return MakeRGB(red, green, blue);
    };
    EXPECT_TRUE(IsReddish(at(70, 66)));
    EXPECT_EQ(at(60, 5), Background());
}

TEST(Thumbnail, NeedsNoPaneThatWasEverSeen)
{
    TestScene scene;
    StillEditor editor(scene.doc);
    ViewController views(editor, scene.context);
    // Maximizing the first pane before the window is shown keeps the others from being painted
    // before the thumbnail is asked for.
    views.GetArrangement().MaximizeView(views.GetViewByIndex(0));
    views.resize(400, 300);
    views.show();
    ASSERT_TRUE(QTest::qWaitForWindowExposed(&views, 60000));
    scene.Add<Sphere>().SetOwnColor(0xff0000);
    scene.AddCamera({0, -4, 0});
    scene.Update();
    views.InvalidateViews();

    const auto thumbnail = views.GetThumbnail(120, 90);
    ASSERT_TRUE(thumbnail);
    int red = 0, green = 0, blue = 0;
    thumbnail->GetPixelRGB(70, 50, red, green, blue);
    EXPECT_TRUE(IsReddish(MakeRGB(red, green, blue)));

    views.GetArrangement().RestoreViews();
    EXPECT_TRUE(IsReddish(ColorAt(views.GetViewByIndex(3).grabFramebuffer(), 110, 80)));
    // Pane 3 has its corner at (201, 151) in the window, so this is the same spot as above, seen
    // in the composed picture instead of the pane's own framebuffer.
    EXPECT_TRUE(IsReddish(ColorAt(views.grab().toImage(), 201 + 110, 151 + 80)));
}

/// A frame painter on a surface off the screen.
class OffScreen : public testing::Test {
protected:
    void SetUp() override
    {
        surface.setFormat(GetPaneFormat());
        surface.create();
        context.setFormat(GetPaneFormat());
        ASSERT_TRUE(context.create() && context.makeCurrent(&surface));
        // The painter is created only once a context is current, which is why it is an optional
        // and not a plain member.
        painter.emplace(geometry);
    }

    QImage Draw(double pixelRatio = 1.0)
    {
        scene.Update();
        // A new framebuffer for each call keeps one frame from showing through in the next. Depth
        // and stencil have to be asked for, as Qt attaches neither by default.
        QOpenGLFramebufferObject frame(QSize(400, 300) * pixelRatio, QOpenGLFramebufferObject::CombinedDepthStencil);
        frame.bind();
        painter->DrawOpenGLScene(view, {.pixelRatio = pixelRatio});
        return frame.toImage();
    }

    /// UV mapped.
    Sphere& AddSphereWith(const QImage& picture)
    {
        // ASSERT_TRUE would not compile here, since it returns without a value. Scaling without a
        // filter keeps the borders between colors hard.
        EXPECT_TRUE(picture.scaled(64, 64).save(QString::fromStdString(scene.home.File("map.png"))));
        Sphere& sphere = scene.Add<Sphere>();
        sphere.SetScale(10, 10, 10);
        sphere.SetUVMapping(true);
        sphere.SetTexture(scene.home.File("map.png"));
        return sphere;
    }

    // Members are destroyed in reverse order, so the painter goes first, while the context it was
    // made in and the geometry it was given still exist. The view follows the scene because it is
    // built from the scene's document.
    TestScene scene{[] { return std::make_unique<ImageMaterials>(); }};
    SceneView view{scene.doc};
    GeometryCache geometry;
    QOffscreenSurface surface;
    QOpenGLContext context;
    std::optional<FramePainter> painter;
};

TEST_F(OffScreen, LinesKeepPlaceAndWeightAtDoubleResolution)
{
    scene.Add<Cube>();
    view.settings.renderMode = RenderMode::Wireframe;
    const QImage picture = Draw(2.0);
    // Edges at 180.4 and 196 fall at about 361 and 392 when doubled, and each line is two pixels
    // wide to keep its weight.
    EXPECT_THAT(Find(picture, scene.state.GetColor("Wireframe", "Default"), {0, 320}, {1, 0}),
                ElementsAre(About(360), About(361), About(391), About(392)));
    EXPECT_THAT(Find(picture, scene.state.GetColor("Viewports", "GridAxis"), {0, 100}, {1, 0}), ElementsAre(376, 377));
}

TEST_F(OffScreen, MappedObjectShowsItsImageOrElseItsColor)
{
    QImage image(2, 2, QImage::Format_RGB888);
    image.fill(Qt::blue);
    // The upper row turns green and the lower stays blue, so pixels 40 above and 40 below the
    // sphere's centre tell which way up the image lies.
    for (const int x : {0, 1})
        image.setPixel(x, 0, 0x00ff00);
    Sphere& sphere = AddSphereWith(image);
    sphere.SetOwnColor(0xff0000);
    view.projection.type = ViewType::Front;
    const QImage picture = Draw();
    EXPECT_GT(qGreen(picture.pixel(200, 125)), 2 * qBlue(picture.pixel(200, 125)) + 40);
    EXPECT_GT(qBlue(picture.pixel(200, 205)), 2 * qGreen(picture.pixel(200, 205)) + 40);

    // A limit of 2 shrinks the 64 x 64 texture, so the picture has to differ even though
    // InvalidateTextures() is not called.
    const int largest = std::exchange(scene.state.OpenGLMaxTextureSize, 2);
    EXPECT_NE(Draw(), picture) << "a texture in use is made anew";
    scene.state.OpenGLMaxTextureSize = largest;

    view.settings.renderMode = RenderMode::Solid;
    EXPECT_TRUE(IsReddish(ColorAt(Draw(), 200, 125)));
    view.settings.renderMode = RenderMode::Textured;
    // Writes the file once but invalidates and draws twice. A result of 1 means that an unreadable
    // file is tried once and not again while it stays the same.
    const auto loadsOf = [&](const std::string& file) {
        WriteFile(scene.home.File("map.png"), file);
        const int before = painter->GetTextures().GetLoadCount();
        for (int time = 0; time < 2; ++time) {
            painter->InvalidateTextures();
            Draw();
        }
        return painter->GetTextures().GetLoadCount() - before;
    };
    EXPECT_EQ(loadsOf("damaged"), 1);
    EXPECT_TRUE(IsReddish(ColorAt(Draw(), 200, 125)));
    sphere.SetTexture("lost.png");
    EXPECT_TRUE(IsReddish(ColorAt(Draw(), 200, 125)));
}

TEST_F(OffScreen, AMaterialKeepsItsPictureWhenAnotherBringsANewerOrOneOfNearlyThatName)
{
    view.projection.type = ViewType::Front;
    const std::string folder = scene.home.File("Maps/");
    WriteFile(folder + "map.png", "");
    const auto addSphere = [&](double x, const std::string& material, const std::string& file, Qt::GlobalColor color) {
        QImage image(64, 64, QImage::Format_RGB888);
        image.fill(color);
        ASSERT_TRUE(image.save(QString::fromStdString(folder + file)));
        Sphere& sphere = scene.Add<Sphere>();
        sphere.SetScale(5, 5, 5);
        sphere.SetTranslate(x, 0, 0);
        sphere.SetUVMapping(true);
        sphere.SetTexture(material);
    };
    const auto colors = [this] {
        const QImage picture = Draw();
        std::string seen;
        for (const int x : {71, 188, 306}) {
            const QColor color = picture.pixelColor(x, 165);
            // Adding 60 centres each third of the color circle on its primary: hue 350 gives 410 /
            // 120 = 3, then 3 % 3 = 0, which is r like hue 0. Weak saturation is sorted out first,
            // because grey has no hue.
            seen += color.hsvSaturation() < 100 ? '-' : "rgb"[(color.hue() + 60) / 120 % 3];
        }
        return seen;
    };
    addSphere(-15, folder + "map.png", "map.png", Qt::red);
    EXPECT_EQ(colors(), "r--");
    addSphere(0, "map.png", "map.png", Qt::blue);
    EXPECT_EQ(colors(), "rb-");
    addSphere(15, folder + "MAP.png", "MAP.png", Qt::green);
    EXPECT_EQ(colors(), "rbg");
    // Until now the first sphere kept red although its file had been overwritten with blue.
    // Afterwards two textures serve three spheres, since the first two names lead to one file and
    // MAP.png is another.
    painter->InvalidateTextures();
    EXPECT_EQ(colors(), "bbg");
    EXPECT_EQ(painter->GetTextures().GetCount(), 2);

    view.projection.type = ViewType::UV;
    painter->InvalidateTextures();
    Draw();
    EXPECT_EQ(painter->GetTextures().GetCount(), 0);
}

TEST_F(OffScreen, AMappedPictureLiesWhereItsMaterialPutsIt)
{
    QImage image(2, 1, QImage::Format_RGB888);
    image.setPixel(0, 0, 0xff0000);
    image.setPixel(1, 0, 0x0000ff);
    Sphere& sphere = AddSphereWith(image);
    sphere.SetOwnColor(0x00ff00);
    view.projection.type = ViewType::Top;
    // The cast relies on the fixture's factory, which makes ImageMaterials; with another kind of
    // materials it would be undefined behavior.
    MaterialPicture& picture = static_cast<ImageMaterials*>(scene.doc.GetMaterials())->picture;
    const auto isRed = [&](int y) { return IsReddish(ColorAt(Draw(), 200, y)); };
    ASSERT_TRUE(isRed(125) && !isRed(205));

    sphere.GetTextureLink()->SetScale(-1, 1, 1);
    EXPECT_TRUE(isRed(205) && !isRed(125));
    // The inverse of the link's matrix cancels the mirroring, so red returns to the upper pixel.
    picture.placement = InverseOf(sphere.GetTextureLink()->GetOwnMatrix());
    painter->InvalidateTextures();
    EXPECT_TRUE(isRed(125));

    picture.once = true;
    // With once set the picture does not repeat, so moving it by 5 uncovers the sphere's own green
    // where red was.
    sphere.GetTextureLink()->SetTranslate(0, 5, 0);
    painter->InvalidateTextures();
    const QRgb beside = ColorAt(Draw(), 200, 125);
    EXPECT_TRUE(qGreen(beside) > 2 * qRed(beside) && qGreen(beside) > 2 * qBlue(beside));
}

TEST(Textures, SidesArePowersOfTwoWithinTheLimit)
{
    // Sides are rounded up to a power of two, 300 to 512 and 200 to 256, while exact powers such
    // as 4 stay. 2000 would become 2048 and is held at the limit of 1024. A side of 1 becomes 2,
    // and a limit of 0 works like 1024 here.
    EXPECT_EQ(GetTextureSize({300, 200}, 1024), QSize(512, 256));
    EXPECT_EQ(GetTextureSize({2000, 100}, 1024), QSize(1024, 128));
    EXPECT_EQ(GetTextureSize({1, 4}, 1024), QSize(2, 4));
    EXPECT_EQ(GetTextureSize({3000, 256}, 0), QSize(1024, 256));
}

} // namespace
} // namespace zelto::test
