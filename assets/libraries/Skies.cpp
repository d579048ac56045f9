/*
 * Builds skies as self-lit textures for a sphere around the scene. A dome gives the opaque
 * background, colored by height; clouds or stars are mostly clear textures laid over it. Layers
 * takes the dome first, since the lowest layer has to be the opaque one. The day dome serves two
 * skies, as each material clones it.
 */
#include "Recipes.h"

namespace zelto::recipes {

namespace {

/// A sky needs no light.
Part Shining(const Part& pigment)
{
    return Texture({pigment, Finish({.ambient = 1, .diffuse = 0})});
}

/// The stops run from the bottom of a sphere over its horizon, at 0.5, to its top.
Part Dome(const std::vector<ColorStop>& stops)
{
    // The gradient repeats after each full period, so one period is made slightly larger than a
    // unit sphere, from -1.01 to 1.01. The bottom at -1 then reads about 0.005 and the top about
    // 0.995, and neither pole wraps round to the color of the other end.
    Part dome = Shining(Pigment({ColorPattern({.type = Gradient}, stops),
                                 Transform({.scale = Vector3(2.02), .translate = {0, 0, -1.01}})}));
    dome->AddChild(Comment("A sky wants a large hollow sphere around the whole scene, with the camera\r\n"
                           "and all lights inside. Its horizon is the sphere's equator."));
    return dome;
}

/// They begin where the noise passes `from`, and have a bright rim and a shaded heart.
Part Clouds(double from, const RgbftColor& rim, const RgbftColor& heart, const Vector3& size)
{
    // Clear keeps the color of the rim and changes only the transmit value, so the edge of a cloud
    // fades without passing through a foreign tint.
    const RgbftColor clear{rim.red, rim.green, rim.blue, 0, 1};
    // A start of 0.52 means clear sky up to 0.52, full rim at 0.66 and the heart at 1. The start
    // has to stay below 0.86 to keep the stops in order.
    return Shining(Pigment({ColorPattern({.type = Bozo}, {{from, clear}, {from + 0.14, rim}, {1, heart}}),
                            Noise({.turbulence = 0.6, .omega = 0.62, .lambda = 2.3}), Transform({.scale = size})}));
}

Part Stars()
{
    const RgbftColor clear{1, 1, 1, 0, 1};
    // This form of crackle measures the distance to the nearest cell point, so low values are
    // round dots. They are solid to 0.1 and gone at 0.17, which the scale turns into radii of
    // 0.006 and about 0.01.
    return Shining(Pigment({ColorPattern({.type = Crackle, .crackleForm = {1, 0, 0}}, {{0.1, {1, 1, 0.92}}, {0.17, clear}}),
                            Scale(0.06)}));
}

} // namespace

Parts Skies()
{
    const Part day = Dome({{0.45, {0.8, 0.89, 0.98}}, {0.68, {0.42, 0.65, 0.95}}, {1, {0.16, 0.38, 0.85}}});
    const Part dusk = Dome({{0.3, {0.75, 0.25, 0.1}}, {0.5, {1, 0.82, 0.3}}, {0.62, {0.98, 0.45, 0.2}},
                            {0.8, {0.55, 0.25, 0.45}}, {1, {0.13, 0.14, 0.4}}});
    const Part night = Dome({{0.45, {0.07, 0.1, 0.24}}, {1, {0.01, 0.01, 0.06}}});
    return {
        Material("Clear Sky", {day}),
        Material("Summer Clouds", {Layers({day, Clouds(0.52, {1, 1, 1}, {0.72, 0.75, 0.82}, {0.36, 0.36, 0.15})})}),
        Material("Storm Clouds", {Layers({Dome({{0.45, {0.72, 0.73, 0.7}}, {1, {0.5, 0.55, 0.62}}}),
                                          Clouds(0.25, {0.43, 0.46, 0.52}, {0.08, 0.09, 0.13}, {0.45, 0.45, 0.2})})}),
        Material("Sunset", {Layers({dusk, Clouds(0.58, {1, 0.58, 0.42}, {0.3, 0.15, 0.28}, {0.6, 0.6, 0.07})})}),
        Material("Starry Night", {Layers({night, Stars()})}),
    };
}

} // namespace zelto::recipes
