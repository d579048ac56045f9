// Wine and oranges in the light of a window. It keeps to few objects and round numbers, to be built by hand.

#include "gallery/Scenes.h"
#include "gallery/Stage.h"

namespace zelto::gallery {
namespace {

using namespace recipes;

// Lists only the materials peculiar to this scene. Objects refer to materials by name, so a name
// changed here must change in the Add calls too. Walnut, Cork and the two glasses are named below
// but are not in this list; the stage has to know them from elsewhere.
Parts StillLifeMaterials()
{
    return {
        Material(
            "Plaster",
            {Texture({Pigment({ColorPattern({.type = Wrinkles}, {{0.2, {0.24, 0.31, 0.33}}, {0.8, {0.35, 0.42, 0.42}}}),
                               Scale(2)}),
                      Roughened(Granite, 0.03, Vector3(1)), Matte()})}),
        Material("Orange Peel", {Texture({Plain({1, 0.48, 0.04}), Roughened(Bumps, 0.15, Vector3(0.025)),
                                          Finish({.diffuse = 0.7, .specular = 0.25, .roughness = 0.015})})}),
        Material("Porcelain", {Texture({Plain({0.88, 0.87, 0.82}), Polished(0.1)})}),
        Material("Paper", {Texture({Plain({0.85, 0.78, 0.6}), Matte()})}),
        Glowing("Daylight", {0.92, 0.96, 1}, 10),
        Material("Wine",
                 {Texture({Plain({0.9, 0.14, 0.22, 0.92}), Finish({.diffuse = 0.4})}), Interior({.ior = 1.35})}),
    };
}

// Each profile node is a radius and a height. In POV-Ray's cubic spline the first and last nodes
// only steer the curve, which runs from the second node to the last but one. Those two have radius
// 0 in every profile here, so each body closes on its axis.
RotationalSweep& AddLathe(Stage& stage, std::string_view name, const Placement& placement, std::string_view material,
                          const std::vector<SectionNode>& profile)
{
    auto& lathe = stage.Add<RotationalSweep>(name, placement, material);
    SetSection(lathe, SplineType::Cubic, profile);
    return lathe;
}

// Works only while AddDaylight switches photons on. The object bends photons on to others but
// gathers none itself, which spares work on surfaces where no caustic would be seen.
void ThrowCaustics(Object& object)
{
    object.SetPhotonTarget(true);
    object.SetPhotonRefraction(true);
    object.SetPhotonCollect(false);
}

// The first child of the difference is the body and the later ones are cut from it, so Walls must
// come first. The hollow spans x -10 to 10, y -17 to 3 and z -8 to 12, and so holds the camera at
// y -13.
void AddRoom(Stage& stage)
{
    auto& room = stage.Add<CSG>("Room", {}, "Plaster");
    room.SetOperation(CsgOperation::Difference);
    stage.Add<Cube>(room, "Walls", {.at = {0, -7, 2}, .scale = {10.2, 10.2, 10.2}});
    stage.Add<Cube>(room, "Inside", {.at = {0, -7, 2}, .scale = {10, 10, 10}});
    // Spans x -11 to -9, past both faces of the wall between -10.2 and -10, so the hole goes right
    // through.
    stage.Add<Cube>(room, "Window", {.at = {-10, -4.5, 7.5}, .scale = {1, 3.2, 3.6}});
    stage.HideSurroundings(room);
    // The top lies at z -0.2 + 0.2 = 0, the level on which everything stands. The back edge at y 3
    // meets the wall.
    stage.Add<Cube>("Table", {.at = {0, 0.4, -0.2}, .scale = {6, 2.6, 0.2}}, "Walnut");
    // Not a hole but a glowing slab against the inner face of the wall at x -10. It lights the
    // room through radiosity.
    stage.HideSurroundings(
        stage.Add<Cube>("Second Window", {.at = {-9.9, -12, 6}, .scale = {0.1, 2, 3}}, "Daylight"));
}

void AddWine(Stage& stage)
{
    auto& bottle = AddLathe(stage, "Bottle", {.at = {-0.9, 1.2, 0.01}}, "Green Bottle Glass",
                            {{0.1, 0.1}, {0, 0.05}, {0.45, 0.03}, {0.55, 0.2}, {0.56, 0.8}, {0.56, 1.9}, {0.52, 2.45},
                             {0.25, 2.9}, {0.19, 3.3}, {0.18, 3.7}, {0.21, 3.78}, {0.2, 3.9}, {0, 3.92}, {0, 3.9}});
    ThrowCaustics(bottle);
    // Radius 0.58 keeps the paper just outside the bottle's 0.56. Open leaves out the end discs,
    // which would otherwise cut across the glass.
    stage.Add<Cylinder>("Label", {.at = {-0.9, 1.2, 0.9}, .scale = {0.58, 0.58, 1}}, "Paper").SetOpen(true);
    stage.Add<Cylinder>("Cork", {.at = {-0.9, 1.2, 3.7}, .scale = {0.14, 0.14, 0.45}}, "Cork");

    // The profile climbs the outside to the rim at 2.4 and returns down the inside to 1.13, which
    // gives the bowl its wall.
    auto& glass = AddLathe(stage, "Glass", {.at = {-2, -0.8, 0.01}}, "Clear Glass",
                           {{0, 0}, {0, 0.01}, {0.4, 0.01}, {0.48, 0.03}, {0.15, 0.1}, {0.05, 0.3}, {0.05, 0.85},
                            {0.15, 1.08}, {0.5, 1.35}, {0.6, 1.8}, {0.48, 2.4}, {0.46, 2.38}, {0.57, 1.8},
                            {0.47, 1.38}, {0.2, 1.17}, {0, 1.13}, {0, 1.15}});
    ThrowCaustics(glass);
    // Shares the place of the glass, so move both together. The wine reaches slightly into the
    // wall, with its bottom at 1.12 against the glass's 1.13, so no film of air lies between them.
    ThrowCaustics(AddLathe(stage, "Wine", {.at = {-2, -0.8, 0.01}}, "Wine",
                           {{0, 1.14}, {0, 1.12}, {0.2, 1.16}, {0.48, 1.37}, {0.58, 1.72}, {0.56, 1.78}, {0.45, 1.78},
                            {0, 1.78}, {0, 1.78}}));
    ThrowCaustics(stage.Add<Sphere>("Glass Ball", {.at = {-0.3, -1.5, 0.36}, .scale = Vector3(0.35)}, "Clear Glass"));
    // Keeps a pointer to the object in the stage, so glass has to stay a reference; a copy would
    // be gone on return.
    stage.selected = &glass;
}

void AddFruit(Stage& stage)
{
    AddLathe(stage, "Bowl", {.at = {1.4, 0.4, 0}}, "Porcelain",
             {{0, 0}, {0, 0.01}, {0.55, 0.01}, {0.58, 0.15}, {1.1, 0.45}, {1.45, 1}, {1.38, 1}, {1, 0.5},
              {0, 0.25}, {0, 0.25}});
    // The first three rest in the bowl and the fourth lies on top of them. The last is on the
    // table: its height of 0.47 equals its vertical radius.
    const Vector3 oranges[] = {{0.85, 0.15, 0.98}, {1.8, 0, 0.98}, {1.5, 0.95, 0.98}, {1.4, 0.35, 1.72},
                               {2.3, -1.3, 0.47}};
    for (const Vector3& at : oranges)
        stage.Add<Sphere>("Orange1", {.at = at, .scale = {0.5, 0.5, 0.47}}, "Orange Peel");
}

void AddDaylight(Stage& stage)
{
    // The line to the target crosses x -10 at about y -4.7, z 7.3, close to the middle of the
    // window at y -4.5, z 7.5. Move the window or the light alone and the wall shuts the sun out.
    stage.AddAreaLight("Sun", Aimed({-30, -14, 20}, {0, 0, 1}, 1), {1, 0.92, 0.78, 2.1}, 9).SetAdaptive(0);
    // Stands inside the room, so the walls do not block it.
    stage.AddFillLight("Fill Light", {4, -14, 6}, {0.8, 0.88, 1, 0.15});

    SceneSettings& settings = stage.settings;
    settings.backgroundColor = {0.85, 0.92, 1};
    settings.ambientLight = Vector3(0.5);
    // A ray through the filled glass crosses six surfaces, three going in and three coming out. A
    // lower limit soon turns glass black.
    settings.maxTraceLevel = 9;
    settings.adcBailout = 0.02;
    settings.radiosityOn = true;
    settings.radCount = 80;
    settings.radErrorBound = 1;
    settings.radMaxSample = 1.5;
    settings.radAlwaysSample = false;
    settings.radRecursionLimit = 1;
    settings.radPretraceEnd = 0.015;
    settings.photonsOn = true;
    // Halving the spacing takes about four times as many photons.
    settings.photonSpacing = 0.012;
    settings.photonMaxTraceLevel = 10;
    settings.photonAutostop = 1;
}

} // namespace

// Defines the materials before any object names them.
void BuildStillLife(Stage& stage)
{
    stage.Define(StillLifeMaterials());
    stage.AddCamera({1, -13, 4.8}, {0.2, 0, 1.65}, 32);
    AddDaylight(stage);
    AddRoom(stage);
    AddWine(stage);
    AddFruit(stage);
    stage.shownLow = {-4, -3, -0.8};
    stage.shownHigh = {4, 3, 4.8};
}

} // namespace zelto::gallery
