// A height field's wire against the heights that the installed povray finds in the same image.

#include "foundation/files/Stream.h"
#include "imaging/HeightImage.h"
#include "imaging/dib/PackedDIB.h"
#include "support/DamagedCopies.h"
#include "support/RunPovray.h"
#include "support/TestScene.h"

#include <fmt/format.h>
#include <gtest/gtest.h>

namespace zelto::test {
namespace {

/// All are 5 x 4 pixels, and no two rows or columns are alike.
constexpr std::pair<const char*, const char*> kImages[] = {
    {"png", "grey4.png"},    {"png", "grey8.png"},    {"png", "grey16.png"},       {"png", "grey-alpha-interlaced.png"},
    {"png", "palette4.png"}, {"png", "rgb8.png"},     {"png", "rgba16.png"},       {"jpeg", "grey.jpeg"},
    {"bmp", "rgb8.bmp"},     {"bmp", "palette4.bmp"}, {"bmp", "palette4-os2.bmp"}, {"bmp", "palette4-packed.bmp"},
    {"bmp", "palette1.bmp"}, {"tga", "palette8.tga"}};

// Each image is loaded into a height field here and also named in a POV-Ray script. The script
// traces rays down onto its own field and writes the heights that it finds to a file, in the order
// in which the expected ones are gathered.
TEST(Terrain, TheWireHasTheHeightsThatPovRayFinds)
{
    TestScene scene;
    std::string script = "#version 3.5;\n#fopen Out \"heights.txt\" write\n";
    std::vector<std::pair<std::string, double>> shown;
    for (const auto& [type, name] : kImages) {
        WriteFile(scene.home.File(name), ReadFile(DataFile(std::string("terrain/") + name)));
        HeightField& field = scene.Add<HeightField>();
        field.SetImageFile(scene.home.File(name));
        field.SetStep(1);
        ASSERT_TRUE(field.LoadImage()) << name;
        field.InitWire();

        script += fmt::format("#declare Field = height_field {{ {} \"{}\" }}\n", type, name);
        for (const int sample : {6, 8, 12}) {
            // The wire spans -1 to 1 and POV-Ray's height field 0 to 1, so a coordinate of 0.2
            // becomes 0.6.
            const Vector3 point = (field.GetCurrentWire().GetMesh().vertices[sample] + Vector3(1)) / 2;
            shown.emplace_back(name, point.z);
            // POV-Ray's height runs along y, so the wire's y goes into the third coordinate. The
            // small, unequal offsets keep the ray from falling exactly on a vertex or a diagonal
            // between triangles.
            script += fmt::format("#write (Out, str(trace(Field, <{}, 2, {}>, -y).y, 0, 6), \" \")\n", point.x + 1e-5,
                                  point.y + 2e-5);
        }
    }
    WriteFile(scene.home.File("probe.pov"), script + "#fclose Out\n");
    // The script does its work while it is parsed, so one pixel and no picture file are enough.
    RunPovray(scene.home.Path(), {"+Iprobe.pov", "-F", "+W1", "+H1"});

    // A space follows every number, and without the trimming the last one would yield an extra,
    // empty entry.
    const QStringList found = QString::fromStdString(ReadFile(scene.home.File("heights.txt"))).trimmed().split(' ');
    // The 14 images with 3 samples each give 42 heights. A different count has to stop the test
    // before the loop indexes the list.
    ASSERT_EQ(found.size(), std::ssize(shown));
    for (int index = 0; const auto& [name, height] : shown) {
        // POV-Ray widens 4 bits a little short of the whole range.
        EXPECT_NEAR(height, found[index++].toDouble(), name == "grey4.png" ? 0.01 : 0.0002) << name;
    }
}

TEST(Terrain, ABMPFileThatPovRayRefusesGivesNoHeights)
{
    const struct {
        DibHeader header;
        bool isTaken;
    } cases[] = {{{.width = 1, .height = 1, .bitCount = 32}, true},
                 {{.width = 1, .height = -1, .bitCount = 32}, false},
                 {{.width = 1, .height = 1, .bitCount = 16}, false},
                 {{.width = 1, .height = 1, .bitCount = 32, .compression = DibHeader::kBitFields}, false}};
    TempFolder folder;
    const std::string path = folder.File("a.bmp");
    for (const auto& [header, isTaken] : cases) {
        Stream stream;
        ASSERT_TRUE(stream.Open(path, StreamMode::WriteBinary));
        DibFileHeader{}.Write(stream);
        header.Write(stream);
        // With kBitFields these are three colour masks and a pixel. In the other cases pixel data
        // starts at the first value, and the rest is surplus.
        for (const uint32_t maskOrPixel : {0xFF0000, 0x00FF00, 0x0000FF, 0})
            stream.WriteLong(maskOrPixel);
        // The file has to be closed before it is loaded, so that everything written is in it.
        ASSERT_TRUE(stream.Close());
        EXPECT_EQ(LoadHeightImage(path).has_value(), isTaken) << header.height << ' ' << header.bitCount;
    }
}

TEST(Terrain, ADamagedImageGivesAWholeWireOrNone)
{
    TestScene scene;
    HeightField& field = scene.Add<HeightField>();
    field.SetStep(HeightField::kMaxStep);
    for (const std::string name : {"grey-alpha-interlaced.png", "palette4.png", "grey.jpeg", "palette4-packed.bmp"}) {
        field.SetImageFile(scene.home.File(name));
        ForEachDamagedCopy(ReadFile(DataFile("terrain/" + name)), [&](const std::string& bytes) {
            WriteFile(scene.home.File(name), bytes);
            // The same field serves all copies. When loading fails, InitWire must therefore leave
            // no faces from an earlier copy that did load.
            const bool loaded = field.LoadImage();
            field.InitWire();
            ASSERT_EQ(field.GetCurrentWire().GetMesh().faces.empty(), !loaded);
        });
    }
}

} // namespace
} // namespace zelto::test
