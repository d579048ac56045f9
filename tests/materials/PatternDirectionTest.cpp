// POV-Ray turns some patterns another way than the panes show them.

#include "Trees.h"
#include "materials/nodes/modifiers/tdTrafo.h"
#include "materials/nodes/patterns/tdBitmapModifiers.h"
#include "materials/nodes/patterns/tdBlockPattern.h"
#include "materials/nodes/patterns/tdNoisePattern.h"
#include "support/MaterialBalls.h"

namespace zelto::test {
namespace {

TreeItemPtr Stripes()
{
    return With<tdNoisePattern>(ColormapNoisePattern, {.type = PatternType::Gradient, .gradient = {0, 1, 0}});
}

TreeItemPtr StripedPigment()
{
    return Node(Pigment, "", {Stripes()});
}

TreeItemPtr Worn(const TreeItemPtr& pigment)
{
    return Node(StandardTexture, "", {pigment});
}

TEST(PatternDirection, StripesAloneLookLikeAPatternOfStripes)
{
    const BitmapValues wrapped{.mapType = MapType::Spherical};
    const BlockValues hexagon{.blockType = BlockType::Hexagon};
    const PatternValues radial{.type = PatternType::Radial};
    const TreeItemPtr shared = Worn(StripedPigment());
    const TreeItemPtr layered = Node(LayeredTexture, "", {Worn(StripedPigment())});
    const std::vector<TreeItemPtr> pigmentEntries{Entry(0, Stripes()), Entry(1, Stripes())};
    const std::vector<TreeItemPtr> textureEntries{Entry(0, layered), Entry(1, shared)};

    const std::pair<const char*, TreeItemPtr> patterns[] = {
        {"radial pigments",
         Worn(Node(Pigment, "", {With<tdNoisePattern>(PigmentmapNoisePattern, radial, pigmentEntries)}))},
        {"radial textures", With<tdNoisePattern>(TexturemapNoisePattern, radial, textureEntries)},
        {"wrapped pigments",
         Worn(Node(Pigment, "", {With<tdBitmapModifiers>(PigmentmapImagePattern, wrapped, pigmentEntries)}))},
        {"wrapped textures", With<tdBitmapModifiers>(TexturemapImagePattern, wrapped, textureEntries)},
        {"wrapped material map", With<tdBitmapModifiers>(Materialmap, wrapped, {Worn(StripedPigment())})},
        {"hexagons of pigments",
         Worn(Node(Pigment, "",
                   {With<tdBlockPattern>(BlockPatternPigment, hexagon,
                                         {StripedPigment(), StripedPigment(), StripedPigment()})}))},
        {"hexagons of declared textures",
         With<tdBlockPattern>(BlockPatternTexture, hexagon, {shared, layered, shared})}};

    MaterialBalls balls(16);
    balls.Add(*Node(Material, "M", {Worn(StripedPigment())}), "stripes");
    for (const auto& [label, texture] : patterns)
        balls.Add(*Node(Material, "M", {texture}), label);
    const std::vector<MaterialBalls::Picture> pictures = balls.Render();
    for (size_t i = 0; i < std::size(patterns); ++i)
        EXPECT_FALSE(Differ(pictures[0], pictures[i + 1])) << patterns[i].first;
}

TEST(PatternDirection, RidgesRunOnWhateverPatternHoldsThem)
{
    const auto ridges = [] {
        return With<tdNoisePattern>(NormalNoisePattern, {.type = PatternType::Gradient, .gradient = {0, 1, 0}});
    };
    const auto entries = [&] { return std::vector{Entry(0, ridges()), Entry(1, ridges())}; };
    const auto map = [&](PatternType type) {
        return With<tdNoisePattern>(NormalmapNoisePattern, {.type = type}, entries());
    };
    const auto picture = [&](MapType type) {
        return With<tdBitmapModifiers>(NormalmapImagePattern, {.mapType = type}, entries());
    };
    const auto blocks = [&](BlockType type) {
        const auto element = [&] { return Node(Normal, "", {ridges()}); };
        return With<tdBlockPattern>(BlockPatternNormal, {.blockType = type}, {element(), element(), element()});
    };

    // Of each pair, POV-Ray turns the second.
    MaterialBalls balls(16);
    for (const TreeItemPtr& pattern :
         {map(PatternType::Onion), map(PatternType::Radial), picture(MapType::Planar), picture(MapType::Cylindrical),
          blocks(BlockType::Checker), blocks(BlockType::Hexagon)}) {
        const TreeItemPtr pigment = Node(Pigment, "", {ColorNode({1, 1, 1})});
        balls.Add(*Node(Material, "M", {Node(StandardTexture, "", {pigment, Node(Normal, "", {pattern})})}),
                  GetItemNode(*pattern).GetDescription());
    }
    const std::vector<MaterialBalls::Picture> pictures = balls.Render();
    for (size_t i = 0; i < pictures.size(); i += 2)
        EXPECT_FALSE(Differ(pictures[i], pictures[i + 1])) << i;
}

TEST(PatternDirection, HexagonsOfTexturesMoveLikeThoseOfColors)
{
    const BlockValues hexagon{.blockType = BlockType::Hexagon};
    const RgbftColor red{1, 0, 0}, green{0, 1, 0}, blue{0, 0, 1};
    const auto move = [] { return With<tdTrafo>(Trafo, {.translate = {0, 0.8, 0}}); };
    MaterialBalls balls(16);
    balls.Add(*Node(Material, "M",
                    {Worn(Node(Pigment, "",
                               {With<tdBlockPattern>(BlockPatternSolidColor, hexagon,
                                                     {ColorNode(red), ColorNode(green), ColorNode(blue)}),
                                move()}))}),
              "colors");
    balls.Add(*Node(Material, "M",
                    {With<tdBlockPattern>(BlockPatternTexture, hexagon,
                                          {Texture(red), Texture(green), Texture(blue), move()})}),
              "textures");
    const std::vector<MaterialBalls::Picture> pictures = balls.Render();
    EXPECT_FALSE(Differ(pictures[0], pictures[1]));
}

} // namespace
} // namespace zelto::test
