// Patterns that POV-Ray builds around y are set upright, with all that they choose from.

#include "Trees.h"
#include "materials/nodes/modifiers/tdTrafo.h"
#include "materials/nodes/patterns/tdBitmapModifiers.h"
#include "materials/nodes/patterns/tdBlockPattern.h"
#include "materials/nodes/patterns/tdNoisePattern.h"
#include "support/MaterialBalls.h"

namespace zelto::test {
namespace {

// The stripes vary along a single axis, which makes a wrong quarter turn about x visible.
TreeItemPtr Stripes()
{
    return With<tdNoisePattern>(ColormapNoisePattern, {.type = PatternType::Gradient, .gradient = {0, 1, 0}});
}

TreeItemPtr StripedPigment(const TrafoValues& turn = {})
{
    return Node(Pigment, "", {Stripes(), With<tdTrafo>(Trafo, turn)});
}

TreeItemPtr Worn(const TreeItemPtr& pigment)
{
    return Node(StandardTexture, "", {pigment});
}

// Whatever a pattern chooses from here is striped alike, so its ball must look like a plainly
// striped one and differs only if the stripes have been turned wrongly. The third member of each
// case is the turn that the plain ball needs to match.
TEST(PatternDirection, PartsTurnWithTheirPattern)
{
    const BitmapValues wrapped{.mapType = MapType::Spherical};
    const BlockValues hexagon{.blockType = BlockType::Hexagon};
    const PatternValues radial{.type = PatternType::Radial};
    // The turns mirror what the patterns write behind themselves. A radial pattern writes rotate
    // -90*x, which is the text of a node turned by 90, as rotations change their sign in the
    // export. A wrapped picture adds a mirroring in x and turns the other way.
    const TrafoValues asBuilt, turned{.rotate = {90, 0, 0}}, turnedPicture{.scale = {-1, 1, 1}, .rotate = {-90, 0, 0}};
    // These two are used in several places below, so the turn has to reach textures that are
    // shared or declared elsewhere, too.
    const TreeItemPtr shared = Worn(StripedPigment());
    const TreeItemPtr layered = Node(LayeredTexture, "", {Worn(StripedPigment())});
    const std::vector<TreeItemPtr> pigmentEntries{Entry(0, Stripes()), Entry(1, Stripes())};
    const std::vector<TreeItemPtr> textureEntries{Entry(0, layered), Entry(1, shared)};

    const std::tuple<const char*, TreeItemPtr, TrafoValues> patterns[] = {
        {"radial pigments",
         Worn(Node(Pigment, "", {With<tdNoisePattern>(PigmentmapNoisePattern, radial, pigmentEntries)})), turned},
        {"radial textures", With<tdNoisePattern>(TexturemapNoisePattern, radial, textureEntries), turned},
        {"wrapped pigments",
         Worn(Node(Pigment, "", {With<tdBitmapModifiers>(PigmentmapImagePattern, wrapped, pigmentEntries)})), asBuilt},
        {"wrapped textures", With<tdBitmapModifiers>(TexturemapImagePattern, wrapped, textureEntries), asBuilt},
        {"wrapped material map", With<tdBitmapModifiers>(Materialmap, wrapped, {Worn(StripedPigment())}),
         turnedPicture},
        {"hexagons of pigments",
         Worn(Node(Pigment, "",
                   {With<tdBlockPattern>(BlockPatternPigment, hexagon,
                                         {StripedPigment(), StripedPigment(), StripedPigment()})})),
         turned},
        {"hexagons of declared textures", With<tdBlockPattern>(BlockPatternTexture, hexagon, {shared, layered, shared}),
         turned}};

    MaterialBalls balls(16);
    for (const auto& [label, texture, turn] : patterns) {
        // The tested ball goes first and its plain counterpart second, so pattern i owns the
        // pictures 2 * i and 2 * i + 1.
        balls.Add(*Node(Material, "M", {texture}), label);
        balls.Add(*Node(Material, "M", {Worn(StripedPigment(turn))}), "stripes");
    }
    const std::vector<MaterialBalls::Picture> pictures = balls.Render();
    for (size_t i = 0; i < std::size(patterns); ++i)
        EXPECT_FALSE(Differ(pictures[2 * i], pictures[2 * i + 1])) << std::get<0>(patterns[i]);
}

TEST(PatternDirection, HexagonsOfTexturesAreMovedBeforeTheyAreTurned)
{
    const BlockValues hexagon{.blockType = BlockType::Hexagon};
    const RgbftColor red{1, 0, 0}, green{0, 1, 0}, blue{0, 0, 1};
    // The same shift of 0.8 is given along y for the colors and along z for the textures. The
    // pigment's move follows the pattern's turn, while the move among the textures comes before
    // it, and the turn then carries z to y. Were it applied afterwards, the two balls would
    // differ.
    const auto move = [](const Vector3& by) { return With<tdTrafo>(Trafo, {.translate = by}); };
    MaterialBalls balls(16);
    balls.Add(*Node(Material, "M",
                    {Worn(Node(Pigment, "",
                               {With<tdBlockPattern>(BlockPatternSolidColor, hexagon,
                                                     {ColorNode(red), ColorNode(green), ColorNode(blue)}),
                                move({0, 0.8, 0})}))}),
              "colors");
    balls.Add(*Node(Material, "M",
                    {With<tdBlockPattern>(BlockPatternTexture, hexagon,
                                          {Texture(red), Texture(green), Texture(blue), move({0, 0, 0.8})})}),
              "textures");
    const std::vector<MaterialBalls::Picture> pictures = balls.Render();
    EXPECT_FALSE(Differ(pictures[0], pictures[1]));
}

} // namespace
} // namespace zelto::test
