/*
 * Measures the light that each kind of lamp leaves on a floor, in the open, through glass and
 * behind obstacles. The tests on the fixture change one scene step by step through its handles and
 * probe the floor with FloorColor in between, so an expectation builds on the steps before it in
 * the same test. The chalk floor has no light of its own and turns black once its last light is
 * hidden or deleted. The one test without a scene holds two methods of a spot light against each
 * other.
 */
#include "renderer/Studio.h"

#include "renderer/lights/SpotLightPrim.h"
#include "renderer/math/Random.h"

namespace vextral::test {
namespace {

class LightTest : public Studio {
protected:
    /// A level disc over the origin.
    VxHandle Roof(double height, VxHandle texture)
    {
        return Wearing(texture, CreateDisc(scene, 0, height, 0, 0, 1, 0, 0, 5));
    }

    VxHandle floor = Floor(Chalk());
};

TEST_F(LightTest, PointLightFallsOffAndScales)
{
    VxHandle light = LightAt(0, 4, 0);
    EXPECT_THAT(FloorColor(0, 0), IsGrey(1));
    EXPECT_THAT(FloorColor(3, 0), IsGrey(0.8));
    // The coefficients run from the square of the distance down to the constant: at height 4 the
    // divisor is 0.25 * 16 + 1 * 4 + 2 = 10, hence 0.1. At height 2, further down, it is 1 + 2 + 2
    // = 5.
    SetLightCoeffs(scene, light, 0.25, 1, 2);
    EXPECT_THAT(FloorColor(0, 0), IsGrey(0.1));
    SetLightColor(scene, light, 1, 2, 3);
    ScaleAllLights(scene, 1, 0.5, 2);
    EXPECT_THAT(FloorColor(0, 0), Is(0.1, 0.1, 0.6));
    HideLight(scene, light);
    EXPECT_THAT(FloorColor(0, 0), IsGrey(0));
    ShowLight(scene, light);
    TranslatePrim(scene, light, 0, -2, 0);
    EXPECT_THAT(FloorColor(0, 0), Is(0.2, 0.2, 1.2));
    DeletePrim(scene, light);
    EXPECT_THAT(FloorColor(0, 0), IsGrey(0));
}

TEST_F(LightTest, DirectionalLightTurnsButDoesNotMove)
{
    VxHandle light = CreateDirectionalLight(scene);
    // The length of the vector has no effect: (3, 4, 0) acts as (0.6, 0.8, 0), and y is the cosine
    // on a level floor. The quarter turn about z brings the 0.6 into y.
    SetDirectionalLight(scene, light, 3, 4, 0);
    TranslatePrim(scene, light, 7, -70, 7);
    EXPECT_THAT(FloorColor(100, 0), IsGrey(0.8));
    RotatePrim(scene, light, 0, 0, 90);
    EXPECT_THAT(FloorColor(0, 0), IsGrey(0.6));
    CreateClone(scene, light);
    EXPECT_THAT(FloorColor(0, 0), IsGrey(1.2));
}

TEST_F(LightTest, SpotLightHasASoftEdge)
{
    VxHandle spot = LightAt(0, 10, 0, CreateSpotLight);
    SetSpotLightCoeffs(scene, spot, 0, 0, 0, 2, 15, 30);
    const auto cosine = [](double degrees) { return std::cos(degrees * M_PI / 180); };
    // The edge is a smooth step over the cosine, not over the angle: at 20 degrees x is about
    // 0.737 and the factor 0.829. Of the cubed cosine below, two parts come from the exponent 2
    // and one from the slant on the floor.
    const double x = (cosine(20) - cosine(30)) / (cosine(15) - cosine(30));
    for (const auto& [degrees, edge] : {std::pair{10.0, 1.0}, {20, x * x * (3 - 2 * x)}, {40, 0}})
        EXPECT_THAT(FloorColor(10 * std::tan(degrees * M_PI / 180), 0), IsGrey(std::pow(cosine(degrees), 3) * edge));
    SetSpotLightCoeffs(scene, spot, 0, 20, 0, 2, 15, 30);
    EXPECT_THAT(FloorColor(0, 0), IsGrey(0));
}

TEST_F(LightTest, AClonedLightShinesAsItsOriginal)
{
    VxHandle spot = LightAt(0, 10, 0, CreateSpotLight), area = LightAt(1, 4, 0, CreateAreaLight);
    SetSpotLightCoeffs(scene, spot, 3, 0, 0, 2, 5, 60);
    SetAreaLight(scene, area, 1, 4, 0, 0);
    CreateBox(scene, -9, 2, 0.5, 9, 2.1, 9); // over a part of the area light
    for (VxHandle light : {spot, area}) {
        SetLightCoeffs(scene, light, 0.1, 0, 1);
        SetLightColor(scene, light, 1, 2, 3);
        ScalePrim(scene, light, 1, 1, 2);
        HideLight(scene, light);
    }
    for (VxHandle light : {spot, area}) {
        ShowLight(scene, light);
        const RtVector original = FloorColor(1, 0, RENDER_SHADOWS);
        VxHandle clone = CreateClone(scene, light);
        DeletePrim(scene, light);
        // Two black results would be equal as well, so some light has to arrive first.
        EXPECT_GT(original.x, 0);
        EXPECT_THAT(FloorColor(1, 0, RENDER_SHADOWS), Is(original));
        HideLight(scene, clone);
    }
}

TEST(SpotLight, LitIntervalHoldsExactlyTheLitPointsOfARay)
{
    SpotLightPrim spot;
    spot.SetSpotCoefficients({0, 1, 0}, 0, 45, 45);
    Random random(3);
    const auto any = [&] { return RtVector{random.NextSigned(), random.NextSigned(), random.NextSigned()}; };
    const RtVector alongTheSide{std::sin(M_PI / 4), std::cos(M_PI / 4), 0};
    for (int i = 0; i < 2000; ++i) {
        // Every tenth ray runs parallel to the side of the cone, by turns down and up, where a
        // line can cross the surface only once instead of twice.
        const Ray ray{any() * 3, i % 10 ? any().Normalized() : alongTheSide * (i % 20 ? 1 : -1)};
        const auto lit = spot.LitInterval(ray);
        for (double t = 0.01; t < 20; t *= 1.5)
            ASSERT_EQ(lit && t > lit->t0 && t < lit->t1,
                      spot.Illuminate(spot.DirectionToLight(ray.PointAt(t))).has_value())
                << "ray " << i << " at " << t;
    }
}

TEST_F(LightTest, ShadowsNeedTheFlagTheLightTheCasterAndTheReceiver)
{
    SetPrimTexture(scene, floor, CreateMatteTexture(scene, 1, 1, 1));
    VxHandle sphere = CreateSphere(scene, 0, 2, 0, 1), light = LightAt(0, 10, 0);
    CreateSphere(scene, 0, 12, 0, 1); // beyond the light
    // The matte floor keeps 0.1 in shadow and adds 0.9 times the cosine: 0.1 + 0.9 * 10 /
    // sqrt(100.25) = 0.998877.
    EXPECT_THAT(FloorColor(0.5, 0), IsGrey(0.998877));
    for (const int flags : {int(RENDER_SHADOWS), kAllRays}) {
        for (const auto& [turn, handle] :
             {std::pair{&PrimCastsShadows, sphere}, {&PrimTakesShadows, floor}, {&SetLightShadowing, light}}) {
            EXPECT_THAT(FloorColor(0.5, 0, flags), IsGrey(0.1));
            turn(scene, handle, 0);
            EXPECT_THAT(FloorColor(0.5, 0, flags), IsGrey(0.998877));
            turn(scene, handle, 1);
        }
    }
}

TEST_F(LightTest, GlassTintsTheShadow)
{
    LightAt(0, 50, 0);
    VxHandle yellow = CreateMatteTexture(scene, 1, 1, 0.5);
    SetTextureTransmission(scene, yellow, 0.5);
    Roof(1, yellow);
    EXPECT_THAT(FloorColor(0, 0, RENDER_SHADOWS), IsGrey(0));
    EXPECT_THAT(FloorColor(0, 0, kAllRays), Is(0.5, 0.5, 0.25));
    Roof(2, yellow);
    // Both roofs share this texture, so the new tint acts twice: (0.5 * 1, 0.5 * 0.5, 0), squared,
    // is (0.25, 0.0625, 0).
    SetTextureTransmissionColor(scene, yellow, 1, 0.5, 0);
    EXPECT_THAT(FloorColor(0, 0, kAllRays), Is(0.25, 0.0625, 0));
    Roof(3, Chalk());
    EXPECT_THAT(FloorColor(0, 0, kAllRays), IsGrey(0));
}

TEST_F(LightTest, ShadowRayPassesTenSurfacesAtMost)
{
    LightAt(0, 50, 0);
    for (int height = 1; height <= 14; ++height)
        Roof(height, Glass(0.9));
    EXPECT_THAT(FloorColor(0, 0, kAllRays), IsGrey(std::pow(0.9, 10)));
}

TEST_F(LightTest, PartlyClearOccluderIsNotRememberedAsOpaque)
{
    CreateDirectionalLight(scene);
    Roof(1, CreateCheckerTexture(scene, Chalk(), Glass(1)));
    EXPECT_THAT(FloorColor(0.5, 0.5, kAllRays), IsGrey(1));
    // Both probes look up through the same disc, first at a glass square and now at a chalk one,
    // so one answer kept for the whole shape would fail.
    EXPECT_THAT(FloorColor(1.5, 0.5, kAllRays), IsGrey(0));
}

TEST_F(LightTest, AreaLightGivesTheShareThatIsSeen)
{
    VxHandle light = CreateAreaLight(scene);
    ScalePrim(scene, light, 2, 1, 2);
    TranslatePrim(scene, light, -1, 10, -1);
    SetAreaLight(scene, light, 4, 3, 2, 0);
    EXPECT_THAT(FloorColor(0, 0, RENDER_SHADOWS), IsGrey(1));
    EXPECT_EQ(Counters().shadow, 4 * 5 * 4) << "equal corners are not refined";

    // Hides the 0.3 of the light with the lowest x.
    CreateBox(scene, -9, 5, -9, -0.2, 5.0001, 9);
    // The box ends at x = -0.2 halfway up, which hides the light up to x = -0.4. Four cells see 0,
    // 0.5, 1 and 1 from their corners, on average 0.625, and two cells halved once end at the same
    // corners. Counts below 1 act as 1, and a negative depth as 0.
    const struct {
        int u, v, depth;
        double jitter, grey, tolerance;
    } cases[] = {{1, 1, 0, 0, 0.5, 1e-6},    {-3, 0, -1, 0, 0.5, 1e-6}, {1, 4, 0, 0, 0.5, 1e-6},
                 {4, 1, 0, 0, 0.625, 1e-6},  {2, 2, 1, 0, 0.625, 1e-6}, {2, 2, 6, 0, 0.7, 0.005},
                 {24, 24, 0, 0.5, 0.7, 0.02}};
    for (const auto& c : cases) {
        SetAreaLight(scene, light, c.u, c.v, c.depth, c.jitter);
        EXPECT_THAT(FloorColor(0, 0, RENDER_SHADOWS), IsGrey(c.grey, c.tolerance)) << "case " << &c - cases;
    }
    SetAreaLight(scene, light, 2, 2, 1000, 0);
    EXPECT_THAT(FloorColor(0, 0, RENDER_SHADOWS), IsGrey(0.7, 1e-4));
    EXPECT_LT(Counters().shadow, 1'000'000) << "cells are halved only while that shows";
    SetAreaLight(scene, light, 24, 24, 0, 0);
    const double even = FloorColor(0, 0, RENDER_SHADOWS).x;
    SetAreaLight(scene, light, 24, 24, 0, 0.5);
    EXPECT_NE(FloorColor(0, 0, RENDER_SHADOWS).x, even);
}

TEST_F(LightTest, JitterOfALargeAreaLightStaysWithinACell)
{
    // A lamp of 4 x 4 cells, each 2 wide, in a room that leaves one cell free around it.
    VxHandle light = CreateAreaLight(scene);
    ScalePrim(scene, light, 8, 1, 8);
    TranslatePrim(scene, light, -4, 9, -4);
    SetAreaLight(scene, light, 4, 4, 1, 1);
    // The lamp ends at 4, so a sample moved by one cell reaches 6 at most and stays inside the
    // wall at 6.1. One moved farther would lie behind the wall and darken the floor.
    CreateBox(scene, -6.1, -1, -6.1, 6.1, 10, 6.1);
    EXPECT_THAT(FloorColor(0, 0, RENDER_SHADOWS), IsGrey(1));
}

} // namespace
} // namespace vextral::test
