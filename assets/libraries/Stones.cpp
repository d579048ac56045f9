/*
 * Builds the stone materials, polished or matte. Veined and Grained are shared recipes that take
 * only colors, while cobblestones and lava have structures of their own and take nothing. In all
 * of them the position of the color or texture stops on a noise or cell pattern decides how much
 * of each mineral, joint or crack is seen. The modifiers then bend the pattern and bring it to
 * size.
 */
#include "Recipes.h"

namespace zelto::recipes {

namespace {

// The colors are passed from ground to vein, but the map runs the other way, from vein at 0 to
// ground at 0.4.
Part Veined(std::string_view name, const RgbftColor& ground, const RgbftColor& haze, const RgbftColor& vein)
{
    // The triangle wave lets the pattern rise and fall again, so a vein fades into the ground on
    // both sides. A plain ramp would jump from ground back to vein and leave one hard edge. From
    // 0.4 upward the ground is uniform.
    return Material(name, {Texture({Pigment({ColorPattern({.type = Marble}, {{0, vein}, {0.06, haze}, {0.4, ground}}),
                                             Noise({.turbulence = 0.85, .octaves = 7, .omega = 0.56,
                                                    .waveType = WaveType::Triangle}),
                                             Transform({.scale = Vector3(0.8), .rotate = {0, 40, 25}})}),
                                    Polished(0.15)})});
}

/// Crystals of three minerals.
Part Grained(std::string_view name, const RgbftColor& feldspar, const RgbftColor& quartz)
{
    const RgbftColor mica{0.09, 0.09, 0.1};
    // The solid option gives each cell a single value, so a crystal has one color. Values up to
    // 0.26 are mica, 0.32 to 0.6 feldspar and from 0.72 quartz; feldspar stands twice to hold its
    // color level. Cells that fall into the gaps get a mixture.
    return Material(name, {Texture({Pigment({ColorPattern({.type = Crackle, .crackleOption = CrackleOption::Solid},
                                                          {{0.26, mica}, {0.32, feldspar}, {0.6, feldspar}, {0.72, quartz}}),
                                             Noise({.turbulence = 0.6}), Scale(0.04)}),
                                    Polished(0.1)})});
}

Part Cobblestones()
{
    // This scale belongs to the grain of the stone alone. Inside the pigment's own scale of 0.36
    // it comes to 0.72.
    const Parts stone{ColorPattern({.type = Granite}, {{0, {0.66, 0.63, 0.58}}, {0.7, {0.38, 0.37, 0.37}}}), Scale(2)};
    // Pigment and normal use the same crackle at the same scale, 0.36, so the dark joints lie in
    // the hollows of the relief. Change both together. The exponent of 0.4 lifts low values
    // steeply, 0.03 to about 0.25, and flattens high ones, which gives rounded stones with narrow
    // gaps.
    return Material("Cobblestones",
                    {Texture({Pigment({PigmentPattern({.type = Crackle}, {{0.03, {Color({0.14, 0.12, 0.09})}}, {0.16, stone}}),
                                       Scale(0.36)}),
                              Normal({Relief({.type = Crackle}),
                                      Noise({.waveType = WaveType::Poly, .polyExponent = 0.4}), Scale(0.36)}),
                              Matte()})});
}

Part Lava()
{
    const Part glow = Texture({Plain({1, 0.75, 0.1}), Finish({.ambient = 1, .diffuse = 0})});
    const Part ember = Texture({Plain({0.85, 0.14, 0.02}), Finish({.ambient = 0.9, .diffuse = 0.1})});
    const Part crust = Texture({Plain({0.15, 0.12, 0.12}), Roughened(Granite, 0.7, Vector3(0.8)), Matte()});
    // Crackle is lowest along the cell borders. The glow therefore fills the borders themselves,
    // embers line them around 0.07, and from 0.17 inward the cell is dark crust.
    return Material("Lava", {TexturePattern({.type = Crackle}, {{0.01, {glow}}, {0.07, {ember}}, {0.17, {crust}}},
                                            {Noise({.turbulence = 0.3}), Scale(0.45),
                                             Comment("The cracks glow, but light nothing around them.")})});
}

} // namespace

Parts Stones()
{
    // Malachite runs through its map seven times. Its first and last colors are equal, so the
    // bands join without a seam. Sandstone is squeezed along z into flat strata, then tilted by 10
    // degrees.
    return {
        Veined("White Marble", {0.96, 0.95, 0.93}, {0.74, 0.75, 0.77}, {0.33, 0.34, 0.38}),
        Veined("Black Marble", {0.04, 0.04, 0.05}, {0.16, 0.15, 0.15}, {0.95, 0.9, 0.78}),
        Grained("Grey Granite", {0.55, 0.55, 0.56}, {0.88, 0.87, 0.85}),
        Grained("Red Granite", {0.68, 0.34, 0.28}, {0.78, 0.68, 0.64}),
        Material("Sandstone",
                 {Texture({Pigment({ColorPattern({.type = Bozo}, {{0.1, {0.68, 0.38, 0.22}}, {0.4, {0.85, 0.62, 0.4}},
                                                                  {0.6, {0.92, 0.78, 0.56}}, {0.9, {0.78, 0.5, 0.3}}}),
                                    Noise({.turbulence = 0.3}),
                                    Transform({.scale = {2.5, 2.5, 0.1}, .rotate = {0, 10, 0}})}),
                           Roughened(Granite, 0.25, Vector3(0.15)), Matte()})}),
        Material("Malachite",
                 {Texture({Pigment({ColorPattern({.type = Bozo}, {{0, {0.02, 0.16, 0.09}}, {0.3, {0.03, 0.45, 0.26}},
                                                                  {0.6, {0.25, 0.76, 0.52}}, {0.8, {0.03, 0.38, 0.22}},
                                                                  {1, {0.02, 0.16, 0.09}}}),
                                    Noise({.turbulence = 0.1, .frequency = 7}), Scale(0.55)}),
                           Polished(0.12)})}),
        Cobblestones(),
        Lava(),
    };
}

} // namespace zelto::recipes
