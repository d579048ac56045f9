/*
 * Compares the color and the counters of single rays with values worked out by hand. Walls stand
 * across the z axis, and Ahead probes along it from z = -5, with flags that decide which further
 * rays run. A probe sends four eye rays, so counters and callback calls come in fours. Other tests
 * skip the eye ray and pass points they fill in themselves to ShadePoint, after one call of
 * SetupTracer, or to LightVertex.
 */
#include "renderer/Studio.h"

#include "renderer/scene/Scene.h"
#include "renderer/trace/RayContext.h"
#include "renderer/trace/Shade.h"

namespace vextral::test {
namespace {

class ShadingTest : public Studio {
protected:
    Pixel Ahead(int flags = 0) { return Probe({0, 0, -5}, {0, 0, 1}, flags); }
};

TEST_F(ShadingTest, EachTermTakesItsOwnColorOnlyWhenThatIsSet)
{
    // The light falls in at 60 degrees from the normal, and the eye looks along the normal.
    LightAt(std::sqrt(3.0), 0, -1);
    SetAmbientLight(scene, 0.5, 0.5, 0.5);
    SetBackgroundColor(scene, 0.25, 0.25, 0.25);
    const RtVector base{1, 0.5, 0}, white{1, 1, 1};
    // The light column is what arrives at strength 1. The mirrored light ray is 60 degrees off the
    // eye, so Phong gives 0.5^3 = 0.125. The halfway vector is 30 degrees off the normal, so Blinn
    // gives cos(30)^2 = 0.75. Reflected and transmitted rays both end in the background of 0.25.
    const struct {
        decltype(&SetTextureDiffuse) setStrength;
        decltype(&SetTextureDiffuseColor) setColor;
        double light;
        RtVector tint;
    } terms[] = {{SetTextureAmbient, SetTextureAmbientColor, 0.5, base},
                 {SetTextureEmissive, SetTextureEmissiveColor, 1, base},
                 {SetTextureDiffuse, SetTextureDiffuseColor, 0.5, base},
                 {SetTextureSpecular, SetTextureSpecularColor, 0.125, white},
                 {SetTextureBlinnSpecular, SetTextureSpecularColor, 0.75, white},
                 {SetTextureReflection, SetTextureReflectionColor, 0.25, white},
                 {SetTextureTransmission, SetTextureTransmissionColor, 0.25, white}};
    VxHandle wall = Wall(0, nullptr);
    for (const auto& term : terms) {
        SCOPED_TRACE(&term - terms);
        // A new texture for each term keeps a color set in one round out of the next, as the two
        // specular rows share a color setter.
        VxHandle texture = CreateMatteTexture(scene, base.x, base.y, base.z);
        SetPrimTexture(scene, wall, texture);
        SetTexturePhongCoeff(scene, texture, 3);
        SetTextureBlinnCoeff(scene, texture, 2);
        for (const auto& other : terms)
            other.setStrength(scene, texture, &other == &term ? 0.8 : 0);
        EXPECT_THAT(Ahead(kAllRays).Rgb(), Is(term.tint * (0.8 * term.light)));
        term.setColor(scene, texture, 0, 0.25, 1);
        EXPECT_THAT(Ahead(kAllRays).Rgb(), Is(RtVector{0, 0.25, 1} * (0.8 * term.light)));
    }
}

TEST_F(ShadingTest, BackSidesNeedTheirFlags)
{
    VxHandle wall = Wall(0, Chalk()), light = CreateLight(scene);
    // The wall faces -z. For an eye behind it, light from the same side needs RENDER_TWO_SIDED and
    // light from the far side RENDER_BACK_LIT. For an eye in front, light from behind needs both.
    const struct {
        double eye, light;
        int flags;
        double grey;
    } cases[] = {{-5, -3, 0, 1},
                 {-5, 3, 0, 0},
                 {-5, 3, RENDER_TWO_SIDED, 0},
                 {-5, 3, RENDER_BACK_LIT, 0},
                 {-5, 3, RENDER_TWO_SIDED | RENDER_BACK_LIT, 1},
                 {5, 3, 0, 0},
                 {5, 3, RENDER_TWO_SIDED, 1},
                 {5, -3, 0, 0},
                 {5, -3, RENDER_BACK_LIT, 1}};
    for (const double side : {1, -1}) {
        for (const auto& c : cases) {
            SetLightLocation(scene, light, 0, 0, side * c.light);
            EXPECT_THAT(Probe({0, 0, side * c.eye}, {0, 0, -side * c.eye}, c.flags).Rgb(), IsGrey(c.grey))
                << &c - cases;
        }
        // The second round turns the wall about and mirrors eye and light, so the same table must
        // hold.
        InvertPrim(scene, wall);
    }
}

TEST_F(ShadingTest, MirroredShapeIsLitLikeItsTwin)
{
    LightAt(0, 0, -4);
    VxHandle sphere = Wearing(Chalk(), CreateSphere(scene, 0, 0, 0, 1));
    // Mirroring reverses the handedness of the shape, and a normal turned inward by it would leave
    // the sphere dark, as no flags are given. The matrix below holds the same mirroring.
    ScalePrim(scene, sphere, -1, 1, 1);
    EXPECT_THAT(Ahead().Rgb(), IsGrey(1));
    RemovePrimTransform(scene, sphere);
    TransformPrim(scene, sphere, CreateTransform1(scene, -1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1));
    EXPECT_THAT(Ahead().Rgb(), IsGrey(1));
}

TEST_F(ShadingTest, ReflectionsEndAtTheDepthOrTheWeight)
{
    VxHandle mirror = Glowing(1, 1, 1);
    SetTextureReflection(scene, mirror, 0.5);
    Wall(0, mirror);
    Wall(-9, mirror);
    EXPECT_THAT(Ahead().Rgb(), IsGrey(1));
    // Five surfaces add up to 1 + 0.5 + 0.25 + 0.125 + 0.0625. Five reflected rays are counted for
    // each eye ray, of which the last adds nothing.
    EXPECT_THAT(Ahead(RENDER_REFLECT).Rgb(), IsGrey(1.9375));
    EXPECT_EQ(Counters().reflected, 4 * 5);
    // A ray whose weight is down to 0.25 is no longer followed, which leaves 1 + 0.5.
    SetMinTracingWeight(scene, 0.25);
    EXPECT_THAT(Ahead(RENDER_REFLECT).Rgb(), IsGrey(1.5));

    // The weight no longer falls from bounce to bounce, and the depth asked for is out of reach.
    // The sum shows that tracing ends after 256 surfaces.
    SetTextureReflection(scene, mirror, 1);
    SetMaxTracingDepth(scene, 1 << 30);
    EXPECT_THAT(Ahead(RENDER_REFLECT).Rgb(), IsGrey(256)) << "and the stack holds";
}

TEST_F(ShadingTest, WithoutRefractionTransmissionLowersAlpha)
{
    Wall(0, Glass(0.25));
    EXPECT_EQ(Ahead().rgba[3], 0.75f);
    EXPECT_EQ(Counters().transmitted, 0);
    EXPECT_EQ(Ahead(RENDER_REFRACT).rgba[3], 1);
    EXPECT_EQ(Counters().transmitted, 4);
}

TEST_F(ShadingTest, GlassBendsRaysOnTheWayInAndOut)
{
    std::vector<TextureRecord> calls;
    const TextureCallback note = [](TextureRecord* record, Surface*, void* user) {
        static_cast<std::vector<TextureRecord>*>(user)->push_back(*record);
        return 0;
    };
    Wall(0, Glass(1, 1.5));
    Wall(1, CreateUserTexture(scene, note, nullptr, &calls));
    Probe({-1, 0, -1}, {1, 0, 1}, RENDER_REFRACT);
    ASSERT_EQ(calls.size(), 4u);
    // The sine of 45 degrees divided by 1.5 is 0.4714, and the tangent of that angle, 0.534522, is
    // the shift in x over a depth of 1.
    EXPECT_THAT(std::bit_cast<RtVector>(calls.back().world_point), Is(0.534522, 0, 1));
    EXPECT_EQ(std::pair(calls.back().depth, calls.back().weight), std::pair(1.0, 1.0));

    Wall(0.5, Glass(0.5, 1.5));
    Probe({-1, 0, -1}, {1, 0, 1}, RENDER_REFRACT);
    // Half of that shift inside the glass, then 45 degrees again, which adds 0.5 over the last
    // 0.5. The weight is the product of both transmissions, 1 * 0.5.
    EXPECT_THAT(std::bit_cast<RtVector>(calls.back().world_point), Is(0.534522 / 2 + 0.5, 0, 1));
    EXPECT_EQ(std::pair(calls.back().depth, calls.back().weight), std::pair(2.0, 0.5));
}

TEST_F(ShadingTest, TotalInternalReflectionCountsAsReflected)
{
    // The bent ray meets the side x = 3 near z = 5.6, well before the far side. The sine of its
    // angle there is 0.8819, and 1.5 times that exceeds 1, so nothing can leave.
    Wearing(Glass(1, 1.5), CreateBox(scene, -9, -9, 0, 3, 9, 9));
    SetMaxTracingDepth(scene, 2);
    Probe({-1, 0, -1}, {1, 0, 1}, RENDER_REFRACT);
    EXPECT_EQ(std::pair(Counters().transmitted, Counters().reflected), std::pair(4, 4));
}

TEST_F(ShadingTest, FurtherRaysKeepTheirCourseWhateverLengthATextureGivesItsVectors)
{
    struct Lengths {
        double normal, ray;
    } lengths{};
    const TextureCallback stretch = [](TextureRecord* record, Surface*, void* user) {
        for (int axis = 0; axis < 3; ++axis) {
            record->normal[axis] *= static_cast<Lengths*>(user)->normal;
            record->ray[axis] *= static_cast<Lengths*>(user)->ray;
        }
        return 0;
    };
    VxHandle pane = CreateUserTexture(scene, stretch, nullptr, &lengths);
    SetTextureReflection(scene, pane, 1);
    SetTextureTransmission(scene, pane, 1);
    Wall(0, pane);
    // Red stands on the mirrored course, green on the straight one and blue on the one bent by an
    // index of 1.5, so the color tells which rays arrived.
    SetPrimColor(scene, CreateSphere(scene, 5, 0, -5, 0.5), 1, 0, 0);
    SetPrimColor(scene, CreateSphere(scene, 5, 0, 5, 0.5), 0, 1, 0);
    SetPrimColor(scene, CreateSphere(scene, 5 * 0.534522, 0, 5, 0.5), 0, 0, 1);
    for (const Lengths& given : {Lengths{1, 1}, {0.5, 1}, {1.3, 1}, {1, 0.5}}) {
        SCOPED_TRACE(testing::Message() << given.normal << ", " << given.ray);
        lengths = given;
        SetTextureIOR(scene, pane, 1);
        EXPECT_THAT(Probe({-1, 0, -1}, {1, 0, 1}, kAllRays).Rgb(), Is(1, 1, 0));
        SetTextureIOR(scene, pane, 1.5);
        EXPECT_THAT(Probe({-1, 0, -1}, {1, 0, 1}, kAllRays).Rgb(), Is(1, 0, 1));
    }
}

TEST_F(ShadingTest, ShadePointMirrorsARayOfAnyLength)
{
    SetPrimColor(scene, CreateSphere(scene, 0, 9, 0, 1), 0, 1, 0);
    TextureRecord record{{}, {0, 1, 0}, {}, {}, {0, -0.5, 0}, {}, 0, 1};
    Surface mirror{};
    mirror.reflection = 1;
    ASSERT_EQ(SetupTracer(scene, view, 0), 1);
    Pixel pixel{};
    ShadePoint(scene, view, RENDER_REFLECT, &record, &mirror, pixel.rgba);
    EXPECT_THAT(pixel.Rgb(), Is(0, 1, 0));
}

TEST_F(ShadingTest, FogFadesIntoTheBackground)
{
    Wall(0, Glowing(1, 0, 0));
    SetBackgroundColor(scene, 0, 0, 1);
    // The wall is 5 away, so exp(-ln 4) leaves a quarter of its red. The other 0.75 goes to the
    // background, halved by the fog total, which gives 0.375.
    SetFogExponent(scene, std::log(4.0) / 5);
    EXPECT_THAT(Ahead().Rgb(), Is(1, 0, 0));
    SetFogTotal(scene, 0.5);
    EXPECT_THAT(Ahead().Rgb(), Is(0.25, 0, 0.375));
}

TEST_F(ShadingTest, ShadePointLightsACallersSurfaceInTheSceneAsItIsNow)
{
    LightAt(0, 5, 0);
    TextureRecord record{{}, {0, 3, 0}, {}, {}, {0, -1, 0}, {}, 0, 1};
    Surface surface;
    EvaluateTexture(scene, CreateMatteTexture(scene, 1, 0.5, 0), &record, &surface);
    const auto shade = [&](int flags) {
        Pixel pixel{};
        ShadePoint(scene, view, flags, &record, &surface, pixel.rgba);
        return pixel.Rgb();
    };
    ASSERT_EQ(SetupTracer(scene, view, 0), 1);
    EXPECT_THAT(shade(RENDER_SHADOWS), Is(1, 0.5, 0));
    // Added after SetupTracer, so ShadePoint has to notice later changes to the scene.
    VxHandle cover = CreateSphere(scene, 0, 2, 0, 1);
    EXPECT_THAT(shade(RENDER_SHADOWS), Is(0.1, 0.05, 0));
    EXPECT_THAT(shade(0), Is(1, 0.5, 0));
    DeletePrim(scene, cover);
    record.depth = -1e300;
    EXPECT_THAT(shade(RENDER_SHADOWS), Is(1, 0.5, 0));
    EXPECT_EQ(Counters().shadow, 3);
    float plain[4] = {};
    ShadePoint(scene, view, 0, &record, nullptr, plain);
    EXPECT_THAT(plain, testing::Each(1));
}

TEST_F(ShadingTest, VertexLightIsThatOfAWhiteSurfaceWithoutEmission)
{
    SetLightColor(scene, LightAt(0, 5, 0), 1, 1, 0.5);
    Floor(CreateMatteTexture(scene, 1, 0, 0));
    auto& world = *static_cast<Scene*>(static_cast<Item*>(scene));
    const auto tree = world.PrepareTracing();
    RayContext context(world, *world.views.Newest(), *tree);
    ShadingPoint point;
    point.normal = {0, 2, 0};
    point.ray = {0, -1, 0};
    const RtColor light = LightVertex(context, *world.Prims().Newest(), 0, point);
    // This is 0.9 * (1, 1, 0.5): the floor's red and the 0.1 of ambient in a matte texture are
    // left out, and the normal's length of 2 does not count.
    EXPECT_THAT((RtVector{light.r, light.g, light.b}), Is(0.9, 0.9, 0.45));
}

} // namespace
} // namespace vextral::test
