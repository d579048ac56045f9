// The scene that a new user sees first.

#include "gallery/Scenes.h"
#include "gallery/Stage.h"
#include "materials/PlainMaterial.h"

namespace zelto::gallery {
namespace {

// Equal minimum and maximum make the reflection the same at every viewing angle. A highlight of 0
// leaves a surface that only reflects faintly, as for the plaster.
FinishValues Glossy(double highlight, double reflection)
{
    return {.ambient = 0.1, .diffuse = 0.75, .specular = highlight, .roughness = 0.006, .reflectionOn = true,
            .reflectionMinimum = reflection, .reflectionMaximum = reflection};
}

recipes::Parts StartMaterials()
{
    // Starts from the common gloss and changes only what sets metal apart: less diffuse light, and
    // reflections tinted by the metal's color.
    FinishValues metal = Glossy(1.2, 0.65);
    metal.diffuse = 0.5;
    metal.brilliance = 1.6;
    metal.metallicOn = true;
    metal.metallicAmount = 0.7;
    metal.reflectionMetallic = 1;
    return {
        MakePlainMaterial("Plaster", {.color = {0.74, 0.76, 0.80}, .finish = Glossy(0, 0.08)}),
        MakePlainMaterial("Blue Lacquer", {.color = {0.20, 0.50, 0.98}, .finish = Glossy(0.4, 0.08)}),
        MakePlainMaterial("Red Lacquer", {.color = {0.90, 0.20, 0.18}, .finish = Glossy(0.6, 0.06)}),
        MakePlainMaterial("Jade", {.color = {0.16, 0.68, 0.50}, .finish = Glossy(0.8, 0.1)}),
        MakePlainMaterial("Gold", {.color = {1, 0.76, 0.28}, .finish = metal}),
    };
}

} // namespace

void BuildStartScene(Stage& stage)
{
    // Must precede the objects, which ask for these materials by name.
    stage.Define(StartMaterials());
    stage.AddCamera({3, -10.5, 5.5}, {0.25, 0, 0.8}, 44);
    stage.AddAreaLight("Key Light", {.at = {-5, -6, 10}, .scale = Vector3(1.3), .rotate = {-35, 30, 0}},
                       {1, 0.93, 0.82, 1.2}, 9);
    stage.AddFillLight("Fill Light", {8, -4, 5}, {0.75, 0.85, 1, 0.4});
    stage.settings.backgroundColor = {0.78, 0.84, 0.95};

    // Replaces the pane color that was derived from the plaster.
    stage.Add<Plane>("Floor", {.scale = Vector3(9)}, "Plaster").SetOwnColor(0x7c8494);
    // Its height equals its half size, so it rests on the floor at z = 0, as does the ball at
    // 1.15.
    stage.Add<Cube>("Block", {.at = {-2.4, 0.1, 0.9}, .scale = Vector3(0.9), .rotate = {0, 0, 12}}, "Blue Lacquer");
    stage.Add<Cone>("Spire", {.at = {1.5, 2.3, 0}, .scale = {1, 1, 2.9}}, "Red Lacquer");
    stage.Add<Torus>("Ring", {.at = {2.7, -0.5, 0.3}, .scale = Vector3(1.2)}, "Jade");
    // The document owns the ball, and the pointer stays good until WriteScene has saved it.
    stage.selected = &stage.Add<Sphere>("Ball", {.at = {0, -0.9, 1.15}, .scale = Vector3(1.15)}, "Gold");

    stage.shownLow = {-7, -4.2, -2};
    stage.shownHigh = {7, 4.2, 6};
}

} // namespace zelto::gallery
