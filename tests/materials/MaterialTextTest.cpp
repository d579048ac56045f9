/*
 * Checks the POV-Ray text that material trees are exported as, mostly against exact strings and
 * once by letting POV-Ray render it. Small trees are built in place, and TextOf puts one into a
 * document and asks for its text by name; ExportItemPOVToString and CTextStream are used directly
 * where line ends or repeated writes matter. Text from TextOf ends its lines with \n and the other
 * two with \r\n, so an expected string can't be moved from one to the other unchanged. The last
 * tests cover helpers for names, plain text, outlines and file lookup.
 */
#include "Trees.h"
#include "foundation/UserInterface.h"
#include "foundation/files/FileSelector.h"
#include "foundation/settings/GlobalState.h"
#include "imaging/ImageFile.h"
#include "imaging/color/ColorMap.h"
#include "materials/MaterialUtilities.h"
#include "materials/nodes/structure/tdLayeredTexture.h"
#include "materials/nodes/structure/tdMaterial.h"
#include "materials/text/CTextStream.h"
#include "support/RunPovray.h"
#include "support/TestFiles.h"

namespace zelto::test {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::Not;

// The document lives for this one call, while the tree stays with the caller, who can change a
// node and call again to see the effect. The name is read from the node because the document finds
// the material by it.
std::string TextOf(const TreeItemPtr& item, const ExportContext& context = {})
{
    CTextureDoc doc;
    doc.GetModel().AddTopItem(item);
    return doc.WriteMaterialPOV(GetItemNode(*item).GetName(), context);
}

// Each call builds a new tree, so a coat that has been exported can be compared with one that has
// not. The fourth component of the second color, 0.5, is the filter and turns its text into rgbf.
TreeItemPtr Coat()
{
    return Node(Material, "Coat", {Node(LayeredTexture, "", {Texture({1, 0, 0}), Texture({0, 0, 1, 0.5})})});
}

TEST(MaterialText, APlainMaterial)
{
    // No ambient is given here, yet the expected finish contains ambient 0.1.
    const TreeItemPtr gold = MakePlainMaterial("Gold", {.color = {1, 0.8, 0.2}, .finish = {.phong = 0.9}});
    EXPECT_EQ(TextOf(gold), "\n\n#declare Gold = \n   material  // Gold\n   {   \n      texture\n      {      \n"
                            "         pigment\n         {\n            color rgb <1.0, 0.8, 0.2>\n         }      \n"
                            "         finish\n         {\n            ambient 0.1\n            phong 0.9\n         }\n"
                            "      }\n   }\n");
    EXPECT_THAT(ExportItemPOVToString(*gold), testing::StartsWith("\r\n\r\n#declare Gold = \r\n"));

    // With mesh2 on, the material block is left out and the texture directly follows the equals
    // sign.
    As<tdMaterial>(*gold).mesh2 = true;
    EXPECT_THAT(TextOf(gold), testing::StartsWith("\n\n#declare Gold = \n      texture\n"));
    // An empty #declare is a syntax error in POV-Ray, so a material without children still has to
    // write a texture.
    gold->ReleaseAll();
    EXPECT_THAT(TextOf(gold), testing::StartsWith("\n\n#declare Gold = \n      texture\n"))
        << "it must declare something";
}

TEST(MaterialText, LayersAreDeclaredFirstUnderANameThatDoesNotStick)
{
    const TreeItemPtr coat = Coat();
    // The layered texture has no name and gets one for the export. If that name or its number
    // stayed behind, the second run would give other text.
    for (int run = 0; run < 2; ++run)
        EXPECT_EQ(TextOf(coat),
                  "\n\n#declare _auto_name_no_1_ = \n   texture\n   {   \n      pigment\n      {\n"
                  "         color rgb <1.0, 0.0, 0.0>\n      }\n   }\n   texture\n   {   \n      pigment\n      {\n"
                  "         color rgbf <0.0, 0.0, 1.0, 0.5>\n      }\n   }\n\n#declare Coat = \n"
                  "   material  // Coat\n   {   \n      texture { _auto_name_no_1_ }\n   }\n");
    EXPECT_TRUE(coat->Equals(*Coat()));
}

TEST(MaterialText, LayersAreNeverWrittenInPlace)
{
    const TreeItemPtr layers = Node(LayeredTexture), material = Node(Material);
    auto& node = As<tdLayeredTexture>(*layers);
    // Every call opens its own stream and returns what that call alone wrote, while the node keeps
    // its export state from one call to the next.
    const auto write = [&] {
        CTextStream out;
        out.OpenMemoryWrite();
        node.ExportLayered(out, 1, GetItemNode(*material), ExportPass::Writing);
        return std::string(out.GetBuffer());
    };
    node.BeginExport("L", {});
    EXPECT_EQ(write(), "") << "nothing uses them yet";
    material->AddChild(layers);
    // The empty write above did not use up the declaration: now that the material holds the
    // layers, it comes first, and the next write merely refers to L.
    EXPECT_THAT(write(), testing::StartsWith("\r\n\r\n#declare L = \r\n      texture\r\n"));
    EXPECT_EQ(write(), "   texture { L }");
}

// The diffuse value has a digit too many for the text and must come out as 0.6. Switches without
// an amount, such as metallicOn, leave the amount at its default, which is written as metallic
// 0.0.
const FinishValues kEverything{.diffuse = 0.6000001,
                               .brilliance = 2,
                               .phong = 0.5,
                               .phongSize = 20,
                               .specular = 0.25,
                               .roughness = 0.01,
                               .metallicOn = true,
                               .reflectionOn = true,
                               .reflectionMaximum = 0.1,
                               .conserveEnergy = true,
                               .iridescenceOn = true,
                               .iridescenceAmount = 0.01,
                               .crand = 0.01};

TEST(MaterialText, AFinishWithEverything)
{
    const TreeItemPtr finish = Node(Finish, "F");
    As<tdFinish>(*finish).values = kEverything;
    // The raw string begins right behind its parenthesis, so the two line breaks before #declare
    // belong to the expected text, as does the space after the equals sign. Trimming trailing
    // spaces would break the comparison.
    EXPECT_EQ(TextOf(finish), R"(

#declare F = 
   finish  // F
   {
      ambient 0.1
      diffuse 0.6
      brilliance 2.0
      phong 0.5
      phong_size 20.0
      specular 0.25
      roughness 0.01
      metallic 0.0
      crand 0.01
      conserve_energy
      reflection
      {
         0.0 , 0.1
         fresnel  off
         falloff  1.0
         exponent 1.0
         metallic 0.0
      }
      irid
      {
         0.01
         thickness 0.5
         turbulence <1.0, 1.0, 1.0>
      }
   }
)");
    // conserveEnergy is still on here, but its keyword is written only together with a reflection.
    As<tdFinish>(*finish).values.reflectionOn = false;
    EXPECT_THAT(TextOf(finish), Not(HasSubstr("conserve_energy")));
}

TEST(MaterialText, Colors)
{
    // Components are red, green, blue, filter and transmit, and the keyword names those that are
    // in use: filter 0 with transmit 0.25 gives rgbt and four numbers. An ambient of 0.1 in all
    // three channels leaves the declaration empty, and 0.2 in all three shrinks to one number.
    const std::tuple<NodeKind, RgbftColor, std::string> cases[] = {
        {SolidColor, {1, 1, 0.1234567, 0, 0.25}, "   color rgbt <1.0, 1.0, 0.123457, 0.25>  // C"},
        {QuickColor, {1, 0, 0, 0.3, 0.25}, "   quick_color rgbft <1.0, 0.0, 0.0, 0.3, 0.25>  // C"},
        {ScatteringColor, {0.2, 0.2, 0.2}, "    rgb <0.2, 0.2, 0.2>  // C"},
        {AmbientColor, {0.1, 0.1, 0.1}, ""},
        {AmbientColor, {0.2, 0.2, 0.2}, "   ambient 0.2"},
        {ReflectionColor, {0.1, 0.2, 0.3}, "   reflection rgb <0.1, 0.2, 0.3>  // C"},
    };
    for (const auto& [kind, color, text] : cases)
        EXPECT_EQ(TextOf(ColorNode(color, kind, "C")), "\n\n#declare C = \n" + text + "\n");
}

TEST(MaterialText, NamesCannotBreakOut)
{
    // wood is a keyword of POV-Ray and can't be declared, hence the underscore.
    EXPECT_THAT(TextOf(Node(Material, "wood")), HasSubstr("#declare wood_ = "));
    // The line break becomes a space. Otherwise the comment would end there and #error would run
    // as a directive. Format signs such as %s and {} have to pass through unchanged.
    EXPECT_THAT(TextOf(Node(Material, "a%s{}\n#error")), HasSubstr("material  // a%s{} #error\n"));
    // The function in the context has the last word on the declared name.
    EXPECT_THAT(TextOf(Node(Material, "A"), {[](const CTexData& node) { return node.GetName() + "_2"; }}),
                HasSubstr("#declare A_2 = "));
}

TEST(MaterialText, AColorMap)
{
    CTextStream out;
    out.OpenMemoryWrite();
    // With the last argument left at its default, the map runs from black at 0 to white at 1, with
    // zero filter and transmit written out.
    WriteColorMapText(out, 1, GetItemNode(*Node(Pigment, "P")), {});
    EXPECT_EQ(out.GetBuffer(), "   color_map  // P\r\n   {\r\n      [ 0.0  rgbft <0.0, 0.0, 0.0, 0.0, 0.0> ]\r\n"
                               "      [ 1.0  rgbft <1.0, 1.0, 1.0, 0.0, 0.0> ]\r\n   }");
}

/// Red materials of every build, one ball each.
TEST(MaterialText, PovRayRendersThemAllRed)
{
    const RgbftColor red{1, 0, 0};
    const auto material = [](const char* name, const std::vector<TreeItemPtr>& parts) {
        return Node(Material, name, {Node(StandardTexture, "", parts)});
    };
    const TreeItemPtr color = ColorNode(red, SolidColor, "shared color");
    // POV-Ray uses quick_color only at low quality settings, so the green must not show.
    const TreeItemPtr pigment = Node(Pigment, "", {color, ColorNode({0, 1, 0}, QuickColor)});
    const TreeItemPtr ambient = ColorNode({0.5, 0.4, 0.4}, AmbientColor);
    const TreeItemPtr finish = Node(Finish, "finish", {ambient, ColorNode({0.1, 0, 0}, ReflectionColor)});
    const TreeItemPtr texture = Texture(red, "1st layer");
    const TreeItemPtr layers = Node(LayeredTexture, "", {texture, texture});
    const TreeItemPtr interior = Node(Interior, "", {ColorNode(red, FadeColor)});
    // Two textures share a name but not their looks: the upper one is fully transparent. If F or G
    // took one for the other, its red would be lost.
    const TreeItemPtr twinBelow = Texture(red, "Twin"), twinAbove = Texture({0, 0, 1, 0, 1}, "Twin");

    // Several nodes occur under more than one material, and all texts end up in one scene, so
    // repeated declarations must not disturb each other. The names red, sphere and t are reserved
    // words of POV-Ray.
    const std::vector<TreeItemPtr> materials{
        MakePlainMaterial("red", {.color = red, .finish = kEverything}),
        MakePlainMaterial(
            "Größe\n1", {.color = {1, 0, 0, 0.2}, .interior = InteriorValues{1.5, true, 1, true, 5, 2, true, 1.01, 3}}),
        material("sphere", {pigment, finish}),
        material("t", {pigment, finish}),
        material("B", {Node(Pigment, "", {color}), Node(Finish, "", {ambient})}),
        Node(Material, "C", {layers, interior}),
        Node(Material, "D", {layers, interior}),
        Node(Material, "E", {texture}),
        Node(Material, "F", {Node(LayeredTexture, "", {twinBelow, twinAbove, twinAbove})}),
        Node(Material, "G", {twinBelow}),
    };

    const int count = int(materials.size());
    std::string scene = fmt::format("#version 3.5; camera {{ orthographic location -9*z right {}*x up y }}\n"
                                    "light_source {{ -99*z rgb 1 }}\n",
                                    count);
    for (int i = 0; i < count; ++i) {
        const std::string text = ExportItemPOVToString(*materials[i]);
        // The material is declared last, after the parts it refers to, so the last #declare is the
        // one to use. Its name is taken from the text, nine characters further on, because the
        // export may have altered it.
        const size_t name = text.rfind("#declare ") + 9;
        // Each ball has one unit of width: with ten balls the centers run from -4.5 to 4.5, and
        // the radius of 0.45 leaves a gap between neighbors.
        scene += text + fmt::format("sphere {{ {}*x, 0.45 material {{ {} }} }}\n", i + 0.5 - count / 2.0,
                                    text.substr(name, text.find(' ', name) - name));
    }
    const TempFolder folder;
    WriteFile(folder.File("balls.pov"), scene);

    RunPovray(folder.Path(), {"+Iballs.pov", QString("+W%1").arg(count * 16), "+H16", "+FN"});

    const auto picture = LoadImageFile(folder.File("balls.png"));
    ASSERT_TRUE(picture);
    for (int i = 0; i < count; ++i) {
        int r = 0, g = 0, b = 0;
        // Sixteen pixels belong to each ball. Pixel 4 lies left of the middle at 8, where the
        // light behind the camera puts its highlight.
        picture->GetPixelRGB(i * 16 + 4, 8, r, g, b);
        // A missing ball fails too, since the black background has no red that could lead by 50.
        EXPECT_GT(r, std::max(g, b) + 50) << GetItemNode(*materials[i]).GetName();
    }
}

TEST(MaterialUtilities, KnowNamesAndTexts)
{
    EXPECT_EQ(ImageTypeFromFileName("a.JPG"), 7);
    EXPECT_EQ(ImageTypeFromFileName("a.jpeg"), 6);
    EXPECT_EQ(PatternTypeFromName("Density_File"), 25);
    EXPECT_EQ(PatternTypeFromName("spiral"), -1);
    // The whole text is trimmed before it is split: "a, b,," remains, which keeps the space before
    // b and yields two empty parts. A blank text has no parts at all.
    EXPECT_THAT(SplitText(" a, b,, ", ","), ElementsAre("a", " b", "", ""));
    EXPECT_THAT(SplitText(" ", ","), testing::IsEmpty());
    // \n, \r and \r\n each become one \r\n, and white space at both ends goes.
    EXPECT_EQ(NormalizeLineEnds("\na\nb\rc\r\nd "), "a\r\nb\r\nc\r\nd");
    EXPECT_EQ(ChangeFileExtension("x.y/a.b", ".png"), "x.y/a.png");

    // The search descends through roots but stops at a material, so the nested one is not listed.
    const TreeItemPtr inner = Node(Material, "found", {Node(Material, "nested")});
    EXPECT_THAT(CollectMaterials(*Node(Root, "", {Node(Root, "", {inner})})), ElementsAre(inner.get()));
}

TEST(MaterialUtilities, OutlinesAreAsFineAsSpheres)
{
    GlobalState state;
    state.WireframeDivs[WireDivs::Sphere] = 24;
    EXPECT_EQ(GetWireResolution(state), 24);
}

TEST(MaterialUtilities, ANodeLooksForItsFileAmongThoseOfItsKind)
{
    UserInterface user;
    const TempFolder folder;
    const GlobalState state{};
    FileSelector files(state, user);
    const std::pair<NodeKind, int> cases[] = {
        {Materialmap, FileKind::ImageMap}, {Bumpmap, FileKind::BumpMap}, {DensityNoisePattern, FileKind::Density}};
    for (const auto& [node, fileKind] : cases) {
        const std::string place = folder.File("maps/" + std::to_string(fileKind));
        ASSERT_TRUE(CreateFolderPath(place));
        WriteFile(place + "/a", "");
        // Every folder holds a file of the same name, so the result shows which kind's search path
        // was used.
        files.GetType(fileKind)->searchPath = place;
        EXPECT_EQ(ResolveNodeFileName(ResolveAlongSearchPaths(files), node, "a"), place + "/a");
    }
    // A finish has no kind of file, so nothing is found although three folders contain "a".
    EXPECT_EQ(ResolveNodeFileName(ResolveAlongSearchPaths(files), Finish, "a"), "");
}

} // namespace
} // namespace zelto::test
