/*
 * Builds the metal materials as trees of nodes, each call to the list function making a new set. A
 * plain metal is one texture that joins a pigment to a mirroring finish, with a roughened normal
 * where the surface is worked. A corroded one blends such a texture with a dull crust through a
 * noise pattern. Parts named once, such as the copper pigment, serve several materials, since the
 * recipes clone what they are given.
 */
#include "Recipes.h"

namespace zelto::recipes {

namespace {

/// What a metal does not mirror, it scatters.
Part Metallic(double reflection, double roughness)
{
    // Diffuse light falls as the mirroring grows, so that a surface does not become too bright: a
    // reflection of 0.9 leaves 0.13, one of 0.3 leaves 0.61. The formula stays positive for
    // reflections up to 1. Equal minimum and maximum make the mirroring independent of the viewing
    // angle.
    return Finish({.ambient = 0.08, .diffuse = 0.85 - 0.8 * reflection, .brilliance = 2, .specular = 0.9,
                   .roughness = roughness, .metallicOn = true, .metallicAmount = 0.8, .reflectionOn = true,
                   .reflectionMinimum = reflection, .reflectionMaximum = reflection, .reflectionMetallic = 1});
}

/// Patches of a dull crust on a metal.
Part Corroded(std::string_view name, const Part& metal, const RgbftColor& dark, const RgbftColor& light)
{
    const Part crust = Texture({Pigment({ColorPattern({.type = Granite}, {{0, light}, {0.6, dark}})}),
                                Roughened(Granite, 0.4, Vector3(0.4)), Matte()});
    // Noise below 0.36 shows bare metal, above 0.48 only crust, and between them the two textures
    // blend. Moving the stops together changes how much metal is left; moving them apart softens
    // the edges of the patches.
    return Material(name, {TexturePattern({.type = Bozo}, {{0.36, {metal}}, {0.48, {crust}}},
                                          {Noise({.turbulence = 0.7, .omega = 0.65}), Scale(0.45)})});
}

} // namespace

Parts Metals()
{
    const Part mirrors = Comment("A polished metal shows what is around it: give it something to mirror.");
    const Part copper = Plain({0.95, 0.53, 0.35});
    // Brushed Steel gets its lines from the tiny z scale, 0.006 in the pigment and 0.004 in the
    // normal, which squeezes the noise into thin streaks across z.
    return {
        Material("Gold", {Texture({Plain({1, 0.79, 0.28}), Metallic(0.62, 0.008), mirrors})}),
        Material("Chrome", {Texture({Plain({0.93, 0.95, 0.98}), Metallic(0.9, 0.002), mirrors})}),
        Material("Copper", {Texture({copper, Metallic(0.55, 0.012), mirrors})}),
        Material("Brushed Steel",
                 {Texture({Pigment({ColorPattern({.type = Bozo}, {{0, {0.6, 0.62, 0.65}}, {1, {0.82, 0.83, 0.85}}}),
                                    Transform({.scale = {2, 2, 0.006}})}),
                           Roughened(Bumps, 0.002, {0.8, 0.8, 0.004}), Metallic(0.5, 0.03)})}),
        Material("Hammered Brass",
                 {Texture({Plain({0.88, 0.74, 0.38}), Roughened(Bumps, 0.22, Vector3(0.11)), Metallic(0.75, 0.006)})}),
        Material("Galvanized Steel",
                 {Texture({Pigment({ColorPattern({.type = Crackle, .crackleOption = CrackleOption::Solid},
                                                 {{0.25, {0.42, 0.46, 0.5}}, {0.75, {0.88, 0.91, 0.94}}}),
                                    Noise({.turbulence = 0.2}), Scale(0.13)}),
                           Metallic(0.3, 0.02)})}),
        Corroded("Rusty Iron", Texture({Plain({0.4, 0.4, 0.42}), Metallic(0.25, 0.04)}), {0.27, 0.11, 0.05},
                 {0.68, 0.32, 0.1}),
        Corroded("Copper with Patina", Texture({copper, Metallic(0.4, 0.03)}), {0.2, 0.48, 0.42}, {0.48, 0.78, 0.68}),
    };
}

} // namespace zelto::recipes
