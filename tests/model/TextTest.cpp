/*
 * Turns text into solids and checks their size, volume and normals, first with a font from the
 * POV-Ray include folder and then with a tiny font put together byte by byte. The fixture writes
 * such a font to a file, sets the words and rebuilds the wire. The tiny font is varied to try
 * character maps, broken data and damaged files. Some tests skip fonts and hand outlines straight
 * to the glyph mesh builder, where the volume can be worked out by hand.
 */
#include "MeshMeasures.h"
#include "foundation/files/PovIncludeFolder.h"
#include "model/text/TtfGlyph.h"
#include "model/wires/GlyphWire.h"
#include "support/DamagedCopies.h"
#include "support/TestScene.h"
#include "support/VectorMatchers.h"

namespace zelto::test {
namespace {

using testing::HasSubstr;
using State = TrueType::FontState;

// Writes the high byte first and keeps the low 16 bits of each number, so -50 becomes ff ce.
std::string Words(std::initializer_list<int> words)
{
    std::string bytes;
    for (const int word : words)
        bytes += {static_cast<char>(word >> 8), static_cast<char>(word)};
    return bytes;
}

/// A font of three glyphs: none, a square of half an em for "A", and for "B" two components, the second halved.
struct TinyFont {
    int unitsPerEm = 100;
    // The glyph that the second part of "B" refers to. 1 is "A"; 2 would be "B" within itself, and
    // 3 lies past the last glyph.
    int component = 1;
    std::string characterMap = Words({6, 0, 0, 'A', 2, 1, 2});

    std::string Bytes() const
    {
        const std::string square = Words({1, 0, 0, 50, 50, 3, 0, 0x0903, 0, 0, 50, 0, 0, 50, 0, -50});
        const std::string pair = Words({-1, 0, 0, 0, 0, 0x22, 1, 0, 0x0a, component, 0x3c00, 0x2000});
        const std::string head = Words({1, 0, 0, 0, 0, 0, 0x5f0f, 0x3cf5, 0, unitsPerEm}) + std::string(34, '\0');
        const std::pair<const char*, std::string> tables[] = {
            {"cmap", Words({0, 1, 3, 1, 0, 12}) + characterMap},
            {"head", head},
            {"hhea", std::string(34, '\0') + Words({1})},
            {"hmtx", Words({100, 0, 0, 0})},
            {"kern", Words({0, 1, 0, 20, 1, 1, 0, 0, 0, 1, 1, -25})},
            {"loca", Words({0, 0, 16, 28})},
            {"maxp", Words({1, 0, 3})},
            {"glyf", square + pair},
        };
        std::string directory = Words({1, 0, std::size(tables), 0, 0, 0}), body;
        for (const auto& [tag, bytes] : tables) {
            // A table starts after the 12-byte header, the 16-byte entries and the tables already
            // in the body, so the first of the eight starts at 12 + 128 = 140. The body may grow
            // only after this line. The upper halves of offset and length are written as 0, so the
            // whole font has to stay below 64 KB.
            directory += tag + Words({0, 0, 0, int(12 + 16 * std::size(tables) + body.size()), 0, int(bytes.size())});
            body += bytes;
        }
        return directory + body;
    }
};

struct TextTest : testing::Test, TestScene {
    // Tests that do not call UseFont need this font to be installed.
    TextTest() { text.SetFontFile(FindPovIncludeFolder() + "timrom.ttf"); }

    const MeshData& Set(const std::string& words)
    {
        text.SetText(words);
        return Rebuilt(text);
    }

    // Each call takes a new file name, so nothing remembered under an earlier name can pass for
    // the new font. The name is set first because the writing asks the text for it.
    void UseFont(const std::string& bytes)
    {
        text.SetFontFile(home.File(fmt::format("font{}.ttf", ++fonts)));
        WriteFile(text.GetFontFile(), bytes);
    }

    std::pair<Vector3, Vector3> Box(const std::string& words)
    {
        Set(words);
        std::pair<Vector3, Vector3> box;
        text.GetExtents(box.first, box.second, true);
        return box;
    }

