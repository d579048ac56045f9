/*
 * Sends single rays through media of constant density and checks the color that arrives against
 * the closed formula or the sum over the steps. Media fill either the whole scene or the inside of
 * clear objects, and their callback records the points at which it is evaluated. Most tests look
 * from the origin along z, so the z of an object is also its distance.
 */
#include "renderer/Studio.h"

#include <bit>
#include <deque>

namespace vextral::test {
namespace {

constexpr int kFlags = kAllRays | RENDER_VOLUMES;

class VolumeTest : public Studio {
protected:
    /// The same everywhere; notes where it is asked.
    struct Medium {
        float glow = 0, scatter = 0, absorb = 0;
        std::vector<TextureRecord> asked = {};
    };

    VxHandle Filled(const Medium& medium)
    {
        // Density is 2 and the other values are halved, so their products are the numbers a test
        // asks for; a callback result used without the density would come out wrong by a factor of
        // two.
        const VolumeCallback evaluate = [](TextureRecord* record, float* density, float* glow, float* scatter,
                                           float* absorb, void* user) {
            auto& own = *static_cast<Medium*>(user);
            own.asked.push_back(*record);
            std::fill_n(density, 3, 2);
            std::fill_n(glow, 3, own.glow / 2);
            std::fill_n(scatter, 3, own.scatter / 2);
            std::fill_n(absorb, 3, own.absorb / 2);
            return 0;
        };
        // The volume keeps the address of the medium as user data. A deque leaves its elements in
        // place when it grows at the end, so earlier volumes stay valid and a test can still
        // change or read media[i].
        return CreateVolume(scene, evaluate, nullptr, &media.emplace_back(medium));
    }

    VxHandle Everywhere(const Medium& medium)
    {
        VxHandle volume = Filled(medium);
        AddGlobalVolume(scene, volume);
        return volume;
    }

    VxHandle ClearAround(const Medium& medium)
    {
        VxHandle texture = Glass(1);
        AddTextureVolume(scene, texture, Filled(medium));
        return texture;
    }

    RtVector Ahead(int flags = kFlags) { return Probe({0, 0, 0}, {0, 0, 1}, flags).Rgb(); }

