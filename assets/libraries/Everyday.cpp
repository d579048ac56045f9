/*
 * Builds a list of common materials, each a tree of nested parts put together from the inside out.
 * The ones that need named pieces or a repeated layer have functions of their own; the rest are
 * written straight into the list. Where a transform stands decides what it moves: inside a pigment
 * it moves the colours alone, while at the end of a texture pattern it moves whole textures.
 * Nothing is shared between calls, so every call builds new parts. MakeLibraries.cpp writes the
 * list to Everyday.ztx.
 */
#include "Recipes.h"

namespace zelto::recipes {

namespace {

// The first part given to Blocks is the mortar, the second the brick. The pattern stacks its
// courses along y; the quarter turn about x makes them rise along z, which is up.
Part Bricks()
{
    const Part clay = Pigment({ColorPattern({.type = Granite}, {{0, {0.72, 0.3, 0.19}}, {0.7, {0.48, 0.17, 0.12}}})});
    return Material(
        "Red Brick",
        {Texture({Pigment({Blocks({.blockType = BlockType::Brick, .brickSizeVector = {0.5, 0.18, 0.5}, .mortar = 0.028},
                                  {Plain({0.78, 0.75, 0.69}), clay}),
                           Transform({.rotate = {90, 0, 0}, .translate = {0.11, 0.11, 0.07}})}),
                  Roughened(Granite, 0.25, Vector3(0.3)), Matte(),
                  Comment("The bricks fill space. Where a face falls into a joint, move the pigment a little.")})});
}

/// One cube between joints, repeated along every axis.
Part Tiles()
{
    // The steps apply in the order listed. Boxed fills the cube from -1 to 1, so it first moves to
    // 0 to 2, the cell that a repeat of 2 copies; otherwise only a corner of the tile would be
    // repeated. Scaling comes last and brings the step to 0.5. The value grows from 0 at the
    // cube's faces, so up to 0.07 is joint and from 0.1 on is tile. The final shift of 0.125 keeps
    // faces at whole coordinates off the joints.
    const auto repeat = [](const Vector3& step) { return Warp({.warpType = WarpType::Repeat, .repeatDirection = step}); };
    return Material("Blue Tiles",
                    {TexturePattern({.type = Boxed},
                                    {{0.07, {Texture({Plain({0.92, 0.92, 0.88}), Matte()})}},
                                     {0.1, {Texture({Plain({0.16, 0.48, 0.78}), Polished(0.2)})}}},
                                    {Transform({.translate = Vector3(1)}), repeat({2, 0, 0}), repeat({0, 2, 0}),
                                     repeat({0, 0, 2}), Transform({.scale = Vector3(0.25), .translate = Vector3(0.125)})})});
}

/// Half of the threads of one direction are dyed.
Part Stripes(const Vector3& across)
{
    // The fifth number lets light through unfiltered: the dye hides a little over half of what is
    // below, clear hides nothing. Two entries at 0.5 make a sharp edge. At scale 0.28 a stripe is
    // 0.14 wide, and the shift of -0.07 centres one on the origin.
    const RgbftColor dye{0.8, 0.06, 0.08, 0, 0.45}, clear{1, 1, 1, 0, 1};
    return Texture({Pigment({ColorPattern({.type = Gradient, .gradient = across}, {{0.5, dye}, {0.5, clear}}),
                             Transform({.scale = Vector3(0.28), .translate = Vector3(-0.07)})}),
                    Matte()});
}

} // namespace

// In Checked Cloth the opaque weave must be the lowest layer. Where two stripes cross, 0.45 *
// 0.45, about a fifth, of the white shows, which makes the darker squares. Denim's triangle wave
// runs from dark to light and back, so the gradient has no hard edge where it repeats. Grass is
// stretched along z into upright blades. Water needs its Interior, since Fresnel reflection is
// worked out from the refractive index.
Parts Everyday()
{
    return {
        Bricks(),
        Tiles(),
        Material("Yellow Plastic", {Texture({Plain({1, 0.8, 0.08}),
                                             Finish({.ambient = 0.18, .diffuse = 0.72, .phong = 0.8, .phongSize = 70})})}),
        Material("Black Rubber", {Texture({Plain({0.13, 0.13, 0.14}), Roughened(Quilted, 0.7, Vector3(0.16)),
                                           Finish({.ambient = 0.2, .diffuse = 0.7, .specular = 0.16, .roughness = 0.08})})}),
        Material("Checked Cloth",
                 {Layers({Texture({Plain({0.97, 0.96, 0.93}), Roughened(Bumps, 0.4, Vector3(0.008)), Matte()}),
                          Stripes({1, 0, 0}), Stripes({0, 1, 0})})}),
        Material("Denim", {Texture({Pigment({ColorPattern({.type = Gradient, .gradient = {1, 1, 1}},
                                                          {{0.2, {0.1, 0.18, 0.37}}, {1, {0.38, 0.5, 0.7}}}),
                                             Noise({.turbulence = 0.55, .waveType = WaveType::Triangle}), Scale(0.04)}),
                                    Roughened(Wrinkles, 0.3, {0.8, 0.8, 0.3}), Matte()})}),
        Material("Brown Leather",
                 {Texture({Pigment({ColorPattern({.type = Wrinkles}, {{0.2, {0.3, 0.14, 0.07}}, {0.9, {0.52, 0.28, 0.13}}}),
                                    Scale(0.5)}),
                           Normal({Relief({.type = Crackle}), Scale(0.05)}),
                           Finish({.ambient = 0.15, .diffuse = 0.75, .specular = 0.3, .roughness = 0.03})})}),
        Material("Grass", {Texture({Pigment({ColorPattern({.type = Granite}, {{0, {0.48, 0.68, 0.18}}, {0.3, {0.22, 0.48, 0.1}},
                                                                              {0.7, {0.05, 0.18, 0.04}}}),
                                             Transform({.scale = {0.2, 0.2, 0.9}})}),
                                    Roughened(Bumps, 0.8, {0.015, 0.015, 0.08}), Matte()})}),
        Material("Water", {Texture({Plain({0.62, 0.87, 0.98, 0.88}), Roughened(Bumps, 0.22, {0.3, 0.3, 0.12}),
                                    Finish({.ambient = 0.1, .diffuse = 0.4, .specular = 0.9, .roughness = 0.002,
                                            .reflectionOn = true, .reflectionMinimum = 0.05, .reflectionMaximum = 1,
                                            .conserveEnergy = true, .fresnel = true}),
                                    Comment("Water is clear: put a ground below it.")}),
                           Interior({.ior = 1.33, .causticsOn = true, .caustics = 0.8})}),
    };
}

} // namespace zelto::recipes