    TrueType& text = Add<TrueType>();
    int fonts = 0;
};

// Holds only for solids between z = 0 and z = 1: three corners add up to exactly 3 when all lie on
// top. The area is signed, so a cap triangle that faces down is subtracted.
double TopCapArea(const MeshData& mesh)
{
    double area = 0;
    for (const WireFace& face : mesh.faces) {
        const auto at = [&](int corner) { return mesh.vertices[face.vertices[corner]]; };
        if (at(0).z + at(1).z + at(2).z == 3)
            area += CrossProduct(at(1) - at(0), at(2) - at(0)).z / 2;
    }
    return area;
}

TEST_F(TextTest, LettersStandWherePovRaySetsThem)
{
    EXPECT_EQ(Set("Text").vertices.size(), 456u);
    EXPECT_THAT(Box("Text").first, IsAt(0, -0.01, 0));
    EXPECT_THAT(Box("Text").second, IsAt(1.793, 0.68, 1));
    // As POV-Ray's max_extent tells the end of the last letter.
    for (const auto& [words, end] :
         {std::pair{"AVATAR", 3.774}, {"G", 0.694}, {"Gr", 1.079}, {"Gr£", 1.571}, {"Gr£n", 2.11}})
        EXPECT_NEAR(Box(words).second.x, end, 1e-5) << words;
    // A no-break space is as wide as a plain one, and a character beyond 16 bits looks like the
    // replacement character.
    EXPECT_EQ(Box("a\u00a0b"), Box("a b"));
    EXPECT_EQ(Box("a\U0001F600"), Box("a\uFFFD"));
    EXPECT_TRUE(Set(" \u00a0").vertices.empty());
}

TEST_F(TextTest, GlyphsAreSolidsThatFaceOutwards)
{
    EXPECT_NEAR(TopCapArea(Set("O")), 0.15313, 5e-4); // of the curves themselves
    for (const char letter : std::string("ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789%&@#")) {
        const MeshData& mesh = Set({letter});
        EXPECT_TRUE(IsWatertight(mesh) && NormalsGoWithFaces(mesh) && SignedVolume(mesh) > 0) << letter;
    }
    // A negative depth swaps top and bottom, and the faces must still look outwards; otherwise the
    // volume would be negative.
    text.SetDepth(-1);
    EXPECT_NEAR(SignedVolume(Set("O")), 0.15313, 5e-4);

    // The hole comes first and runs the other way from the outer square: 9 - 1 = 8. Reversing both
    // outlines must not change this, so the direction alone does not mark a hole.
    TtfGlyph ring{0, 0, 0, {{{1, 1}, {2, 1}, {2, 2}, {1, 2}}, {{0, 0}, {0, 3}, {3, 3}, {3, 0}}}};
    EXPECT_NEAR(SignedVolume(BuildGlyphMesh(ring, 1)), 8, 1e-9);
    std::ranges::for_each(ring.contours, std::ranges::reverse);
    EXPECT_NEAR(SignedVolume(BuildGlyphMesh(ring, 1)), 8, 1e-9);
}

TEST_F(TextTest, AStrokeThatIsThinnerThanItsControlPointsTellHasAFace)
{
    TtfGlyph ring{0, 0, 0, {{}, {}}};
    // None of the points is on its curve. The sides of the outer octagon come as near as
    // cos(22.5°) = 0.924 to the centre, so the inner control points at 0.95 stick out through
    // them. The curves stay apart, the outer at about 0.924 to 0.927 and the inner at 0.95 times
    // that.
    for (int point = 0; point < 8; ++point) {
        const double angle = point * kPi / 4, inner = angle + kPi / 8;
        ring.contours[0].push_back({std::cos(angle), std::sin(angle), false});
        ring.contours[1].push_back({0.95 * std::cos(inner), 0.95 * std::sin(inner), false});
    }
    std::ranges::reverse(ring.contours[1]);
    const MeshData mesh = BuildGlyphMesh(ring, 1);
    EXPECT_TRUE(IsWatertight(mesh));
    EXPECT_NEAR(SignedVolume(mesh), 0.262, 0.003);
}

TEST_F(TextTest, LettersWhoseOutlinesMeetAreSolidsToo)
{
    // Boxes used as holes run the same way round as the outer ones, so only the nesting tells them
    // apart.
    const auto box = [](double x, double y, double width, double height) -> TtfContour {
        return {{x, y}, {x + width, y}, {x + width, y + height}, {x, y + height}};
    };
    std::vector<TtfContour> sieve{box(0, 0, 31, 31)};
    // Holes of size 1 stand at odd coordinates with bars of width 1 between them; hole 16, for
    // instance, starts at (3, 3).
    for (int hole = 0; hole < 15 * 15; ++hole)
        sieve.push_back(box(hole % 15 * 2 + 1, hole / 15 * 2 + 1, 1, 1));
    const struct {
        const char* what;
        std::vector<TtfContour> contours;
        double volume; // of what an odd number of outlines encloses
    } cases[] = {
        {"crossing strokes", {box(0, 1, 3, 1), box(1, 0, 1, 3)}, 4},
        {"a stroke on a ring", {box(0, 0, 4, 4), box(1, 1, 2, 2), box(2, 2, 4, 1)}, 14},
        {"an outline in another that runs alike", {box(0, 0, 4, 4), box(1, 1, 2, 2)}, 12},
        {"a part of a side in common", {box(0, 0, 4, 4), box(4, 1, 1, 2)}, 18},
        {"a loop in a stroke", {{{0, 0}, {4, 0}, {4, 3}, {1, 3}, {1, 1}, {2, 1}, {2, 4}, {0, 4}}}, 12},
        {"holes in a row", {box(0, 0, 9, 9), box(1, 1, 7, 1), box(1, 3, 7, 1), box(1, 5, 7, 1), box(1, 7, 7, 1)}, 53},
        {"rows of holes that hide each other", sieve, 31 * 31 - 15 * 15},
        {"a hole whose nearest corner lies behind its side",
         {{{0, 0}, {10, 0}, {10, 10}, {0, 10}, {0, 5}}, {{1, 1}, {1, 9}, {3, 9}, {3, 8}, {1.2, 5}, {3, 2}, {3, 1}}},
         89.4},
    };
    for (const auto& [what, contours, volume] : cases) {
        const MeshData mesh = BuildGlyphMesh({0, 0, 0, contours}, 1);
        EXPECT_TRUE(IsWatertight(mesh)) << what;
        EXPECT_NEAR(SignedVolume(mesh), volume, 1e-5) << what;
        // At depth 1 the cap area equals the volume. Checking both also catches cap triangles that
        // overlap or face the wrong way.
        EXPECT_NEAR(TopCapArea(mesh), volume, 1e-5) << what;
    }
}

TEST_F(TextTest, AGlyphOfVeryManyCurvesGetsFewerLinesForEach)
{
    TtfGlyph glyph;
    // Leaves of size 2 stand 3 apart, 150 to a row, so none touch and each has the same curves.
    for (int leaf = 0; leaf < 20'000; ++leaf) {
        const double x = leaf % 150 * 3, y = leaf / 150 * 3;
        glyph.contours.push_back({{x, y, false}, {x + 2, y, false}, {x, y + 2, false}});
    }
    const size_t facesOfAll = BuildGlyphMesh(glyph, 1).faces.size();
    // One leaf alone shows the usual fineness. At that fineness the whole would have 20,000 times
    // its faces; less than a quarter of that is asked for.
    glyph.contours.resize(1);
    EXPECT_LT(facesOfAll, 20'000 * BuildGlyphMesh(glyph, 1).faces.size() / 4);
}

TEST_F(TextTest, ReadsComponentsKerningAndEveryKindOfCharacterMap)
{
    std::string byteMap = Words({0, 0, 0}) + std::string(256, '\0');
    // The byte for "A" follows a header of 6 bytes, and the replacement sets "A" to glyph 1 and
    // "B" to glyph 2.
    byteMap.replace(6 + 'A', 2, "\1\2");
    // Here the letters stand at 0xf041 and 0xf042, "A" and "B" raised by 0xf000, and must be found
    // under their plain codes.
    const std::string symbolMap = Words({4, 0, 0, 4, 0, 0, 0, 0xf042, 0xffff, 0, 0xf041, 0xffff, 0, 1, 4, 0, 1, 2});
    for (const std::string& map : {TinyFont().characterMap, byteMap, symbolMap}) {
        UseFont(TinyFont{.characterMap = map}.Bytes());
        // The previous round left an offset behind.
        text.SetOffset({});
        EXPECT_THAT(Box("B").second, IsAt(0.85, 0.5, 1));
        // The square of half an em and its halved copy measure 0.5 * 0.5 and 0.25 * 0.25.
        EXPECT_NEAR(SignedVolume(Set("B")), 0.25 + 0.0625, 1e-9);
        text.SetOffset({1, 2, 3});
        // The second "A" starts at 1 for its advance, less 0.25 for kerning, plus 1 for the
        // offset, and is 0.5 wide: 2.25. In y it is 2 + 0.5, and the z of the offset has no
        // effect.
        EXPECT_THAT(Box("AA").second, IsAt(2.25, 2.5, 1));
    }
}

TEST_F(TextTest, ABadFontGivesOneReportAndNoWire)
{
    const std::string good = TinyFont().Bytes();
    const std::pair<std::string, const char*> cases[] = {
        {"", "Error reading TrueType font file at line"},
        {good.substr(0, good.size() - 1), "Error reading TrueType font file at line"},
        {good.substr(0, 14), "table tag"},
        {std::string(2000, 'x'), "Invalid TrueType font headers"},
        {std::string(good).replace(good.find("\x5f\x0f"), 1, "x"), "Bad magic number (0x780F3CF5)"},
        {TinyFont{.unitsPerEm = 0}.Bytes(), "Invalid TrueType font data"},
        {TinyFont{.component = 2}.Bytes(), "Invalid TrueType font data"},
        {TinyFont{.component = 3}.Bytes(), "Invalid TrueType font data"},
    };
    for (const auto& [bytes, report] : cases) {
        UseFont(bytes);
        testing::internal::CaptureStderr();
        // Two different texts are built from the same bad font, yet only one line may be reported.
        // Both contain "B", without which the wrong components would not be reached.
        Set("AB");
        EXPECT_TRUE(Set("ABB").vertices.empty());
        const std::string said = testing::internal::GetCapturedStderr();
        EXPECT_THAT(said, HasSubstr(report));
        EXPECT_EQ(std::ranges::count(said, '\n'), 1) << said;
        EXPECT_EQ(text.GetFontState(), State::Unreadable);
    }

    for (const auto& [file, state] :
         {std::pair{home.Path(), State::Unreadable}, {"unheard.ttf", State::Missing}, {"", State::Unnamed}}) {
        text.SetFontFile(file);
        EXPECT_TRUE(Set("A").vertices.empty());
        EXPECT_EQ(text.GetFontState(), state);
    }
}

TEST_F(TextTest, NoDamageToAFontIsFatal)
{
    int readable = 0;
    testing::internal::CaptureStderr();
    ForEachDamagedCopy(TinyFont().Bytes(), [&](const std::string& bytes) {
        UseFont(bytes);
        // "C" is not in the font, so damaged copies are also tried with a letter that has no glyph
        // of its own.
        readable += !Set("AB C").vertices.empty();
    });
    testing::internal::GetCapturedStderr();
    // Shows that some copies got as far as a mesh; if all were refused early, little of the reader
    // would have been tried.
    EXPECT_GT(readable, 0);
}

TEST_F(TextTest, EqualTextsShareAWireUntilTheFontChanges)
{
    UseFont(TinyFont().Bytes());
    Set("A");
    const auto copy = text.Copy();
    copy->InitWire();
    // The same revision shows that the copy took over the wire instead of building its own.
    EXPECT_EQ(copy->GetCurrentWire().GetRevision(), text.GetCurrentWire().GetRevision());

    // The same file now has 50 units to the em, so the square of 50 fills a whole em. The extra
    // bytes change the file size, which tells the fonts apart even if both writes get the same
    // file time.
    WriteFile(text.GetFontFile(), TinyFont{.unitsPerEm = 50}.Bytes() + "longer");
    EXPECT_THAT(Box("A").second, IsAt(1, 1, 1));

    ResourceTable resources;
    text.CollectResources(resources);
    EXPECT_THAT(resources, testing::ElementsAre(testing::Pair(text.GetFontFile(), FileKind::TrueTypeFont)));
}

} // namespace
} // namespace zelto::test