    std::deque<Medium> media;
};

TEST_F(VolumeTest, DimsAndGlowsUpToTheSurface)
{
    Wall(3.5, Glowing(1, 1, 1));
    VxHandle volume = Everywhere({.glow = 0.1f, .absorb = 0.5});
    // Steps of 1 up to the wall at 3.5 give three whole samples and a half one, each dimmed by the
    // absorption before it. The wall itself is dimmed over the full way: 0.5 * 3.5 = 1.75.
    const double glow = 0.1 * (1 + std::exp(-0.5) + std::exp(-1) + 0.5 * std::exp(-1.5));
    EXPECT_THAT(Ahead(), IsGrey(glow + std::exp(-1.75), 1e-4));
    EXPECT_EQ(Counters().volume, 4 * 4);
    EXPECT_THAT(Ahead(kAllRays), IsGrey(1));
    SetVolumeAmbientFlag(scene, volume, 0);
    EXPECT_THAT(Ahead(), IsGrey(std::exp(-1.75), 1e-4));
    SetVolumeAmbientFlag(scene, volume, 1);
    SetVolumeOpacityFlag(scene, volume, 0);
    EXPECT_THAT(Ahead(), IsGrey(1.35, 1e-4));
    DeleteAllVolumes(scene);
    EXPECT_THAT(Ahead(), IsGrey(1));
}

TEST_F(VolumeTest, StepsFollowTheViewAndTheVolume)
{
    Wall(1, nullptr);
    VxHandle volume = Everywhere({});
    // Settings carry over from step to step. A resolution of 0 on the volume leaves its earlier
    // 0.1 in force, a maximum of 7 cuts the ten steps short, and strong absorption ends the march
    // after two.
    const std::pair<std::function<void()>, int> steps[] = {
        {[] {}, 3},
        {[&] { SetViewVolumeSteps(scene, view, 0, 50); }, 1},
        {[&] { SetViewVolumeResolution(scene, view, 0); }, 1},
        {[&] { SetViewVolumeResolution(scene, view, 0.25); }, 4},
        {[&] { SetVolumeStepResolution(scene, volume, 0.1); }, 10},
        {[&] { SetVolumeStepResolution(scene, volume, 0); }, 10},
        {[&] { SetViewVolumeSteps(scene, view, 3, 7); }, 7},
        {[&] { media[0].absorb = 60; }, 2},
    };
    for (const auto& step : steps) {
        step.first();
        Ahead();
        EXPECT_EQ(Counters().volume, 4 * step.second) << "step " << &step - steps;
    }
    EXPECT_THAT(Ahead(), IsGrey(0)) << "nothing shows through";
}

TEST_F(VolumeTest, BackgroundIsDimmedLikeASurface)
{
    SetBackgroundColor(scene, 1, 1, 1);
    Everywhere({.absorb = 0.04f});
    EXPECT_THAT(Ahead(), IsGrey(std::exp(-0.04 * 50), 1e-5));
}

TEST_F(VolumeTest, InnermostObjectDecides)
{
    Wall(10, Glowing(0, 0, 0));
    Everywhere({.glow = 0.001f});
    Wearing(ClearAround({.glow = 0.1f}), CreateSphere(scene, 0, 0, 5, 1));
    Wearing(CreateTextureReference(scene, ClearAround({.glow = 0.01f})), CreateBox(scene, -3, -3, 2, 3, 3, 8));
    // The ray runs 4 units outside both objects (0 to 2, 8 to 10), 4 in the box alone (2 to 4, 6
    // to 8) and 2 in the sphere.
    EXPECT_THAT(Ahead(), IsGrey(4 * 0.001 + 4 * 0.01 + 2 * 0.1, 1e-4));
    EXPECT_THAT(Probe({0, 0, 5}, {0, 0, 1}, kFlags).Rgb(), IsGrey(0.1 + 2 * 0.01 + 2 * 0.001, 1e-4))
        << "from inside both";
}

TEST_F(VolumeTest, PointIsGivenInTheSpaceOfTheTextureOrOfTheVolume)
{
    VxHandle texture = Glass(1), reference = CreateTextureReference(scene, texture);
    PushTransform(scene);
    GlobalTranslate(scene, 0, 7, 0);
    AddTextureVolume(scene, reference, Filled({}));
    PopTransform(scene);
    AddTextureVolume(scene, texture, Filled({}));
    TranslateTexture(scene, texture, 99, 0, 0);
    TranslateTexture(scene, reference, 5, 0, 0);
    Wearing(reference, CreateBox(scene, -3, -3, 1, 3, 3, 4));
    Ahead();
    // media[0] was created under the transform and sees its own shift of 7. media[1] belongs to
    // the texture but is given the space of the reference worn by the box: -5 comes from there,
    // and the 99 does not show.
    const TextureRecord &own = media[0].asked.back(), &worn = media[1].asked.back();
    EXPECT_THAT(std::bit_cast<RtVector>(worn.world_point), Is(0, 0, 3, 1e-3));
    EXPECT_THAT(std::bit_cast<RtVector>(worn.texture_point), Is(-5, 0, 3, 1e-3));
    EXPECT_THAT(std::bit_cast<RtVector>(worn.uv), Is(-5, 3, 0, 1e-3));
    EXPECT_THAT(std::bit_cast<RtVector>(own.texture_point), Is(0, -7, 3, 1e-3));
}

TEST_F(VolumeTest, ScattersEveryKindOfLightInItsColorWhereItIsNotShadowed)
{
    Wall(4, Glowing(0, 0, 0));
    Everywhere({.scatter = 0.1f});
    CreateBox(scene, -9, 1, -9, 9, 1.1, 1.5); // over the first two samples
    for (const auto create : {CreateLight, CreateDirectionalLight, CreateAreaLight}) {
        VxHandle light = LightAt(0, 500, 0, create);
        SetLightColor(scene, light, 1, 0.5, 0);
        EXPECT_THAT(Ahead(), Is(0.2, 0.1, 0, 1e-4));
        // Samples at z = 2 and 3 are lit, 2 * 0.1 in red. Switching the light off for volumes also
        // keeps it out of the next round.
        SetLightVolumetric(scene, light, 0);
        EXPECT_THAT(Ahead(), IsGrey(0));
    }
}

TEST_F(VolumeTest, MarchOfAScatteringVolumeKeepsToTheConeOfASpot)
{
    VxHandle volume = Everywhere({.scatter = 0.1f});
    SetVolumeAmbientFlag(scene, volume, 0);
    SetVolumeOpacityFlag(scene, volume, 0);
    SetVolumeStepResolution(scene, volume, 0.1);
    VxHandle spot = LightAt(0, 2, 300, CreateSpotLight);
    SetSpotLightCoeffs(scene, spot, 0, 0, 300, 0, 45, 45);
    // At height 2 a cone of 45 degrees covers z from 298 to 302, and 4 * 0.1 = 0.4. Fifty steps of
    // 0.1 reach 5 units, so the march has to begin at the cone and not at the eye. The tolerance
    // allows for one step, 0.01.
    EXPECT_THAT(Ahead(), IsGrey(0.4, 0.011));
    SetSpotLightCoeffs(scene, spot, 0, 0, 300, 0, 90, 90);
    EXPECT_THAT(Ahead(), IsGrey(0.5, 0.011)) << "all that 50 steps reach";
    SetVolumeDiffuseFlag(scene, volume, 0);
    EXPECT_THAT(Ahead(), IsGrey(0));
}

TEST_F(VolumeTest, OnlyAnAttenuatedLightIsDimmedOnItsWay)
{
    Floor(Chalk());
    VxHandle light = LightAt(0, 9, 0);
    // The box is 2 thick, so the light keeps exp(-0.5 * 2). The strong glow must not add to what
    // reaches the floor.
    Wearing(ClearAround({.glow = 1, .absorb = 0.5}), CreateBox(scene, -3, 2, -3, 3, 4, 3));
    EXPECT_THAT(FloorColor(0, 0, kFlags), IsGrey(1));
    SetLightAttenuated(scene, light, 1);
    EXPECT_THAT(FloorColor(0, 0, kFlags), IsGrey(std::exp(-1), 1e-4));
}

} // namespace
} // namespace vextral::test
