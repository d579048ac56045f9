/*
 * Builds the wood materials. A sawn wood has two layers: opaque growth rings below, and above them
 * a mostly clear texture of dark pores that carries the finish. A Timber holds the colors and
 * measures of the rings, and its late color also tints the pores. Floor boards reuse the oak rings
 * under a stain and joints, while bark and cork are single textures without rings.
 */
#include "Recipes.h"

namespace zelto::recipes {

namespace {

struct Timber {
    RgbftColor early; ///< The light wood of spring.
    // Stands at both ends of the ring's color map and in its middle, so one ring passes into the
    // next without a step.
    RgbftColor middle;
    RgbftColor late;
    // Scales the whole ring pattern, including its length along the trunk, which is 14 times this
    // value.
    double ringWidth;
    // Strength of the turbulence across the trunk, measured before scaling and thus relative to
    // the ring width.
    double waviness;
};

/// The trunk lies along x, a little askew, so that a flat cut shows arches.
Part Rings(const Timber& timber)
{
    const double width = timber.ringWidth;
    // The order matters. The warp comes before the scale, so wider rings also waver more: 0.55 at
    // a width of 0.11 is about 0.06 units. The pattern is built around z, stretched along it, then
    // turned by 84 degrees to lie near x. The shift comes last and moves the heart of the trunk
    // away from the origin.
    return Pigment({
        ColorPattern({.type = Wood}, {{0, timber.middle}, {0.1, timber.early}, {0.55, timber.middle},
                                      {0.9, timber.late}, {1, timber.middle}}),
        Warp({.warpType = WarpType::Turbulence, .warpTurbulence = {timber.waviness, timber.waviness, 0}, .octaves = 3, .omega = 0.35, .lambda = 2.6}),
        Transform({.scale = {width, width, 14 * width}, .rotate = {0, 84, 7}, .translate = {0, 0.5, -0.35}}),
    });
}

/// Fine dark streaks along the trunk, to lay over the rings.
Part Pores(const RgbftColor& color, double strength, const Part& finish)
{
    // Keeps the color and turns cover into transmit: a cover of 0.7 lets 0.3 through, and 0 is
    // fully clear.
    const auto veil = [&](double cover) { return RgbftColor{color.red, color.green, color.blue, 0, 1 - cover}; };
    // Noise up to 0.5 stays clear and pores reach full strength at 0.85. The scale makes them
    // about 24 times as long along x as they are thick, to follow the grain of the rings.
    return Texture({Pigment({ColorPattern({.type = Bozo}, {{0.5, veil(0)}, {0.85, veil(strength)}}),
                             Transform({.scale = {0.22, 0.009, 0.009}})}),
                    finish});
}

Part Sawn(std::string_view name, const Timber& timber, double pores, const Part& finish)
{
    return Material(name, {Layers({Texture({Rings(timber), Matte(), Comment("The grain runs along x.")}),
                                   Pores(timber.late, pores, finish)})});
}

} // namespace

Parts Woods()
{
    const Part oiled = Finish({.ambient = 0.15, .diffuse = 0.75, .specular = 0.15, .roughness = 0.03});
    const Timber oak{{0.8, 0.62, 0.38}, {0.7, 0.51, 0.29}, {0.44, 0.28, 0.14}, 0.11, 0.55};
    // The stain and the brick joints of Floor Boards both repeat every 0.3 along y, so each board
    // has one tint; change them together. Their sizes of 1000 push the other borders far from the
    // origin. The joints come first among the blocks, and the clear second color lets the boards
    // show through. Birch Bark is flattened along z to make marks that run around a standing
    // trunk.
    return {
        Sawn("Oak", oak, 0.7, oiled),
        Sawn("Pine", {{0.97, 0.85, 0.6}, {0.93, 0.77, 0.5}, {0.74, 0.43, 0.18}, 0.19, 0.4}, 0.15, oiled),
        Sawn("Walnut", {{0.47, 0.32, 0.2}, {0.35, 0.22, 0.13}, {0.16, 0.09, 0.05}, 0.17, 0.9}, 0.6, oiled),
        Sawn("Mahogany", {{0.56, 0.21, 0.11}, {0.46, 0.15, 0.08}, {0.25, 0.06, 0.04}, 0.09, 0.5}, 0.7, Polished(0.1)),
        Sawn("Weathered Wood", {{0.68, 0.66, 0.61}, {0.53, 0.5, 0.45}, {0.2, 0.18, 0.16}, 0.08, 0.7}, 0.9, Matte()),
        Material("Floor Boards",
                 {Layers({Texture({Rings(oak), Matte()}),
                          Texture({Pigment({ColorPattern({.type = Cells}, {{0, {0.3, 0.13, 0.04, 0, 0.45}},
                                                                           {1, {0.3, 0.13, 0.04, 0, 1}}}),
                                            Transform({.scale = {1000, 0.3, 1000}, .translate = {-500, 0, -500}})}),
                                   Matte()}),
                          Texture({Pigment({Blocks({.blockType = BlockType::Brick, .brickSizeVector = {1.6, 0.3, 1000},
                                                    .mortar = 0.02},
                                                   {Color({0.13, 0.08, 0.04}), Color({1, 1, 1, 0, 1})}),
                                            Transform({.translate = {0.3, 0.01, -250}})}),
                                   oiled, Comment("For floors: the boards lie along x and are 0.3 wide.")})})}),
        Material("Birch Bark",
                 {Texture({Pigment({ColorPattern({.type = Bozo}, {{0, {0.8, 0.76, 0.68}}, {0.3, {0.95, 0.94, 0.9}},
                                                                  {0.64, {0.9, 0.88, 0.83}}, {0.72, {0.12, 0.1, 0.09}}}),
                                    Noise({.turbulence = 0.5, .omega = 0.65}), Transform({.scale = {0.3, 0.3, 0.05}})}),
                           Roughened(Granite, 0.15, {1, 1, 0.15}), Matte(), Comment("For a trunk that stands along z.")})}),
        Material("Cork", {Texture({Pigment({ColorPattern({.type = Granite}, {{0, {0.85, 0.66, 0.43}},
                                                                             {0.4, {0.72, 0.5, 0.28}},
                                                                             {0.65, {0.3, 0.17, 0.08}}}),
                                            Scale(0.45)}),
                                   Roughened(Dents, 0.6, Vector3(0.05)), Matte()})}),
    };
}

} // namespace zelto::recipes
