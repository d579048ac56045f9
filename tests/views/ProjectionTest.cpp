#include "support/TestScene.h"
#include "support/VectorMatchers.h"
#include "views/projection/CameraNavigation.h"
#include "views/projection/PaneProjection.h"
#include "views/projection/RegionMapping.h"

#include <QLineF>

namespace zelto::test {
namespace {

constexpr ViewType kFlatTypes[] = {ViewType::Top, ViewType::Front, ViewType::Side, ViewType::UV};

PaneProjection Through(const Camera& camera, int width, int height)
{
    return {ViewType::Perspective, width, height, {}, CameraPose::Of(camera), 0.1, 100.0};
}

/// The pixel at which OpenGL draws the point.
QPointF Rasterize(const PaneProjection& pane, const Vector3& point)
{
    const Matrix4 matrix = pane.GetWorldToClip();
    const double w = point.x * matrix[0][3] + point.y * matrix[1][3] + point.z * matrix[2][3] + matrix[3][3];
    const Vector3 clip = point * matrix / w;
    return {(1.0 + clip.x) * pane.width / 2.0, (1.0 - clip.y) * pane.height / 2.0};
}

double Distance(QPointF a, QPointF b)
{
    return QLineF(a, b).length();
}

TEST(Projection, FlatViewsMapPixelsToTheirPlanes)
{
    EXPECT_THAT(PaneProjection{ViewType::Top}.ScreenToWorld({200, 150}), IsAt(1.5, 1.875, 0));
    EXPECT_THAT(PaneProjection{ViewType::Front}.ScreenToWorld({200, 150}), IsAt(1.5, 0, 1.875));
    EXPECT_THAT(PaneProjection{ViewType::Side}.ScreenToWorld({200, 150}), IsAt(0, -4.5, 1.875));
    EXPECT_LT(Distance(*PaneProjection{}.WorldToScreenF({}), {188.235, 164.706}), 1e-3);
    EXPECT_EQ(PaneProjection{}.WorldToScreen({}), QPoint(188, 164));
}

TEST(Projection, ArithmeticAndOpenGLAgree)
{
    TestScene scene;
    Camera& camera = scene.AddCamera({4, -9, 3}, {1, 0, 1});
    camera.SetRoll(25);
    std::vector panes{Through(camera, 400, 200), Through(camera, 200, 400)};
    for (const ViewType type : kFlatTypes)
        panes.push_back({type, 333, 444});
    for (const PaneProjection& pane : panes)
        EXPECT_LT(Distance(*pane.Project({2, 1, -1}), Rasterize(pane, {2, 1, -1})), 1e-6) << int(pane.type);
}

TEST(Projection, WindowOnlyGrowsToFourByThree)
{
    const auto sized = [](Vector3 size, ViewType type) {
        WorldWindow window;
        window.SetWindowSize(size, type);
        return window.size;
    };
    EXPECT_THAT(sized({10, 10, 10}, ViewType::Top), IsAt(40.0 / 3.0, 10, 10));
    EXPECT_THAT(sized({10, 5, 10}, ViewType::Top), IsAt(10, 7.5, 10));
    EXPECT_THAT(sized({1, 8, 3}, ViewType::Side), IsAt(1, 8, 6));
    EXPECT_THAT(sized({10, 10, 10}, ViewType::Perspective), IsAt(10, 10, 10));
}

TEST(Projection, PanKeepsThePointUnderTheCursorAndZoomTheCentre)
{
    for (const ViewType type : kFlatTypes) {
        PaneProjection pane{type};
        const Vector3 grabbed = pane.ScreenToWorld({100, 100});
        pane.Pan({30, -20});
        EXPECT_THAT(pane.ScreenToWorld({130, 80}), IsNear(grabbed, 1e-9));

        const Vector3 centre = pane.ScreenToWorld({200, 150});
        pane.Zoom(60);
        EXPECT_DOUBLE_EQ(pane.GetPixelSize(), 51.0 / 400 / 4);
        EXPECT_THAT(pane.ScreenToWorld({200, 150}), IsNear(centre, 1e-9));
    }
}

TEST(Projection, ZoomStopsAtBothEndsAndComesBack)
{
    for (const int dy : {45, -45}) {
        PaneProjection pane;
        for (int i = 0; i < 2000; ++i)
            pane.Zoom(dy);
        const double limit = pane.GetPixelSize();
        EXPECT_TRUE(std::isnormal(limit));
        pane.Zoom(-dy);
        EXPECT_NE(pane.GetPixelSize(), limit);
    }
}

TEST(Projection, FittedBoxIsWholeAndCentredInAnyPane)
{
    const Vector3 min(2, 3, -8), max(6, 9, 4);
    for (const ViewType type : kFlatTypes) {
        for (const QSize size : {QSize(400, 300), QSize(900, 200), QSize(200, 900)}) {
            PaneProjection pane{type, size.width(), size.height()};
            pane.FitWindow(min, max);
            const QRectF room = QRectF({}, size).adjusted(-0.01, -0.01, 0.01, 0.01);
            EXPECT_TRUE(room.contains(*pane.Project(min)) && room.contains(*pane.Project(max)));
            EXPECT_LT(Distance(*pane.Project((min + max) / 2), room.center()), 1e-6);
        }
    }
    PaneProjection top;
    top.FitWindow({1, 1, 0}, {1, 1, 9});
    EXPECT_EQ(top.window.size, WorldWindow().size);
}

TEST(Projection, PictureEdgeLiesWhereTheCameraSeesIt)
{
    TestScene scene;
    const Camera& camera = scene.AddCamera({0, -10, 0});
    double halfWidth = 0, halfHeight = 0;
    camera.GetHalfExtents(halfWidth, halfHeight);
    for (const PaneProjection& pane : {Through(camera, 601, 301), Through(camera, 301, 601)})
        EXPECT_LT(Distance(*pane.Project({10 * halfWidth, 0, 10 * halfHeight}), pane.GetPictureRect().topRight()),
                  1e-6);
    EXPECT_EQ(Through(camera, 601, 301).GetCameraPictureExtent(), (IntRect{100, 0, 500, 300}));
}

TEST(Projection, NothingBehindTheEyeOrBeyondAllNumbersHasAPixel)
{
    TestScene scene;
    const PaneProjection pane = Through(scene.AddCamera({0, -10, 2}, {0, 0, 2}), 400, 300);
    EXPECT_FALSE(pane.Project({0, -20, 2}));
    EXPECT_FALSE(pane.Project({0, std::nan(""), 2}));
    EXPECT_TRUE(pane.Project({100, 0, 2}));
    for (const ViewType type : kFlatTypes)
        EXPECT_FALSE(PaneProjection{type}.Project(Vector3(1.7e308)));
    EXPECT_FALSE(pane.WorldToScreenF({100, 0, 2}));

    EXPECT_FALSE(pane.RayToPlaneZ(0, {200, 150}));
    EXPECT_FALSE(pane.RayToPlaneZ(0, {200, 20}));
    EXPECT_THAT(*pane.RayToPlaneZ(0, *pane.Project({1, 3, 0})), IsAt(1, 3, 0));
}

TEST(Projection, RenderRegionMapsToPixelsAndBack)
{
    const PaneProjection pane{ViewType::Perspective, 401, 301};
    EXPECT_EQ(RegionToPixels({250, 750, 250, 750}, pane), (IntRect{100, 75, 300, 225}));
    EXPECT_EQ(RegionToPixels({}, pane), IntRect{});
    EXPECT_EQ(PixelsToRegion({40, 30, 200, 150}, pane), (RenderRegion{100, 500, 500, 900}));
    EXPECT_EQ(PixelsToRegion({-40, 150, 200, 900}, pane), (RenderRegion{0, 500, 0, 500}));
    EXPECT_EQ(PixelsToRegion({500, 30, 600, 150}, pane), RenderRegion{});
}

class CameraNavigation : public testing::Test {
protected:
    CameraPose After(Navigation navigation, QPoint delta)
    {
        NavigateCamera(camera, navigation, delta, {400, 300});
        return CameraPose::Of(camera);
    }

