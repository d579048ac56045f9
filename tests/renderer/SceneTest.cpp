/*
 * Exercises scenes through the handle functions that a client program calls: views, named values,
 * settings, transforms, shapes and textures. Results are read back through getters, the bounds of
 * shapes, single probes or small pictures, all on the scene and view that the fixture inherits.
 * The last two tests work on a viewpoint and on spheres directly, without handles.
 */
#include "renderer/Studio.h"

#include "renderer/prims/SpherePrim.h"
#include "renderer/scene/Viewpoint.h"
#include "renderer/support/DebugOutput.h"

#include <climits>

namespace vextral::test {
namespace {

// A field that is added or resized in these records stops the build here instead of quietly
// changing their layout.
static_assert(sizeof(Surface) == 156 && sizeof(TextureRecord) == 160 && offsetof(PixelRecord, kind) == 56);

class SceneTest : public Studio {
protected:
    // Takes any getter with the signature of GetViewUp, so it also serves location and interest.
    RtVector Get(decltype(&GetViewUp) getter)
    {
        RtVector v;
        getter(scene, view, &v.x, &v.y, &v.z);
        return v;
    }

    /// Lower and upper corner.
    std::pair<RtVector, RtVector> Bounds(VxHandle prim)
    {
        // The six values alternate between lower and upper for x, y and z.
        double b[6];
        GetPrimBounds(scene, prim, b);
        return {{b[0], b[2], b[4]}, {b[1], b[3], b[5]}};
    }

