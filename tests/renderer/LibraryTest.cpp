/*
 * Examines the built library and the example programs from outside, by running them or binary
 * tools in a shell and reading what they print or write. The symbol tests compare the library with
 * its header and its dependencies, and the picture tests look at pixels of PPM files.
 */
#include "support/TestFiles.h"

#include <gmock/gmock.h>

#include <cstdio>
#include <regex>
#include <set>
#include <sstream>

using namespace zelto::test;

namespace {

// Catches standard output only. A failing command marks the test as failed, but whatever it
// printed is still returned. Callers quote their own paths.
std::string OutputOf(const std::string& command)
{
    const TempFolder folder;
    EXPECT_EQ(std::system((command + " >'" + folder.File("out") + "'").c_str()), 0) << command;
    return ReadFile(folder.File("out"));
}

TEST(Library, ExportsWhatItsHeaderDeclaresAndNothingElse)
{
    std::set<std::string> declared, exported;
    std::istringstream header(ReadFile(VEXTRAL_HEADER));
    // Takes the name from a line that starts with a one-word type, such as "int Name(int a".
    // Indented lines and empty parameter lists do not match.
    const std::regex declaration(R"(^\w+\** (\w+)\(\w)");
    std::smatch match;
    for (std::string line; std::getline(header, line);)
        if (std::regex_search(line, match, declaration))
            declared.insert(match[1]);

    std::istringstream symbols(OutputOf("nm -D --defined-only -j '" + BuildFile("lib/libVextral2.so") + "'"));
    for (std::string name; symbols >> name;)
        if (!name.starts_with("__")) // the sanitizers'
            exported.insert(name);

#ifdef VEXTRAL_HAS_JAVA // a test in Java holds these against the class
    // These names have to leave the set first, because the comparison below accepts nothing beyond
    // the header.
    EXPECT_EQ(std::erase_if(exported, [](auto& name) { return name.starts_with("Java_Vextral_VextralIF_"); }), 246u);
#endif
    // The comparison alone would not notice a function that vanished from both the header and the
    // library. Whoever adds or removes one must adapt this count.
    EXPECT_EQ(declared.size(), 280u);
    EXPECT_THAT(exported, testing::ContainerEq(declared));
}

TEST(Library, LinksNeitherGraphicsNorJava)
{
    const std::string needs = OutputOf("readelf -d '" + BuildFile("lib/libVextral2.so") + "'");
    EXPECT_THAT(needs, testing::HasSubstr("libstdc++"));
    // The brackets are part of what readelf prints, so the name must match in full.
    EXPECT_THAT(needs, testing::HasSubstr("[libVextral2.so.2]"));
    EXPECT_THAT(needs, testing::Not(testing::ContainsRegex("lib(OpenGL|GL|EGL|jvm)")));
}

TEST(Library, PolygonExampleShowsItsRedRingInAllFourPictures)
{
    const TempFolder folder;
    OutputOf("'" + BuildFile("bin/vextral_polygons") + "' '" + folder.File("a.ppm") + "' 160");
    const std::string rgb = ReadFile(folder.File("a.ppm")).substr(std::string("P6\n160 90\n255\n").size());
    ASSERT_EQ(rgb.size(), 160u * 90 * 3);
    int red[2][2] = {};
    // Counts reddish pixels in the left 30 columns of each quarter. Pixel 8100 is row 50, column
    // 100, so it belongs to red[1][1], and its column within the quarter is 20.
    for (size_t i = 0; i < 160 * 90; ++i)
        red[i / 160 / 45][i % 160 / 80] += uint8_t(rgb[3 * i]) > 2 * uint8_t(rgb[3 * i + 2]) && i % 80 < 30;
    EXPECT_THAT(red, testing::Each(testing::Each(testing::Gt(100))));
}

TEST(Library, ExampleProgramInCWritesItsPicture)
{
    const TempFolder folder;
    OutputOf("'" + BuildFile("bin/vextral_example") + "' '" + folder.File("a.ppm") + "' 32");
    const std::string picture = ReadFile(folder.File("a.ppm")), head = "P6\n32 18\n255\n";
    // Stops the test before a short file could be read past its end.
    ASSERT_EQ(picture.size(), head.size() + 32 * 18 * 3);
    // Rows are stored one after the other with three bytes per pixel. The cast matters because a
    // plain char may be negative from 128 on.
    const auto channel = [&](int x, int y, int i) { return int(uint8_t(picture[head.size() + 3 * (32 * y + x) + i])); };
    EXPECT_GT(channel(0, 0, 2), channel(0, 0, 0)) << "the sky is blue";
    EXPECT_GT(channel(7, 8, 0), 2 * channel(7, 8, 2)) << "the left ball is red";
}

TEST(Library, ShapesExampleShowsEveryShape)
{
    const TempFolder folder;
    const std::string said = OutputOf("'" + BuildFile("bin/vextral_shapes") + "' '" + folder.File("a.ppm") + "' 64");
    EXPECT_THAT(said, testing::HasSubstr("20 of 20 shapes are in the picture"));
    EXPECT_EQ(ReadFile(folder.File("a.ppm")).size(), std::string("P6\n64 36\n255\n").size() + 64 * 36 * 3);
}

} // namespace
