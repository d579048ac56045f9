/*
 * Checks the camera's view matrix, roll, following of objects and stored views, and the list that
 * has one camera active. The tests place cameras and objects in a fresh TestScene, bring matrices
 * up to date after an object has moved, and compare eye, target or projected points with values
 * worked out by hand.
 */
#include "support/TestScene.h"
#include "support/VectorMatchers.h"

namespace zelto::test {
namespace {

Vector3 EyeOf(const Camera& camera)
{
    Vector3 eye, target;
    camera.GetEyeAndTarget(eye, target);
    return eye;
}

TEST(Camera, ThePictureFitsIntoThePane)
{
    TestScene scene;
    Camera& camera = scene.AddCamera({0, -10, 0});
    camera.SetAngle(60);
    // At distance 10 the picture is 2 * 5.77 wide and three quarters as high. A coordinate equal
    // to the distance, 10, is the pane's edge. A pane of ratio 2 is wider than 4:3, so the height
    // fills it and x is 10 * (4/3) / 2 = 6.67; in a square pane the width fills it and y is 7.5.
    const double halfWidth = 10 * std::tan(30 * DegToRad);
    const Vector3 topRight(halfWidth, 0, halfWidth * 3 / 4);

    camera.SetViewportRatio(2);
    EXPECT_THAT(topRight * camera.GetViewMatrix(), IsAt(10 * 2.0 / 3, 10, 10));
    camera.SetViewportRatio(1);
    EXPECT_THAT(topRight * camera.GetViewMatrix(), IsAt(10, 7.5, 10));
}

TEST(Camera, RollTurnsUpTowardsRight)
{
    TestScene scene;
    Camera& camera = scene.AddCamera({0, -10, 0});
    camera.SetRoll(90);
    Vector3 forward, right, up;
    camera.GetAxes(forward, right, up);
    EXPECT_THAT(up, IsAt(1, 0, 0));
    EXPECT_THAT(right, IsAt(0, 0, -1));
    EXPECT_THAT(Vector3(0, 0, 1) * camera.GetRollMatrix(), IsAt(up));
}

TEST(Camera, FollowsAnObjectWithoutJumping)
{
    TestScene scene;
    Cube& cube = scene.Add<Cube>();
    cube.SetTranslate(5, 0, 0);
    Camera& camera = scene.AddCamera({0, -10, 0});
    scene.Update();
    camera.SetPositionObject(&cube);
    EXPECT_THAT(EyeOf(camera), IsAt(0, -10, 0));

    // The cube is at x = 5, so the eye is now (-4, -10, 0) from it, and raising the cube by 2
    // raises the eye by 2.
    camera.SetWorldEye({1, -10, 0});
    cube.SetTranslate(5, 0, 2);
    scene.Update();
    EXPECT_THAT(EyeOf(camera), IsAt(1, -10, 2));

    const auto copy = camera.Copy();
    scene.doc.RemoveObject(cube);
    EXPECT_EQ(camera.GetPositionObject(), nullptr);
    EXPECT_THAT(EyeOf(camera), IsAt(1, -10, 2));
    EXPECT_THAT(EyeOf(dynamic_cast<Camera&>(*copy)), IsAt(1, -10, 2));
}

TEST(Camera, OfASpotLightLooksAlongItsConeEvenStraightDown)
{
    TestScene scene;
    SpotLight& spot = scene.Add<SpotLight>();
    Camera& camera = scene.doc.CreateSpotCamera(spot);
    EXPECT_EQ(camera.GetName(), "SpotCam001");
    spot.SetFalloff(20);
    spot.SetTranslate(1, 2, 8);
    spot.UpdateMatrix();
    EXPECT_EQ(camera.GetAngle(), 40);
    const Vector3 seen = Vector3(1, 2, 3) * camera.GetViewMatrix();
    EXPECT_NEAR(seen.x, 0, 1e-6);
    EXPECT_NEAR(seen.z, 5, 1e-6);
    // The view runs along the z axis, the usual up direction. Axes that collapsed there would give
    // 0 or NaN, and both fail this comparison.
    EXPECT_GT((Vector3(2, 2, 3) * camera.GetViewMatrix()).x, 1);

    camera.SetPositionObject(nullptr);
    Vector3 eye, target;
    camera.GetEyeAndTarget(eye, target);
    EXPECT_THAT(target, IsAt(1, 2, 3));
}

TEST(Camera, StoresAndRecallsViews)
{
    TestScene scene;
    Camera& camera = scene.AddCamera({1, 2, 3});
    camera.StorePreset(4).name = "Door";
    camera.SetAngle(20);
    EXPECT_FALSE(camera.IsPresetCurrent(4));
    // Storing into a used slot replaces the view but keeps the name given above.
    camera.StorePreset(4);
    camera.SetPosition({9, 9, 9});
    camera.RecallPreset(4);
    EXPECT_TRUE(camera.IsPresetCurrent(4));
    EXPECT_EQ(camera.GetPosition(), Vector3(1, 2, 3));
    EXPECT_EQ(camera.GetPresetName(4), "Door");
    camera.DeletePreset(4);
    EXPECT_FALSE(camera.HasPreset(4));
}

TEST(CameraList, HasOneActiveCamera)
{
    TestScene scene;
    CameraList& cameras = scene.doc.GetCameraList();
    EXPECT_EQ(cameras.GetActive(), nullptr);
    Camera& first = scene.Add<Camera>();
    Camera& second = scene.Add<Camera>();
    cameras.SetActive(&second, false);
    // The first camera added became active by itself, and false does not take that from it.
    EXPECT_EQ(cameras.GetActive(), &first);
    cameras.SetActive(&second);
    EXPECT_FALSE(first.IsActive());

    auto kept = cameras.Remove(second);
    EXPECT_EQ(cameras.GetActive(), &first);
    cameras.Add(std::move(kept));
    EXPECT_FALSE(second.IsActive());
}

} // namespace
} // namespace zelto::test
