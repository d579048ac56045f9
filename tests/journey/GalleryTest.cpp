// The shipped scenes, opened in the window and rendered by the real POV-Ray.

#include "controls/DeviceBitmap.h"
#include "foundation/text/QtText.h"
#include "imaging/CPixelBitmap.h"
#include "model/file/ScenePreview.h"
#include "support/window/AppDriver.h"

#include <QFile>
#include <gtest/gtest.h>

namespace zelto::test {
namespace {

/// Of the color channels, from 0 to 255, between the two as pictures of a few pixels.
double MeanDifference(const QImage& render, const QImage& thumbnail)
{
    // Scaling a render of 64 by 48 to this size averages blocks of 8 by 8 pixels, so noise and
    // shifted edges hardly count, while a wrong color or a lost object does.
    constexpr int kColumns = 8, kRows = 6;
    const QImage first = render.scaled(kColumns, kRows, Qt::IgnoreAspectRatio, Qt::SmoothTransformation);
    const QImage second = thumbnail.scaled(kColumns, kRows, Qt::IgnoreAspectRatio, Qt::SmoothTransformation);
    double sum = 0;
    for (int index = 0; index < kColumns * kRows; ++index) {
        // The index runs row by row: 10 is column 2 of row 1.
        const QRgb a = first.pixel(index % kColumns, index / kColumns);
        const QRgb b = second.pixel(index % kColumns, index / kColumns);
        sum += std::abs(qRed(a) - qRed(b)) + std::abs(qGreen(a) - qGreen(b)) + std::abs(qBlue(a) - qBlue(b));
    }
    return sum / (3 * kColumns * kRows);
}

// The parameter is the scene's file name in the MDL folder, without its extension.
class Gallery : public testing::TestWithParam<const char*> {};

// When a scene was changed on purpose, scripts/gallery-pictures.sh renews its picture.
TEST_P(Gallery, OpensWholeAndRendersAsItsThumbnailShows)
{
    AppDriver app;
    app.ChangeOptions([](GlobalState& state) {
        state.Resolution = {64, 48};
        state.Antialiasing = false;
    });
    const std::string path = app.Home().File(std::string("MDL/") + GetParam() + ".mdl");
    ASSERT_EQ(app.Editor().GetFiles().OpenScene(path), OpenResult::Opened);

    // Files the scene refers to are looked up before the render, so that a lost one is reported by
    // its name.
    ResourceTable resources;
    app.Document().CollectResources(resources);
    for (const auto& [name, kind] : resources)
        EXPECT_TRUE(QFile::exists(ToQString(app.Document().GetContext().files.ResolveFile(kind, name)))) << name;

    const RenderOutcome outcome = app.Render();
    ASSERT_TRUE(outcome.Succeeded()) << outcome.message;
    const auto thumbnail = ReadScenePreview(path);
    ASSERT_TRUE(thumbnail);
    // With 3 * 8 * 6 = 144 channel values, a mean below 6 allows a summed difference of less than
    // 864.
    EXPECT_LT(MeanDifference(QImage(ToQString(outcome.picture)), ToDeviceBitmap(*thumbnail)), 6);
}

// The scene's name becomes part of the test's name, for which GoogleTest accepts letters, digits
// and underscores, so a file name with a space wouldn't do here.
INSTANTIATE_TEST_SUITE_P(, Gallery, testing::Values("ZeltoStart", "StillLife", "Chess", "Landscape", "Lamp", "Title"),
                         [](const auto& scene) { return scene.param; });

} // namespace
} // namespace zelto::test
