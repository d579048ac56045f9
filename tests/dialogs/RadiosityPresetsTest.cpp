/*
 * Checks how radiosity presets live as sections of a settings file: written before its closing
 * section, replaced by name after a question, read back value by value, and left as they were when
 * writing fails. The tests share a fixture that gives each its own folder, default settings and a
 * user that records questions and errors.
 */
#include "dialogs/settings/RadiosityPresets.h"
#include "model/SceneSettings.h"
#include "support/FullDisk.h"
#include "support/RecordingUser.h"
#include "support/TestFiles.h"

#include <filesystem>
#include <gmock/gmock.h>

namespace zelto::test {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

constexpr char kDefaults[] = "brightness 1.0000\ncount 35\nerror_bound 1.8000\ngray_threshold 0.0000\n"
                             "low_error_factor 0.5000\nminimum_reuse 0.0150\nnearest_count 5\nrecursion_limit 3\n\n"
                             "adc_bailout 0.0100\npretrace_start 0.0800\npretrace_end 0.0400\nmax_sample -1.0000\n\n"
                             "always_sample on\nmedia off\nnormal off\n\n";

// The order of the members matters: path is made from folder, and presets from path.
struct Presets : testing::Test {
    const TempFolder folder;
    const std::string path = folder.File("Zelto.INI");
    const RadiosityPresets presets{path};
    SceneSettings settings;
    RecordingUser user;
};

TEST_F(Presets, GoBeforeTheEndAndAreReplacedAfterAQuestion)
{
    // The byte \xfc is not valid UTF-8 and must survive the rewrite, as must the odd spacing below
    // it. The literal is split because the 'c' that follows would be read as another hex digit.
    const std::string head = "; K\xfc"
                             "che\n[Settings]\nkey   value \n\n";
    const std::string tail = "[END]\n\n";
    WriteFile(path, head + tail);
    // Brackets and the line break would spoil the section header, so "[Fa]st\n" is stored as
    // "Fast".
    ASSERT_TRUE(presets.Save("[Fa]st\n", settings, user));
    EXPECT_EQ(ReadFile(path), head + "[RadPreset:Fast]\n" + kDefaults + tail);

    // "fast" meets "Fast" regardless of case. After Yes, the header takes the new spelling as
    // well.
    user.answer = MessageAnswer::No;
    EXPECT_FALSE(presets.Save("fast", settings, user));
    user.answer = MessageAnswer::Yes;
    EXPECT_TRUE(presets.Save("fast", settings, user));
    EXPECT_EQ(ReadFile(path), head + "[RadPreset:fast]\n" + kDefaults + tail);
    EXPECT_THAT(user.messages, ElementsAre(HasSubstr("Overwrite?"), HasSubstr("Overwrite?")));
}

TEST_F(Presets, OnlyTheGoodValuesLoad)
{
    // Names match in any case. "nan", "much" and the unknown "glow" are passed over, so brightness
    // stays 1.0 and error_bound 1.8. nearest_count stays 5 because its line belongs to the next
    // section.
    WriteFile(path, "[radpreset:Old]\r\nCOUNT 100\r\nbrightness nan\r\nerror_bound much\r\nglow 3\r\n"
                    "always_sample OFF\r\nmedia yes\r\n[Other]\r\nnearest_count 1\r\n");
    EXPECT_THAT(presets.GetNames(), ElementsAre("Old"));
    presets.Load("Old", settings);
    EXPECT_EQ(std::tuple(settings.radCount, settings.radBrightness, settings.radErrorBound, settings.radNearestCount),
              std::tuple(100, 1.0, 1.8, 5));
    EXPECT_TRUE(!settings.radAlwaysSample && settings.radMedia);
}

TEST_F(Presets, AFailureIsToldAndLeavesTheFile)
{
    EXPECT_FALSE(presets.Save("[]", settings, user));
    ASSERT_TRUE(presets.Save("First", settings, user)) << "a missing file is made";
    const std::string before = ReadFile(path);
    {
        // The limit is the present size of the file, so a longer one with a second preset cannot
        // be written. The guard ends with the block, before the file is compared.
        const FullDisk full(before.size());
        EXPECT_FALSE(presets.Save("Second", settings, user));
    }
    EXPECT_EQ(ReadFile(path), before);

    // A folder in place of the file makes the save fail while reading, before it gets to write.
    std::filesystem::remove(path);
    std::filesystem::create_directory(path);
    EXPECT_FALSE(presets.Save("Third", settings, user));
    EXPECT_THAT(user.messages, ElementsAre(HasSubstr("name"), HasSubstr("write " + path + ":\nFile too large"),
                                           HasSubstr("read " + path)));
}

} // namespace
} // namespace zelto::test
