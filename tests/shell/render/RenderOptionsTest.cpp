#include "foundation/settings/Preferences.h"
#include "shell/notices/CDlgPluginReadError.h"
#include "shell/render/COptionsSheet.h"
#include "shell/render/OutputFormats.h"
#include "support/TestFiles.h"
#include "support/window/SheetDriver.h"

#include <QComboBox>
#include <QSpinBox>
#include <gmock/gmock.h>

namespace zelto::test {
namespace {

class RenderOptions : public testing::Test {
protected:
    QDialog& Open(double cameraAspect = 0)
    {
        ShowActive(sheet.emplace(preferences, cameraAspect, nullptr));
        return *sheet;
    }

    void Choose(const QString& key, const QString& line) { test::Choose(*sheet, key, line); }

    QString Chosen(const QString& key) { return FindEditor<QComboBox>(*sheet, key).currentText(); }

    const TempFolder home;
    Preferences preferences{home.Path()};
    const GlobalState& options = preferences.Get();
    std::optional<COptionsSheet> sheet;
};

TEST_F(RenderOptions, TheHeightFollowsTheCamera)
{
    for (const auto& [aspect, height] : {std::pair{0.0, "540"}, {std::nan(""), "540"}, {16.0 / 9, "405"}, {1e9, "1"}}) {
        Open(aspect);
        Choose("resolution", "720x576 (PAL)");
        EXPECT_EQ(TextOf(*sheet, "width"), "720");
        EXPECT_EQ(TextOf(*sheet, "height"), height);
        EXPECT_EQ(Chosen("resolution"), "Custom");
        EXPECT_FALSE(IsEnabled(*sheet, "height"));
    }
}

TEST_F(RenderOptions, OkStoresWhatWasEnteredAndCancelNothing)
{
    const GlobalState before = options;
    for (const bool ok : {false, true}) {
        QDialog& dialog = Open();
        Click(dialog, "useCameraAspect");
        Choose("resolution", "720x480 (NTSC)");
        Choose("format", "PPM");
        EXPECT_FALSE(IsEnabled(dialog, "rays"));
        Click(dialog, "antialiasing");
        Choose("rays", "4 x 4");
        Choose("samplingMethod", "Adaptive, recursive");
        Fill(dialog, "jitter", "7");
        TypeOnly(dialog, "threshold", "0.25");
        EXPECT_TRUE(options == before);
        ok ? dialog.accept() : dialog.reject();
    }
    EXPECT_EQ(options.Resolution, (RenderSize{720, 480}));
    EXPECT_EQ(options.OutputFormat, "P");
    EXPECT_EQ(std::tie(options.JitterNumRays, options.SamplingMethodDepth, options.SamplingMethod),
              std::tuple(4, 4, 2));
    EXPECT_EQ(options.JitterRays, 1);
    EXPECT_EQ(options.AntialiasThreshold, 0.25);
}

TEST_F(RenderOptions, MosaicSizesStepAlongThePowersOfTwo)
{
    preferences.Change([](GlobalState& state) { state.MosaicInUse = true; });
    auto& start = FindEditor<QSpinBox>(Open(), "mosaicStart");
    for (const auto& [from, key, to] : {std::tuple{32, Qt::Key_Up, 64},
                                        {64, Qt::Key_Up, 64},
                                        {1, Qt::Key_Down, 1},
                                        {3, Qt::Key_Up, 3},
                                        {16, Qt::Key_Down, 8}}) {
        start.setValue(from);
        QTest::keyClick(&start, key);
        EXPECT_EQ(start.value(), to);
    }
    sheet->accept();
    EXPECT_EQ(options.MosaicBegin, 8);
}

TEST_F(RenderOptions, TheFormatsComeFromTheFirstLineOfTheSettings)
{
    for (const auto& [settings, count, first] : {
             std::tuple{"; note\n\nPovFileFormats\t|PNG;N|plain||TGA;T|\n", 2u, "PNG"},
             {"POVFileFormats=|PNG;N|\n", 5u, "TGA"},
             {"Other 1\nPOVFileFormats |PNG;N|\n", 5u, "TGA"},
         }) {
        WriteFile(options.ProgramIniFile, std::string("[Settings]\n") + settings);
        const std::vector<OutputFormatEntry> formats = ReadOutputFormats(options.ProgramIniFile);
        ASSERT_EQ(formats.size(), count) << settings;
        EXPECT_EQ(formats[0].name, first);
    }

    preferences.Change([](GlobalState& state) { state.OutputFormat = "t"; });
    WriteFile(options.ProgramIniFile, "[Settings]\nPOVFileFormats |PNG;N|TGA;T|\n");
    Open();
    EXPECT_EQ(Chosen("format"), "TGA");

    WriteFile(options.ProgramIniFile, "[Settings]\nPOVFileFormats |none|\n");
    Open().accept();
    EXPECT_EQ(options.OutputFormat, "t");
}

TEST(PluginNotice, AfterWritingThereIsNothingToChoose)
{
    using While = CDlgPluginReadError::While;
    EXPECT_EQ(CDlgPluginReadError(While::Reading, {}, nullptr).GetButtons().buttons().size(), 2);
    EXPECT_EQ(CDlgPluginReadError(While::Writing, {}, nullptr).GetButtons().standardButtons(), QDialogButtonBox::Ok);
}

} // namespace
} // namespace zelto::test
