/*
 * Builds the transparent materials, most of them from a tinted pigment, a common glossy finish and
 * an interior that bends light. Stained Glass and Soap Bubble go without the last two: they stand
 * for thin sheets and bring finishes of their own. MakeLibraries.cpp writes the list to Glass.ztx.
 */
#include "Recipes.h"

namespace zelto::recipes {

namespace {

// Fresnel reflection depends on the refractive index, so a material with this finish also needs
// Refracting. More diffuse gives a cloudier body: 0.1 for clear glass, 0.9 for ice.
Part Glassy(double diffuse = 0.1)
{
    return Finish({.ambient = 0.05, .diffuse = diffuse, .specular = 0.9, .roughness = 0.002, .reflectionOn = true,
                   .reflectionMinimum = 0.03, .reflectionMaximum = 1, .conserveEnergy = true, .fresnel = true});
}

// The caustics value brightens shadows by a cheap estimate that needs no photons.
Part Refracting(double ior)
{
    return Interior({.ior = ior, .causticsOn = true, .caustics = 0.6});
}

Part StainedGlass()
{
    const auto pane = [](double red, double green, double blue) { return RgbftColor{red, green, blue, 0.55}; };
    // Solid crackle gives each cell a single value, so a pane has one colour throughout. The
    // doubled positions make hard steps: below 0.36 is red, then yellow to 0.48, blue to 0.62 and
    // green above; a cell at 0.5 is blue.
    const Part panes = ColorPattern({.type = Crackle, .crackleOption = CrackleOption::Solid},
                                    {{0.36, pane(1, 0.1, 0.1)}, {0.36, pane(1, 0.85, 0.1)}, {0.48, pane(1, 0.85, 0.1)},
                                     {0.48, pane(0.1, 0.35, 1)}, {0.62, pane(0.1, 0.35, 1)}, {0.62, pane(0.1, 0.8, 0.3)}});
    // Plain crackle is near 0 along the cell borders, so values up to 0.05 become dark leading and
    // those from 0.06 on show the panes. Both patterns lie under the same Scale, which keeps the
    // leading on the edges of the panes; scale one alone and they part.
    return Material("Stained Glass",
                    {Texture({Pigment({PigmentPattern({.type = Crackle}, {{0.05, {Color({0.05, 0.05, 0.05})}}, {0.06, {panes}}}),
                                       Scale(0.42)}),
                              Finish({.ambient = 0.7, .diffuse = 0.8, .specular = 0.7, .roughness = 0.003})})});
}

} // namespace

Parts Glass()
{
    const Part solid = Comment("For solid objects. Where glass comes out black, raise the scene's maximum trace level.");
    // Soap Bubble begins and ends its colour map with the same pink. Frequency 2 runs through the
    // map twice, and where it jumps from 1 back to 0 no seam shows. Having no refractive index, it
    // uses a reflection falloff in place of Fresnel.
    return {
        Material("Clear Glass", {Texture({Plain({0.96, 0.99, 0.985, 0.97}), Glassy(), solid}), Refracting(1.5)}),
        Material("Green Bottle Glass", {Texture({Plain({0.45, 0.82, 0.45, 0.95}), Glassy(), solid}), Refracting(1.5)}),
        Material("Ruby", {Texture({Plain({1, 0.16, 0.27, 0.88}), Glassy(0.7), solid}), Refracting(1.76)}),
        Material("Frosted Glass", {Texture({Plain({0.94, 0.98, 1, 0.75}), Roughened(Bumps, 0.13, Vector3(0.002)),
                                            Glassy(0.8), Comment("Render it with antialiasing.")}),
                                   Refracting(1.4)}),
        Material("Ice", {Texture({Pigment({ColorPattern({.type = Crackle}, {{0, {1, 1, 1, 0, 0.25}},
                                                                            {0.035, {0.8, 0.93, 1, 0.7, 0.15}}}),
                                           Noise({.turbulence = 0.25}), Scale(0.8)}),
                                  Roughened(Wrinkles, 0.25, Vector3(0.4)), Glassy(0.9)}),
                         Refracting(1.31)}),
        StainedGlass(),
        Material("Soap Bubble",
                 {Texture({Pigment({ColorPattern({.type = Bozo}, {{0, {1, 0.3, 0.9, 0, 0.82}}, {0.33, {0.2, 0.8, 1, 0, 0.82}},
                                                                  {0.66, {1, 1, 0.3, 0, 0.82}}, {1, {1, 0.3, 0.9, 0, 0.82}}}),
                                    Noise({.turbulence = 0.4, .octaves = 2, .frequency = 2}),
                                    Transform({.scale = {1.2, 1.2, 0.6}})}),
                           Finish({.ambient = 0.6, .diffuse = 0.4, .specular = 1, .roughness = 0.001, .reflectionOn = true,
                                   .reflectionMinimum = 0.03, .reflectionMaximum = 0.6, .conserveEnergy = true,
                                   .reflectionFalloff = 2})})}),
    };
}

} // namespace zelto::recipes
