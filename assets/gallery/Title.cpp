// Golden letters before a fan of rays, on marbled paper. Only the letters are in focus.

#include "gallery/Maps.h"
#include "gallery/Scenes.h"
#include "gallery/Stage.h"

namespace zelto::gallery {
namespace {

using namespace recipes;

/// Text and sweeps lie flat; this stands them up, facing the camera.
constexpr Vector3 kStanding{-90, 0, 0};

// Gold is used by the scene but not defined here. Sheen has no diffuse part, so it shows its own
// colours whatever the lights do. Its gradient is stretched to run from -1.01 to 1.01: at x -1 and
// 1 the pattern stands at 0.005 and 0.995, so the surface ends just before the colours start
// again.
Parts TitleMaterials()
{
    const BitmapValues paper{
        .fileName = kMarbledPaperFile, .fileType = ImageType::Png, .interpolateOn = true, .interpolation = 2};
    return {
        Material("Marbled Paper",
                 {Texture({Pigment({Picture(paper), Transform({.scale = Vector3(7), .rotate = {0, 0, 20}})}),
                           Polished(0.08)})}),
        Material("Midnight Enamel", {Texture({Plain({0.03, 0.12, 0.27}), Polished(0.08)})}),
        Material("Ivory", {Texture({Plain({1, 0.96, 0.86}), Finish({.ambient = 0.3, .diffuse = 0.7})})}),
        Glowing("Night", {0.04, 0.06, 0.13}, 1),
        Material("Sheen",
                 {Texture({Pigment({ColorPattern({.type = Gradient, .gradient = {1, 0, 0}}, {{0, {0.3, 0.15, 0.1}},
                                                                                             {0.45, {1, 0.95, 0.95}},
                                                                                             {0.7, {0.45, 0.25, 0.15}},
                                                                                             {1, {0.1, 0.05, 0.05}}}),
                                    Transform({.scale = Vector3(2.02), .translate = Vector3(-1.01)})}),
                           Finish({.ambient = 1.3, .diffuse = 0})})}),
    };
}

/// Centred on the place.
TrueType& AddLine(Stage& stage, std::string_view name, std::string_view words, const char* font, Placement placement,
                  std::string_view material)
{
    // Font, words and depth are set before InitWire, and the extents are asked for after it, so
    // that they measure these very words.
    auto& text = stage.Add<TrueType>(name, placement, material);
    text.SetFontFile(font);
    text.SetText(words);
    text.SetDepth(0.12);
    text.InitWire();
    // Only x is centred. Local extents of 0 to 4 at scale 1.8 shift the text left by 2 * 1.8 =
    // 3.6. The shift is along the world's x, which holds because the placements used turn the text
    // about x alone. Without extents the text keeps its place uncentred.
    if (Vector3 low, high; text.GetLocalExtents(low, high))
        text.SetTranslate(placement.at - Vector3((low.x + high.x) / 2 * placement.scale.x, 0, 0));
    return text;
}

// Straight edges between the nodes, unlike the curved lathes of the still life. The outlines
// passed in name each corner once and do not repeat the first at the end.
void Bevel(TranslationalSweep& sweep, double thickness, double width, const std::vector<SectionNode>& outline)
{
    SetSection(sweep, SplineType::Linear, outline);
    sweep.SetTopZ(thickness);
    sweep.SetBevelWidth(width);
}

// Two layers of rays share one centre. In each, the first ray is a real sweep and the others are
// references to it, so its outline is given once.
void AddFan(Stage& stage)
{
    auto& fan = stage.Add<Group>("Fan", {.at = {0, 3, 0}, .rotate = kStanding});
    const auto addRays = [&](std::string_view name, std::string_view material, double start, double length, double z,
                             int count) {
        // Spreads the rays evenly about the middle, 14 degrees apart: 13 rays run from -84 to 84,
        // and 12 from -77 to 77, which puts the golden ones halfway between the blue. The 2.0
        // matters: whole-number division would turn the 12 by 7 degrees, right on to the blue
        // rays.
        const auto turned = [&](int number) {
            return Placement{.at = {0, 0, z}, .rotate = {0, 0, 14 * (number - (count - 1) / 2.0)}};
        };
        auto& ray = stage.Add<TranslationalSweep>(fan, name, turned(0), material);
        // Almost a point at the start, widest at 4.6 and pointed again at length, which therefore
        // has to exceed 4.6.
        Bevel(ray, 0.24, 0.07, {{-0.01, start}, {0.01, start}, {0.43, 4.6}, {0, length}, {-0.43, 4.6}});
        for (int number = 1; number < count; ++number)
            stage.AddReference(fan, ray, turned(number));
    };
    addRays("Blue Ray1", "Midnight Enamel", 1, 5.1, 0, 13);
    // The offset of 0.26 is more than the thickness of 0.24, so the two layers overlap without
    // cutting into each other.
    addRays("Golden Ray1", "Gold", 3.3, 6, -0.26, 12);
}

void AddStars(Stage& stage)
{
    // The first place belongs to the star itself, the others to its references.
    const Placement places[] = {
        {{0, 2.6, 3.1}, Vector3(0.7), kStanding},          {{-2.7, -3.2, 0.42}, Vector3(0.4), {-76, 0, -15}},
        {{3, -4, 0.34}, Vector3(0.32), {-72, 0, 20}},      {{6.6, 9, 4}, Vector3(0.25), {-78, 10, 10}},
        {{-8.5, 10, 6.6}, Vector3(0.25), {-82, -10, -10}},     {{-6.2, 6, 5}, Vector3(0.35), {-82, 20, -10}},
        {{5.2, 7, 5.8}, Vector3(0.4), {-84, -15, 15}},     {{-8.8, 9, 3}, Vector3(0.3), {-80, 0, -15}},
    };
    std::vector<SectionNode> outline;
    // Ten corners 36 degrees apart, tips at radius 1 and notches at 0.48 by turns. The last stops
    // one step short of the first.
    for (int corner = 0; corner < 10; ++corner) {
        const Vector3 point = OnCircle(corner % 2 ? 0.48 : 1, -90 - 36 * corner);
        outline.emplace_back(point.x, point.y);
    }
    auto& stars = stage.Add<Group>("Stars", {}, "Gold");
    auto& star = stage.Add<TranslationalSweep>(stars, "Star1", places[0]);
    Bevel(star, 0.4, 0.16, outline);
    // Skips the first place, where a reference would coincide with the star.
    for (const Placement& place : std::span(places).subspan(1))
        stage.AddReference(stars, star, place);
}

} // namespace

void BuildTitle(Stage& stage)
{
    stage.Define(TitleMaterials());
    Camera& camera = stage.AddCamera({1.2, -14, 3}, {0.1, 0, 2}, 43.5);
    camera.SetFocalBlur(true);
    camera.SetAperture(0.55);
    // Up to 60 rays a pixel; confidence and variance decide whether fewer will do. Stricter values
    // there cost time in the blurred parts.
    camera.SetSamples(60);
    camera.SetConfidence(0.97);
    camera.SetVariance(0.0001);

    auto& key = stage.Add<SpotLight>("Key Light", Aimed({-4, -11, 8}, {0, 0, 1}));
    key.SetColor({1, 0.94, 0.84, 1.5});
    // Full brightness within 15 degrees of the axis, fading to nothing at 38, so the radius must
    // stay below the falloff.
    key.SetFalloff(38);
    key.SetRadius(15);
    stage.AddFillLight("Fill Light", {8, -10, 4}, {0.8, 0.85, 1, 0.35});
    stage.AddDome("Night", 60, "Night");
    // At y -18 it is behind the camera at y -14, so it is seen only as a reflection in the gold
    // and enamel.
    stage.AddSoftbox("Softbox", {-2, -18, 5.5}, 26, 7, "Sheen");
    stage.settings.maxTraceLevel = 4;

    auto& floor = stage.Add<Plane>("Floor", {.scale = Vector3(8)}, "Marbled Paper");
    // Fixes the paper's pattern to the world, so the floor's scale of 8 does not enlarge it as
    // well.
    floor.SetTextureSpace(TextureSpace::World);
    floor.SetOwnColor(0x2a5578);
    // The height of 0.75 is the thickness of the plinth below, so the letters stand on its top.
    // Change both together.
    stage.selected = &AddLine(stage, "Title", "ZeltoWin", "LiberationSerif-Bold.ttf",
                              {{0, 0, 0.75}, Vector3(1.8), {-81, 0, 0}}, "Gold");
    auto& plinth = stage.Add<TranslationalSweep>("Plinth", {}, "Midnight Enamel");
    Bevel(plinth, 0.75, 0.07, {{-3.7, -0.5}, {3.7, -0.5}, {4, -0.1}, {3.7, 0.3}, {-3.7, 0.3}, {-4, -0.1}});
    // Stands 0.06 before the plinth's front edge at y -0.5. The letters are only 0.12 * 0.36,
    // about 0.04, deep and stay clear of it.
    AddLine(stage, "Motto", "M O D E L   B Y   E Y E", "LiberationSans-Bold.ttf",
            {{0, -0.56, 0.25}, Vector3(0.36), kStanding}, "Ivory");
    AddFan(stage);
    AddStars(stage);
    // Takes in the fan, whose rays reach 6 from its centre, but not the farthest stars.
    stage.shownLow = {-6.5, -5, -1};
    stage.shownHigh = {6.5, 4, 6.5};
}

} // namespace zelto::gallery
