/*
 * Saves a scene with a small preview picture, keeps the bytes in front of the "SETT" mark and
 * reads the picture back from them, whole and damaged. It then tries names that lead to no scene
 * file.
 */
#include "model/file/ScenePreview.h"
#include "foundation/files/Stream.h"
#include "imaging/CPixelBitmap.h"
#include "model/file/SceneFile.h"
#include "support/DamagedCopies.h"
#include "support/TestFiles.h"
#include "support/TestScene.h"

#include <gtest/gtest.h>
#include <sys/stat.h>

namespace zelto::test {
namespace {

TEST(ScenePreview, ComesFromTheBeginningOfASceneFileAndFromNoOtherFile)
{
    CPixelBitmap picture(2, 1, 24);
    picture.SetPixelRGB(1, 0, 10, 20, 30);
    Stream section, file;
    section.OpenDefault(StreamMode::WriteBinary);
    picture.SaveStored(section);
    section.Close();
    SceneExtras extras;
    extras.preview.assign(section.GetBuffer().begin(), section.GetBuffer().end());
    const TestScene scene;
    SaveScene(file, scene.doc, extras);
    const std::string beginning(file.GetBuffer().substr(0, file.GetBuffer().find("SETT")));

    const TempFolder folder;
    const auto lastPixelsBlue = [&](const std::string& bytes) {
        WriteFile(folder.File("a.mdl"), bytes);
        // The -1 stays when no picture is read, since a colour part cannot be negative.
        int red = 0, green = 0, blue = -1;
        if (const auto read = ReadScenePreview(folder.File("a.mdl")))
            read->GetPixelRGB(read->Width() - 1, read->Height() - 1, red, green, blue);
        return blue;
    };
    EXPECT_EQ(lastPixelsBlue(beginning), 30);
    // A copy of the same length may carry a changed colour, so its result is left open; a copy of
    // another length must give no picture.
    ForEachDamagedCopy(beginning, [&](const std::string& bytes) {
        EXPECT_TRUE(lastPixelsBlue(bytes) < 0 || bytes.size() == beginning.size());
    });

    // Opening a pipe for reading normally waits for a writer. None comes here, so a reader that
    // simply opens it would hang the test.
    ASSERT_EQ(mkfifo(folder.File("pipe.mdl").c_str(), 0600), 0);
    for (const char* name : {"pipe.mdl", "none.mdl", ""})
        EXPECT_EQ(ReadScenePreview(folder.File(name)), nullptr);
}

} // namespace
} // namespace zelto::test