    /// Where a transform puts a point.
    RtVector Mapped(VxHandle transform, const RtVector& point)
    {
        // A sphere without a radius has bounds that shrink to its centre. It is also created under
        // the current global transform, so a null handle shows what the transform stack alone
        // does.
        VxHandle dot = CreateSphere(scene, point.x, point.y, point.z, 0);
        TransformPrim(scene, dot, transform);
        return Bounds(dot).first;
    }
};

TEST_F(SceneTest, NewViewHasItsDefaults)
{
    EXPECT_THAT(Get(GetViewLocation), Is(0, 0, -1));
    EXPECT_THAT(Get(GetViewInterest), Is(0, 0, 0));
    EXPECT_THAT(Get(GetViewUp), Is(0, 1, 0));
    // Starts at 7 so that the expected 0 proves that the getter wrote it.
    int width, height, type = 7;
    double scale, angle;
    GetViewResolution(scene, view, &width, &height);
    GetViewScale(scene, view, &scale);
    GetViewAngle(scene, view, &angle);
    EXPECT_EQ(GetViewType(scene, view, &type), 0);
    EXPECT_EQ(std::tuple(width, height, type, scale, angle), std::tuple(256, 256, 0, 10.0, 0.7853981633974483));
    EXPECT_EQ(Counters(), Statistics{});
    EXPECT_EQ(GetZBuffer(scene, view), nullptr);

    // Only 60 is accepted. The setter takes the full angle in degrees and the getter returns half
    // of it in radians, so 60 comes back as 30 degrees, or 0.5236.
    for (const double degrees : {60, 180, -200})
        SetViewAngle(scene, view, degrees);
    GetViewAngle(scene, view, &angle);
    EXPECT_DOUBLE_EQ(angle, 0.5235987755982988);

    VxHandle second = CreateView(scene);
    EXPECT_EQ(GetActiveView(scene), second);
    DeleteAllViews(scene);
    EXPECT_EQ(GetActiveView(scene), nullptr);
}

TEST_F(SceneTest, ViewFindsAFrameWhenUpOrInterestGiveNone)
{
    // When up is parallel to the line of sight, or nearly so, z takes its place, with a negative
    // sign when looking up along y. Otherwise only the part of up across the line of sight counts:
    // looking along z, {0, 3, 4} loses its 4 and becomes {0, 1, 0}.
    const struct {
        RtVector interest, up, expectedUp;
    } cases[] = {
        {{0, -3, 0}, {0, 1, 0}, {0, 0, 1}},    {{0, 3, 0}, {0, 1, 0}, {0, 0, -1}},
        {{2, 0, 0}, {1, 0, 0}, {0, 0, 1}},     {{0, 0, 0}, {0, 1, 0}, {0, 1, 0}},
        {{0, 0, 1}, {0, 0, 0}, {0, 1, 0}},     {{0, 0, 5}, {0, 3, 4}, {0, 1, 0}},
        {{3, 4, 0}, {0.6, 0.8, 0}, {0, 0, 1}}, {{1e-12, -3, 0}, {0, 1, 0}, {0, 0, 1}},
    };
    // From the origin, the interest is also the direction of sight.
    SetViewLocation(scene, view, 0, 0, 0);
    for (const auto& c : cases) {
        SetViewInterest(scene, view, c.interest.x, c.interest.y, c.interest.z);
        SetViewUp(scene, view, c.up.x, c.up.y, c.up.z);
        // After this call the view returns the up vector that it really uses, no longer the one
        // that was set.
        ASSERT_EQ(SetupTracer(scene, view, 0), 1);
        EXPECT_THAT(Get(GetViewUp), Is(c.expectedUp)) << "case " << &c - cases;
    }
}

TEST_F(SceneTest, ViewThatDescribesNoPictureDeliversNothing)
{
    // The sizes cover negative values and products beyond an int: 60000 times 60000 is 3.6
    // billion, above the limit of about 2.1 billion.
    const std::function<void()> spoilers[] = {
        [&] { SetViewResolution(scene, view, 0, -5); },
        [&] { SetViewResolution(scene, view, INT_MAX, INT_MAX); },
        [&] { SetViewResolution(scene, view, 60000, 60000); },
        [&] { SetViewAngle(scene, view, 0); },
        [&] { SetViewAspect(scene, view, 0); },
        [&] { SetViewAspect(scene, view, NAN); },
        [&] { SetViewType(scene, view, VIEW_PARALLEL), SetViewScale(scene, view, 0); },
        [&] { view = nullptr; },
    };
    for (const auto& spoil : spoilers) {
        SCOPED_TRACE(&spoil - spoilers);
        // Each case gets a new view, so that no spoiled setting reaches the next one. The small
        // picture first proves that the view worked until then.
        view = CreateView(scene);
        SetViewResolution(scene, view, 2, 2);
        ASSERT_EQ(Picture().size(), 4u);
        spoil();
        EXPECT_EQ(Picture().size() + Picture(0, AATracer).size(), 0u);
        EXPECT_EQ(SetupTracer(scene, view, 0), 0);
        EXPECT_EQ(GetZBufferEntry(scene, view, 0, 0), kMiss);
    }
}

TEST_F(SceneTest, NamesHoldStacksOfValues)
{
    std::string log;
    SetDebugSink([&](std::string_view text) { log += text; });
    EXPECT_NE(SetNameValue(scene, "A", 5), 0);
    EXPECT_EQ(SetNameValue(scene, "A", 7), 0);
    // A stored 0 occupies the name as well, so the next call is refused, though without a warning.
    // Upper and lower case make different names.
    SetNameValue(scene, "a", 0);
    EXPECT_EQ(SetNameValue(scene, "a", 7), 0);
    // The sink refers to the local log and must be removed before that goes out of scope.
    SetDebugSink({});
    EXPECT_EQ(log, "Warning, using SetNameValue on an existing name: A\n");

    EXPECT_NE(PushNameValue(scene, "A", 9), 0);
    EXPECT_EQ(GetNameValue(scene, "A"), 9);
    EXPECT_EQ(GetNameValue(scene, "a"), 0);
    // The refused 7 never reached the stack, so 9 and 5 come off, and an empty stack gives 0.
    for (const int expected : {9, 5, 0})
        EXPECT_EQ(PopNameValue(scene, "A"), expected);
    EXPECT_NE(SetNameValue(scene, "A", 1), 0) << "the name went with its last value";
    EXPECT_EQ(SetNameValue(scene, nullptr, 1), 0);
}

TEST_F(SceneTest, DeletingNamesLeavesTheOthers)
{
    // Values start at 1 because 0 is the answer for a name that does not exist.
    for (int i = 1; i <= 10000; ++i)
        PushNameValue(scene, std::to_string(i).c_str(), i);
    for (int i = 2; i <= 10000; i += 2)
        DeleteNameValue(scene, std::to_string(i).c_str());
    EXPECT_EQ(DeleteNameValue(scene, "absent"), 0);
    for (int i = 1; i <= 10000; ++i)
        ASSERT_EQ(GetNameValue(scene, std::to_string(i).c_str()), i % 2 ? i : 0);
    DeleteAllNameValues(scene);
    EXPECT_EQ(GetNameValue(scene, "1"), 0);
}

TEST_F(SceneTest, GivesItsSettingsBack)
{
    double color[3] = {}, epsilon = 7;
    const auto get = [&](decltype(&GetBackgroundColor) getter) {
        getter(scene, &color[0], &color[1], &color[2]);
        return RtVector{color[0], color[1], color[2]};
    };
    EXPECT_THAT(get(GetBackgroundColor), Is(0, 0, 0));
    EXPECT_THAT(get(GetForegroundColor), Is(1, 1, 1));
    SetBackgroundColor(scene, 1, 2, 3);
    SetForegroundColor(scene, 4, 5, 6);
    EXPECT_THAT(get(GetBackgroundColor), Is(1, 2, 3));
    EXPECT_THAT(get(GetForegroundColor), Is(4, 5, 6));
    GetRayEpsilon(scene, &epsilon);
    // The default has single precision, so a comparison with the double 0.0001 would fail.
    EXPECT_EQ(epsilon, 0.0001f);
    SetRayEpsilon(scene, 0.5);
    GetRayEpsilon(scene, &epsilon);
    EXPECT_EQ(epsilon, 0.5);
    // Without a scene the getter still writes, and replaces the old value with 0.
    GetRayEpsilon(nullptr, &epsilon);
    EXPECT_EQ(epsilon, 0);
    int memory[] = {1, 2, 3, 4};
    MemoryStatus(scene, &memory[0], &memory[1], &memory[2], &memory[3]);
    EXPECT_THAT(memory, testing::Each(0));
}

TEST_F(SceneTest, GlobalTransformPlacesWhatIsCreatedUnderIt)
{
    GlobalTranslate(scene, 50, 0, 0); // the stack is empty
    PopTransform(scene);
    EXPECT_EQ(PushTransform(scene), 1);
    GlobalTranslate(scene, 1, 0, 0);
    // A push starts from a copy of the current transform, so the inner sphere gets the shift by 1
    // too.
    EXPECT_EQ(PushTransform(scene), 2);
    GlobalScale(scene, 2, 2, 2);
    // The scale was added last but acts first: the centre goes from 1 to 2 and then to 3, and the
    // radius becomes 1, which gives the bounds 2 to 4.
    VxHandle inner = CreateSphere(scene, 1, 0, 0, 0.5);
    DeleteTransform(scene, CurrentTransform(scene)); // the stack owns it
    PopTransform(scene);
    VxHandle outer = CreateSphere(scene, 1, 0, 0, 0.5);
    GlobalIdentity(scene);
    EXPECT_THAT(Mapped(nullptr, {1, 2, 3}), Is(1, 2, 3));
    GlobalTranslate(scene, 10, 0, 0);
    // The rotation acts before the shift: {1, 2, 3} turns to {-2, 1, 3} and then moves to {8, 1,
    // 3}.
    GlobalRotate(scene, 0, 0, 90);
    EXPECT_THAT(Mapped(nullptr, {1, 2, 3}), Is(8, 1, 3));
    PopTransform(scene);

    EXPECT_EQ(CurrentTransform(scene), nullptr);
    EXPECT_THAT(Bounds(inner), testing::Pair(Is(2, -1, -1), Is(4, 1, 1)));
    EXPECT_THAT(Bounds(outer), testing::Pair(Is(1.5, -0.5, -0.5), Is(2.5, 0.5, 0.5)));
    double at[3];
    // The location is the one given at creation, not the place where the transform puts the
    // sphere.
    GetPrimLocation(scene, inner, at);
    EXPECT_THAT(at, testing::ElementsAre(1, 0, 0));
}

TEST_F(SceneTest, StepsComeAfterOnShapesAndBeforeOnTransforms)
{
    VxHandle dot = CreateSphere(scene, 0, 1, 0, 0);
    // On a shape each step acts on the result of the one before: {0, 1, 0} turns to {0, 0, 1} and
    // then moves to {0, 0, 6}.
    RotatePrim(scene, dot, 90, 0, 0);
    TranslatePrim(scene, dot, 0, 0, 5);
    EXPECT_THAT(Bounds(dot).first, Is(0, 0, 6));

    VxHandle transform = CreateTransform(scene);
    RotateTransform(scene, transform, 90, 0, 0);
    // On a transform the later step acts first: {0, 1, 0} moves to {0, 1, 5} and then turns to {0,
    // -5, 1}.
    TranslateTransform(scene, transform, 0, 0, 5);
    EXPECT_THAT(Mapped(transform, {0, 1, 0}), Is(0, -5, 1));
    InvertTransform(scene, transform);
    EXPECT_THAT(Mapped(transform, {0, -5, 1}), Is(0, 1, 0));

    VxHandle other = CreateSphere(scene, 0, 2, 0, 0);
    // The last argument is the one that changes. It takes over the turn and the shift of the dot,
    // so {0, 2, 0} ends at {0, 0, 7}.
    AlignTransforms(scene, dot, other);
    EXPECT_THAT(Bounds(other).first, Is(0, 0, 7));
    RemovePrimTransform(scene, dot);
    EXPECT_THAT(Bounds(dot).first, Is(0, 1, 0));
}

TEST_F(SceneTest, TransformHandlesComposeAndCopy)
{
    // The shift stands in the last four values, before the closing 1.
    VxHandle shift = CreateTransform1(scene, 1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, 10, 20, 30, 1);
    VxHandle twice = CreateTransform(scene), copy = CreateTransform(scene);
    ScaleTransform(scene, twice, 2, 2, 2);
    CopyTransform(scene, copy, shift);
    // Composing adds the second transform after the first: 1 is shifted to 11 and then doubled to
    // 22. A null handle adds nothing.
    ComposeTransforms(scene, copy, twice);
    ComposeTransforms(scene, copy, nullptr);
    EXPECT_THAT(Mapped(copy, {1, 0, 0}), Is(22, 40, 60));

    PushTransform(scene);
    GlobalTransform(scene, shift);
    // On the stack the order is reversed: 1 is doubled to 2 and then shifted to 12. The product is
    // also written back into the handle, so a caller that needs the plain scale must copy it
    // first.
    GlobalTransform(scene, twice);
    EXPECT_THAT(Mapped(nullptr, {1, 0, 0}), Is(12, 20, 30));
    PopTransform(scene);
    EXPECT_THAT(Mapped(twice, {1, 0, 0}), Is(12, 20, 30)) << "the given transform changes too";
}

TEST_F(SceneTest, ShearOfSeveralValuesIsTracedWhereItIsPlaced)
{
    PushTransform(scene);
    // Both shears use the original coordinates: the local point {1, 2, 0} goes to x = 1 + 0.5 * 2
    // = 2 and y = 2 + 0.5 * 1 = 2.5, where the ray meets it.
    GlobalShear(scene, 0.5, 0, 0.5, 0, 0, 0);
    CreateBox(scene, -9, -9, 0, 9, 9, 1);
    EXPECT_THAT(Probe({2, 2.5, -1}, {0, 0, 1}).Local(), Is(1, 2, 0));
}

TEST_F(SceneTest, CloneSharesTheTextureAndOutlivesItsSource)
{
    VxHandle texture = Glowing(0, 1, 0);
    VxHandle source = Wearing(texture, CreateSphere(scene, 0, 0, 0, 1));
    ScalePrim(scene, source, 2, 2, 2);
    VxHandle clone = CreateClone(scene, source);
    // Moving the source after cloning must not move the clone. Its radius of 2 puts the hit at z =
    // -2, which is 3 from the start of the ray.
    TranslatePrim(scene, source, 0, 0, 50);
    DeletePrim(scene, source);
    const Pixel pixel = Probe({0, 0, -5}, {0, 0, 1});
    EXPECT_EQ(std::tuple(pixel.prim, pixel.texture, pixel.distance), std::tuple(clone, texture, 3.0f));
}

TEST_F(SceneTest, DefaultTextureGoesToLaterShapesOnly)
{
    VxHandle early = CreateSphere(scene, 0, 0, 0, 1), texture = Chalk();
    EXPECT_EQ(SetDefaultTexture(scene, texture), texture);
    EXPECT_EQ(GetPrimTexture(scene, early), nullptr);
    EXPECT_EQ(GetPrimTexture(scene, CreateBox(scene, 0, 0, 0, 1, 1, 1)), texture);
    EXPECT_EQ(GetPrimTexture(scene, CreateLight(scene)), nullptr);
    // This also ends the default, so the next sphere has no texture instead of a deleted one.
    DeleteAllTextures(scene);
    EXPECT_EQ(GetPrimTexture(scene, CreateSphere(scene, 0, 0, 0, 1)), nullptr);
}

TEST_F(SceneTest, HandlesOfTheWrongKindChangeNothing)
{
    // Both fields of the checker have the same green, so the final probe gives one expected colour
    // wherever it lands.
    VxHandle texture = Glowing(0, 1, 0), checker = CreateCheckerTexture(scene, texture, texture);
    VxHandle box = Wearing(checker, CreateBox(scene, -1, -1, -1, 1, 1, 1));
    for (VxHandle wrong : {VxHandle(), scene, view, checker, box}) {
        SetSphereRadius(scene, wrong, 9);
        SetDiscRadii(scene, wrong, 1, 9);
        SetTextureEmissive(scene, wrong, 0);
        SetSpotLightCoeffs(scene, wrong, 1, 2, 3, 4, 5, 6);
        HideLight(scene, wrong);
        SetImageMapPixel(scene, wrong, 0, 0, 1, 2, 3, 4);
        TransformPrim(scene, box, wrong);
        // Even for a wrong handle the getter writes its result, here 0.
        double radius = 7;
        GetSphereRadius(scene, wrong, &radius);
        EXPECT_EQ(radius, 0);
    }
    SetPrimTexture(scene, box, view);
    DeletePrim(scene, checker);
    DeleteTexture(scene, box);
    SetPrimUV(scene, box, 0, 99999);
    FreeScene(nullptr);
    // The front face is still at z = -1, 4 away from the start of the ray.
    const Pixel pixel = Probe({0, 0, -5}, {0, 0, 1});
    EXPECT_EQ(pixel.distance, 4);
    EXPECT_THAT(pixel.Rgb(), Is(0, 1, 0));
}

TEST(ScreenExtent, IsTheBoxInPixelsOrZeroOutOfSight)
{
    Viewpoint view;
    view.location = {0, 0, -11};
    view.width = view.height = 100;
    ASSERT_TRUE(view.SetupView({}, RenderMode::ZBuffer, 0));
    // The front of the sphere is 10 away, where the picture spans 20 units in 100 pixels, so a
    // diameter of 2 takes about 10 pixels.
    EXPECT_NEAR(SpherePrim({0, 0, 0}, 1).ScreenExtent(view.picture.projection), 10, 1);
    EXPECT_EQ(SpherePrim({-50, 0, 0}, 1).ScreenExtent(view.picture.projection), 0);
    // This sphere is behind the viewer, while the one before is beside the picture.
    EXPECT_EQ(SpherePrim({0, 0, -50}, 1).ScreenExtent(view.picture.projection), 0);
    EXPECT_GT(SpherePrim({0, 0, 1e30}, 1e30).ScreenExtent(view.picture.projection), 1000);
}

TEST(ParentTransform, FollowsTheOwnOneAndIsNotCloned)
{
    SpherePrim sphere({0, 0, 0}, 1);
    sphere.ApplyTransform(Transform::MakeTranslation({1, 0, 0}));
    sphere.ApplyParentTransform(Transform::MakeScale({2, 2, 2}));
    // The own shift comes first, then the parent steps in the order of their calls: the centre
    // goes from 1 to 2 to 12, and the radius is 2.
    sphere.ApplyParentTransform(Transform::MakeTranslation({10, 0, 0}));
    EXPECT_THAT(sphere.Bounds().corner, Is(10, -2, -2));
    // This point lies exactly on the surface, which counts as inside.
    EXPECT_TRUE(sphere.Inside({14, 0, 0}));
    // The clone keeps only its own shift, so its centre is at 1. With the parent transform it
    // would reach from 10 to 14 and miss this point.
    EXPECT_TRUE(sphere.Clone()->Inside({1, 0, 0}));
    sphere.ClearParentTransform();
    EXPECT_THAT(sphere.Bounds().corner, Is(0, -1, -1));
}

} // namespace
} // namespace vextral::test
