/*
 * Checks what pattern, modifier and interior nodes turn into: POV-Ray text, stored records, plugin
 * parameters, wire outlines and lists of files. Nodes are built with chosen values and handed to
 * CTextureDoc or CTexFabrik, or asked directly, and the result is compared with exact text, counts
 * or values. Text and outlines are separate results that must agree: where the text turns or moves
 * a pattern, the outline tests expect the same turn and order.
 */
#include "Trees.h"
#include "foundation/settings/GlobalState.h"
#include "imaging/color/ColorMap.h"
#include "materials/nodes/interior/tdHalo.h"
#include "materials/nodes/interior/tdInterior.h"
#include "materials/nodes/interior/tdMedia.h"
#include "materials/nodes/modifiers/tdNoiseModifiers.h"
#include "materials/nodes/modifiers/tdTrafo.h"
#include "materials/nodes/modifiers/tdWarp.h"
#include "materials/nodes/patterns/tdBitmapModifiers.h"
#include "materials/nodes/patterns/tdBlockPattern.h"
#include "materials/nodes/patterns/tdMapEntry.h"
#include "materials/nodes/patterns/tdNoisePattern.h"
#include "materials/nodes/structure/TextNodes.h"
#include "materials/nodes/surface/tdSlopemap.h"

namespace zelto::test {

namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::Pair;

// Gives the bytes of an item as they are stored. The tests below cut and overwrite them at fixed
// offsets, so they depend on the order and size of the stored fields.
std::string RecordOf(const CTreeItem& item)
{
    return Written([&](Stream& out) { CTexFabrik::WriteItem(out, item); });
}

TEST(PatternText, ABrickWall)
{
    // A brick pattern takes two colors, the brick and the mortar. The third one, green, must not
    // appear in the text.
    const TreeItemPtr bricks = With<tdBlockPattern>(
        BlockPatternSolidColor, {.blockType = BlockType::Brick, .brickSizeVector = {4, 3, 4.5}, .mortar = 0.2},
        {ColorNode({1, 0, 0}), ColorNode({0, 0, 1}), ColorNode({0, 1, 0})});
    EXPECT_EQ(CTextureDoc::WriteMaterialPOV(
                  *Node(Material, "Wall", {Node(StandardTexture, "", {Node(Pigment, "", {bricks})})})),
              "\n\n#declare Wall = \n   material  // Wall\n   {   \n      texture\n      {      \n         pigment\n"
              "         {\n            brick\n               color rgb <1.0, 0.0, 0.0>\n"
              "               color rgb <0.0, 0.0, 1.0>\n            brick_size <4.0, 3.0, 4.5>\n"
              "            mortar 0.2\n         }\n      }\n   }\n");
}

TEST(PatternText, ANormalMapWithModifiers)
{
    // Both entries are normals themselves, so each is written inside its brackets with its own
    // depth, while the depth of the outer gradient stands on the gradient's line.
    const TreeItemPtr map =
        With<tdNoisePattern>(NormalmapNoisePattern, {.type = PatternType::Gradient},
                             {Entry(0, Node(NormalNoisePattern)),
                              Entry(1, With<tdNoisePattern>(NormalNoisePattern, {.type = PatternType::Ripples}))});
    // The modifiers follow the whole map in the order of the children. Angles change their sign,
    // so {10, 20, 30} is written as <-10.0, -20.0, -30.0>. The noise modifiers write ramp_wave as
    // well, though just the turbulence is set.
    const TreeItemPtr normal = Node(Normal, "",
                                    {map, With<tdNoiseModifiers>(NoiseModifiers, {.turbulence = 0.5}),
                                     With<tdTrafo>(Trafo, {.rotate = {10, 20, 30}})});
    EXPECT_THAT(
        CTextureDoc::WriteMaterialPOV(*Node(Material, "M", {Node(StandardTexture, "", {normal})})),
        HasSubstr("gradient z , 0.5\n            normal_map\n            {\n               [0.0   \n"
                  "                  bumps , 0.5\n               ]\n               [1.0   \n"
                  "                  ripples , 0.5\n               ]\n            }\n            turbulence 0.5\n"
                  "            ramp_wave\n            rotate    <-10.0, -20.0, -30.0>\n"));
}

TEST(PatternText, EachNodeWritesItsLines)
{
    using enum PatternType;
    // The cases built with this cover values that can't be written as they stand. Exterior 7 is
    // left out with a factor of -0.5 or 4294967296, and so is 8 with -1, while interior 6 is
    // written. A slope without a direction falls back to <0.0, 0.0, 1.0>, and a quote in a file
    // name gets a backslash so that it doesn't end the string.
    const auto pattern = [](const PatternValues& values) { return With<tdNoisePattern>(NormalNoisePattern, values); };
    // With the type Sys, the extension decides: a.TIFF is written as tiff. Palette entries end at
    // 255, so the transmit for 256 is dropped. A map type of 3 is not written, yet the picture is
    // still mirrored and turned like a spherical one. An image pattern gets no such turn, even
    // when it is cylindrical.
    const auto picture = [](NodeKind kind, const BitmapValues& values) {
        return With<tdBitmapModifiers>(kind, values);
    };
    const TreeItemPtr comment = Node(Comment);
    // The text holds three line ends of three kinds, \r, \n and \r\n, and so makes four comment
    // lines, one of them empty. Each line needs its own slashes, or the rest would be read as
    // scene code. Spaces at both ends are dropped.
    As<TextNode>(*comment).text = " a\rb\n\r\nc ";

    // Repeating along x and z takes two warps, as each one gets a single direction. A confidence
    // of 1 is lowered to 0.9999, and a variance of 1/256 is written as a fraction. Equal scales
    // shrink to one number, and a turn about one axis to a product with x. Entries of an average
    // have no position, and a checker with one normal is filled up to two. Densities without a
    // type and halos are put into comments.
    const std::pair<TreeItemPtr, std::string> cases[] = {
        {pattern({.type = Fractal, .fractalKind = FractalKind::Julia, .juliaParam = {0.353, 0.288, 0}, .magnet = 1}),
         "   magnet 1 julia <0.353, 0.288> , 25 , 0.5 \n   exterior 1 , 1.0 \n   interior 0 , 1.0 "},
        {pattern({.type = Fractal, .exteriorType = 7, .exteriorFactor = -0.5, .interiorType = 7}),
         "   mandel 25 , 0.5 \n   exponent 2"},
        {pattern({.type = Fractal, .exteriorType = 7, .exteriorFactor = 4294967296, .interiorType = 7}),
         "   mandel 25 , 0.5 \n   exponent 2"},
        {pattern({.type = Fractal, .exteriorType = 8, .exteriorFactor = -1, .interiorType = 6}),
         "   mandel 25 , 0.5 \n   exponent 2\n   interior 6 , 1.0 "},
        {pattern({.type = Crackle}), "   crackle form <-1.0, 1.0, 0.0>"},
        {pattern({.type = Gradient, .gradient = {1, 1, 0}}), "   gradient <1.0, 1.0, 0.0> , 0.5"},
        {pattern({.type = Radial}), "   radial , 0.5\n   rotate -90*x"},
        {pattern({.type = Slope, .slopeDirection = {}}), "   slope\n   {\n      <0.0, 0.0, 1.0>\n   }"},
        {pattern({.type = Slope, .slopeHigh = 1, .altitude = {0, 0, 0.04}, .altitudeHigh = 9}),
         "   slope\n   {\n      <0.0, 0.0, 1.0> , 0.0 , 1.0\n      altitude <0.0, 0.0, 0.04> , 0.0 , 9.0\n   }"},
        {pattern({.type = DensityFile, .df3File = "a\"b", .df3Interpolate = 1}),
         "   density_file df3 \"a\\\"b\" interpolate 1"},
        {picture(Imagemap, {.fileName = "a.TIFF",
                            .fileType = ImageType::Sys,
                            .mapType = MapType::Spherical,
                            .interpolateOn = true,
                            .filters = {{3, 0.5}}}),
         "   image_map\n   {\n      tiff   \"a.TIFF\"\n      map_type 1\n      filter 3, 0.5\n   }\n   scale  "
         "<-1,1,1>\n   rotate 90*x"},
        {picture(Imagemap, {.fileName = "a.gif",
                            .mapType = MapType(3),
                            .interpolateOn = true,
                            .interpolation = 1,
                            .transmits = {{256, 1}, {255, 1}}}),
         "   image_map\n   {\n      gif   \"a.gif\"\n      transmit 255, 1.0\n   }\n   scale  <-1,1,1>\n   rotate "
         "90*x"},
        {picture(PigmentmapImagePattern, {.fileType = ImageType(8), .filterAllOn = true}),
         "   image_pattern\n   {\n         sys   \"povmap.gif\"\n   }\n   pigment_map\n   {\n      [0.0   \n\n      "
         "]\n   }"},
        {picture(PigmentmapImagePattern, {.mapType = MapType::Cylindrical}),
         "   image_pattern\n   {\n         gif   \"povmap.gif\"\n         map_type 2\n   }\n   pigment_map\n   {\n"
         "      [0.0   \n\n      ]\n   }"},
        {With<tdNoisePattern>(NormalmapNoisePattern, {.type = Average}, {CTexFabrik::CreateMapEntry(0)}),
         "   average\n   normal_map\n   {\n      [\n         bumps 0\n      ]\n   }"},
        {Node(BlockPatternNormal, "", {Node(Normal)}),
         "   checker\n      normal { bumps 0 }\n      normal { bumps 0 }"},
        {With<tdWarp>(Warp, {.warpType = WarpType::Repeat, .repeatDirection = {1, 0, 2}, .flip = {0, 1, 0}}),
         "   warp\n   {\n      repeat <1.0, 0.0, 0.0>\n      flip <0.0, 1.0, 0.0>\n   }\n"
         "   warp\n   {\n      repeat <0.0, 0.0, 2.0>\n      flip <0.0, 1.0, 0.0>\n   }"},
        {With<tdWarp>(Warp, {.warpType = WarpType::Turbulence, .omega = 1}),
         "   warp\n   {\n      turbulence <1.0, 1.0, 1.0>\n\n      omega 1.0\n   }"},
        {With<tdTrafo>(Trafo, {{2, 2, 2}, {30, 0, 0}, {0, 1, 5}}),
         "   scale  2.0\n   rotate -30.0 * x\n   translate    <0.0, 1.0, 5.0>"},
        {With<tdMedia>(Media, {.samplesMaximum = 3, .confidence = 1, .variance = 0}),
         "   media\n   {\n      samples 1,3\n      confidence 0.9999\n      variance 0.0\n   }"},
        {With<tdMedia>(Media,
                       {.variance = 1.0 / 256,
                        .scatteringOn = true,
                        .scatteringType = ScatteringType::MieHazy,
                        .extinctionOn = true},
                       {Node(ScatteringColor)}),
         "   media\n   {\n      variance 1.0/256.0\n      scattering\n      {\n         2 ,  rgb <0.0, 0.0, 0.0> // "
         "mie hazy scattering\n"
         "         extinction 1.0\n      }\n   }"},
        {Node(Media, "", {Node(Density)}),
         "   media\n   {\n\n      /* no density type given.\n      density\n      {\n      }\n      */\n   }"},
        {With<tdSlopemap>(Slopemap, {{{0, {0, 1, 0}}}}), "   slope_map\n   {\n      [ 0.0  <0.0 , 1.0> ]\n   }"},
        {With<tdHalo>(Halo, {.samples = 20}),
         "   /*\nDue to the changes in POV-Ray 3.1 halo is no longer available.\n   halo\n   {\n      emitting\n      "
         "constant\n"
         "      spherical_mapping\n      samples 20.0\n      color_map\n      {\n      }\n   }\n   */"},
        {comment, "\n   //  a\n   //  b\n   //  \n   //  c\n"},
    };
    // The nodes have no names, so each is declared under an automatic one. It has the number 1 in
    // every case, which shows that the count starts anew with each call.
    for (const auto& [item, text] : cases)
        EXPECT_EQ(CTextureDoc::WriteMaterialPOV(*item), "\n\n#declare _auto_name_no_1_ = \n" + text + "\n");
}

TEST(MapEntries, StandByTheirValuesUpTo256)
{
    const TreeItemPtr map = Node(TexturemapNoisePattern, "", {Node(Comment)});
    // Returns the index at which the entry was put. Entries are ordered by value, ahead of the
    // comment: 0 and 1 land at 0 and 1, then 0.5 and 0.2 each push in at 1. The second 0.5 goes
    // behind the first, at 3. The calls run in this order because a braced list is evaluated from
    // left to right.
    const auto add = [&](double value) { return Insert(*map, CTexFabrik::CreateMapEntry(value)); };
    EXPECT_THAT((std::vector{add(0), add(1), add(0.5), add(0.2), add(0.5)}), ElementsAre(0, 1, 1, 1, 3));
    // The position is kept in the label, with five decimals, and the entry remains without a name.
    EXPECT_EQ(GetChildTexData(*map, 1).GetLabel(), "0.20000");
    EXPECT_EQ(GetChildTexData(*map, 1).GetName(), "");

    // A layered texture can't stand inside a map, so the entry names its declaration. It gets the
    // number 2, as the unnamed map takes one too.
    map->GetChild(0).AddChild(Node(LayeredTexture));
    EXPECT_THAT(CTextureDoc::WriteMaterialPOV(*map), HasSubstr("[0.0   \n            _auto_name_no_2_\n"));

    // The loop relies on the map no longer offering entries as children once it is full. The 256
    // include the five entries added above.
    while (IsAmong(MapEntry, GetItemNode(*map).CollectChildKinds(Material)))
        add(1);
    EXPECT_EQ(map->CountChildrenOfKind(MapEntry), 256);
}

TEST(NodeRecords, HaveTheirSizesAndOldOnesLackFields)
{
    // A changed size means a changed layout, which existing records would not match.
    EXPECT_EQ(RecordOf(*Node(NormalNoisePattern)).size(), 274);
    EXPECT_EQ(RecordOf(*Node(Warp)).size(), 217);
    EXPECT_EQ(RecordOf(*Node(Imagemap)).size(), 50);

    // The negative gradient and the number of arms are there to be recognized after reading: arms
    // stands behind the part that is cut out, so a wrong offset would spoil it.
    const std::string pattern =
        RecordOf(*With<tdNoisePattern>(NormalNoisePattern, {.gradient = {0, -2, 0}, .arms = 7}));
    // Without the fractal's 48 bytes, and without all behind the bump depth.
    Reading oldPattern(pattern.substr(0, 39) + pattern.substr(39 + 50, 26), 50);
    const TreeItemPtr item = CTexFabrik().ReadItem(oldPattern);
    ASSERT_TRUE(item);
    // The gradient of -2 along y comes back as 1. The file name was cut off with the end of the
    // record and is expected to be empty.
    EXPECT_TRUE(AreEqual(As<tdNoisePattern>(*item).values, {.gradient = {0, 1, 0}, .arms = 7, .df3File = ""}));

    // The record is a current one, but it is read as an old one, so both dispersion values have to
    // be 0.
    Reading oldInterior(RecordOf(*Node(Interior)), 66);
    EXPECT_TRUE(AreEqual(As<tdInterior>(*CTexFabrik().ReadItem(oldInterior)).values,
                         {.dispersion = 0, .dispersionSamples = 0}));

    for (const NodeKind kind : {Slopemap, ColormapPigmentPattern}) {
        // Overwrites two bytes with FF FF, which is -1 as a signed 16-bit number. Reading must
        // then give no item at all.
        Reading negative(RecordOf(*Node(kind)).replace(3, 2, "\xFF\xFF"));
        EXPECT_FALSE(CTexFabrik().ReadItem(negative));
    }
}

TEST(PluginParams, HoldOneAmountForEachColorAndOldOnesNoFractal)
{
    PluginParamRecord record;
    // Color 3 is given twice and the later amount, 0.7, wins. 256 and -1 lie outside the palette's
    // range of 0 to 255 and are dropped.
    GetItemNode(*With<tdBitmapModifiers>(Imagemap, {.filters = {{3, 0.5}, {256, 1}, {3, 0.7}, {-1, 1}}}))
        .GetParams(record);
    EXPECT_TRUE(AreEqual(record.picture, {.filters = {{3, 0.7}}}));

    tdNoisePattern pattern(NormalNoisePattern);
    // In a record of this version the magnet value must be ignored, while the arms are still taken
    // over.
    record.version = 103;
    record.pattern = {.magnet = 2, .arms = 9};
    pattern.SetParams(record);
    EXPECT_TRUE(AreEqual(pattern.values, {.arms = 9}));
}

TEST(MappingOutlines, HaveTheirPointsAndFollowTheTransformationsBehindThem)
{
    GlobalState state;
    state.WireframeDivs[WireDivs::Sphere] = 12;
    // Puts the parts side by side under one material, because a transformation acts on the
    // siblings in front of it.
    const auto outlinesOf = [&](const std::vector<TreeItemPtr>& parts) {
        CTextureDoc doc;
        doc.GetModel().AddTopItem(Node(Material, "M", parts));
        return doc.CollectMaterialPoints("M", state);
    };
    const auto pattern = [](PatternType type) { return With<tdNoisePattern>(ColormapNoisePattern, {.type = type}); };
    const auto picture = [](MapType type) { return With<tdBitmapModifiers>(Imagemap, {.mapType = type}); };
    // Each case gives the item and the numbers of points and edges in its first outline. They
    // belong to the 12 divisions set above; round outlines would change with another setting.
    const std::tuple<TreeItemPtr, size_t, size_t> cases[] = {
        {pattern(PatternType::Gradient), 22, 15},
        {pattern(PatternType::Fractal), 22, 22},
        {pattern(PatternType::Onion), 24, 24},
        {pattern(PatternType::Radial), 14, 12},
        {pattern(PatternType::Wood), 34, 33},
        {Node(BlockPatternNormal), 24, 12},
        {With<tdBlockPattern>(BlockPatternNormal, {.blockType = BlockType::Hexagon}), 26, 22},
        {picture(MapType::Planar), 8, 9},
        {picture(MapType::Spherical), 23, 23},
        {picture(MapType::Cylindrical), 18, 18}};
    for (const auto& [item, points, edges] : cases) {
        const WireShape shape = outlinesOf({item}).at(0);
        EXPECT_EQ(std::pair(shape.points.size(), shape.edges.size()), std::pair(points, edges));
    }

    const auto move = [](double x) { return With<tdTrafo>(Trafo, {.translate = {x, 0, 0}}); };
    // The image map is moved by 2 inside its pigment and then by 4 with the pigment, which makes
    // 6; the bump map is moved by 4. The move by 1 stands in front of both and has no effect. The
    // bozo pattern has no outline, so two shapes remain.
    const auto shapes = outlinesOf(
        {move(1), Node(Pigment, "", {Node(Imagemap), move(2)}), Node(Bumpmap), move(4), pattern(PatternType::Bozo)});
    ASSERT_EQ(shapes.size(), 2);
    EXPECT_EQ(shapes[0].points[0].x, 6);
    EXPECT_EQ(shapes[1].points[0].x, 4);
}

TEST(MappingOutlines, TurnWhereTheTextTurnsThePattern)
{
    const auto picture = [] { return Node(Imagemap); };
    const auto wrapped = [](NodeKind kind, const std::vector<TreeItemPtr>& children = {}) {
        return With<tdBitmapModifiers>(kind, {.mapType = MapType::Cylindrical}, children);
    };
    // The lift goes along z, so its place in the result tells whether it came before or after the
    // turn. Behind the turn it adds to z: the radial case gives -1 + 3 = 2, and the material map,
    // which turns the other way, 1 + 3 = 4. Before the turn, as with hexagons of textures, it ends
    // up as 3 along y.
    const auto lift = [] { return With<tdTrafo>(Trafo, {.translate = {0, 0, 3}}); };
    GlobalState state;
    state.WireframeDivs[WireDivs::Sphere] = 12;

    // A point of one of the pattern's outlines, whose own place is known.
    const std::tuple<const char*, TreeItemPtr, int, int, Vector3> cases[] = {
        {"a wrapped picture stands around z", wrapped(Imagemap), 0, 13, {-1, 0, 1}},
        {"a wrapped image pattern around y", wrapped(PigmentmapImagePattern), 0, 13, {1, 1, 0}},
        {"what a radial pattern chooses from turns along, and moves with it",
         With<tdNoisePattern>(TexturemapNoisePattern, {.type = PatternType::Radial}, {Entry(0, picture()), lift()}),
         1,
         1,
         {0, 0, 2}},
        {"so do a material map's textures", wrapped(Materialmap, {picture(), lift()}), 1, 1, {0, 0, 4}},
        {"hexagons of textures are moved first",
         With<tdBlockPattern>(BlockPatternTexture, {.blockType = BlockType::Hexagon}, {picture(), lift()}),
         0,
         0,
         {-1, 3, 0}}};
    for (const auto& [what, item, outline, point, place] : cases) {
        CTextureDoc doc;
        doc.GetModel().AddTopItem(Node(Material, "M", {item}));
        // Outline 0 belongs to the outer pattern and outline 1 to the picture it chooses from.
        // With at(), a missing outline or point throws instead of reading past the end.
        const Vector3 found = doc.CollectMaterialPoints("M", state).at(outline).points.at(point);
        // A quarter turn leaves small rounding errors, so the places can't be compared exactly.
        EXPECT_TRUE(found.NearlyEquals(place)) << what << ": " << found.x << ' ' << found.y << ' ' << found.z;
    }
}

TEST(MaterialFiles, AreAllListedButOnlyImageMapsColorThePanes)
{
    const auto picture = [](NodeKind kind, const char* name) {
        return With<tdBitmapModifiers>(kind, {.fileName = name});
    };
    CTextureDoc doc;
    // The names cover trimming and blanks: " c " is listed as c, and " " not at all. A color map
    // pattern has no file, whereas a density file pattern without a name brings its default,
    // spiral.df3. The material map and the normal map's image both count as image maps.
    doc.GetModel().AddTopItem(
        Node(Material, "M",
             {picture(Materialmap, "a"), picture(Imagemap, "b"), picture(Bumpmap, " c "),
              picture(NormalmapImagePattern, "d"), picture(Bumpmap, " "), Node(ColormapNoisePattern),
              With<tdNoisePattern>(TexturemapNoisePattern, {.type = PatternType::DensityFile})}));
    ResourceTable files;
    doc.CollectMaterialFiles("M", files);
    EXPECT_THAT(files,
                ElementsAre(Pair("a", FileKind::ImageMap), Pair("b", FileKind::ImageMap), Pair("c", FileKind::BumpMap),
                            Pair("d", FileKind::ImageMap), Pair("spiral.df3", FileKind::Density)));
    // The material map "a" stands first, but it is passed over for the image map behind it.
    EXPECT_EQ(doc.GetPicture("M")->fileName, "b");
}

} // namespace

} // namespace zelto::test