    TestScene scene;
    Camera& camera = scene.AddCamera({0, -10, 0});
};

TEST_F(CameraNavigation, PanAndTrackTakeTheSceneAlongWithTheMouse)
{
    for (const Navigation navigation : {Navigation::Pan, Navigation::Track}) {
        const QPointF before = *Through(camera, 400, 300).Project({});
        After(navigation, {20, 10});
        const QPointF moved = *Through(camera, 400, 300).Project({}) - before;
        EXPECT_NEAR(moved.x(), 20, 4);
        EXPECT_NEAR(moved.y(), 10, 4);
    }
}

TEST_F(CameraNavigation, DollyByThePaneHeightReachesTheTarget)
{
    const CameraPose pose = After(Navigation::Dolly, {0, 300});
    EXPECT_THAT(pose.eye, IsAt(0, 0, 0));
    EXPECT_THAT(pose.target, IsAt(0, 10, 0));
}

TEST_F(CameraNavigation, ZoomScalesTheAngle)
{
    EXPECT_NEAR(After(Navigation::Zoom, {0, 12}).angle, 54.4 * 0.8, 1e-9);
}

TEST_F(CameraNavigation, OrbitCirclesTheTargetAndStopsAtThePole)
{
    EXPECT_THAT(After(Navigation::Orbit, {75, 0}).eye, IsAt(-10, 0, 0));
    const Vector3 raised = After(Navigation::Orbit, {0, 50}).eye;
    EXPECT_THAT(raised, IsAt(-5, 0, 5 * std::sqrt(3.0)));
    EXPECT_THAT(After(Navigation::Orbit, {0, 50}).eye, IsNear(raised, 1e-9));
}

TEST_F(CameraNavigation, PointsThatFollowObjectsMoveInTheWorld)
{
    Cube& followed = scene.Add<Cube>();
    followed.SetTranslate(5, 5, 5);
    scene.Update();
    camera.SetPositionObject(&followed);
    EXPECT_THAT(After(Navigation::Dolly, {0, 30}).eye, IsAt(0, -9, 0));
}

} // namespace
} // namespace zelto::test
