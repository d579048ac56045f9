/*
 * Makes a short list of simple materials, each showing one technique: a plain finish, a mirror,
 * glass, a color map, blocks, bumps or a picture. Those that fit the plain look go through
 * MakePlainMaterial, which takes a color, a finish and perhaps an interior. The others are put
 * together from the recipes. Both ways yield parts of the same type, so they share one list.
 */
#include "Recipes.h"
#include "materials/PlainMaterial.h"

namespace zelto::recipes {

/// The starting points that Create offers: as few nodes as will do.
Parts NewMaterials()
{
    // One finish node serves four materials below. Each receives its own clone, so editing one
    // leaves the others alone.
    const Part simple = Finish(kSimpleFinish);
    // Checker is shifted by 0.01 after scaling, which puts its borders at 0.01, 0.51 and so on.
    // Without this, a face lying exactly at 0 or 0.5 would coincide with a border and rounding
    // would speckle it. Image Map doubles the unit square of the picture and moves it back by 1,
    // so x from 0 to 1 becomes -1 to 1.
    return {
        MakePlainMaterial("A Plain Color", {.finish = kSimpleFinish}),
        Material("Glossy Paint", {Texture({Plain({0.8, 0.1, 0.1}), Polished(0.25)})}),
        MakePlainMaterial("Metal", {.color = {0.75, 0.76, 0.8},
                                    .finish = {.diffuse = 0.45, .specular = 0.8, .roughness = 0.02, .metallicOn = true,
                                               .metallicAmount = 1, .reflectionOn = true, .reflectionMinimum = 0.45,
                                               .reflectionMaximum = 0.45, .reflectionMetallic = 1}}),
        MakePlainMaterial("Glass", {.color = {0.85, 0.93, 1, 0.92},
                                    .finish = {.diffuse = 0.1, .specular = 0.8, .roughness = 0.003, .reflectionOn = true,
                                               .reflectionMinimum = 0.05, .reflectionMaximum = 0.15},
                                    .interior = InteriorValues{.ior = 1.5}}),
        Material("Color Map",
                 {Texture({Pigment({ColorPattern({.type = Bozo}, {{0.2, {0.1, 0.25, 0.7}}, {0.5, {0.95, 0.95, 0.9}},
                                                                  {0.8, {0.95, 0.5, 0.1}}}),
                                    Noise({.turbulence = 0.3}), Scale(0.4)}),
                           simple})}),
        Material("Checker", {Texture({Pigment({Blocks({}, {Color({0.95, 0.95, 0.95}), Color({0.1, 0.1, 0.1})}),
                                               Transform({.scale = Vector3(0.5), .translate = Vector3(0.01)})}),
                                      simple})}),
        Material("Bumps", {Texture({Plain({0.95, 0.55, 0.15}), Roughened(Bumps, 0.6, Vector3(0.1)), simple})}),
        Material("Image Map", {Texture({Pigment({Picture({}), Transform({.scale = Vector3(2), .rotate = {-90, 0, 0},
                                                                         .translate = {-1, 0, -1}})}),
                                        simple,
                                        Comment("Choose your picture on the page of the imagemap. It stands upright,\r\n"
                                                "from -1 to 1 along x and z.\r\n\r\n"
                                                "For UV mapping, delete the transformation.")})}),
    };
}

} // namespace zelto::recipes
