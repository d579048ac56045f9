#include "views/opengl/PixelFormat.h"
#include "foundation/settings/RegistryKey.h"

#include <gmock/gmock.h>

namespace zelto::test {
namespace {

TEST(PixelFormat, TheBestScoreWinsAndOfEqualsTheLast)
{
    struct Case {
        const char* what;
        std::vector<PixelFormat> formats;
        bool softwareOnly;
        int chosen;
    };
    const Case cases[] = {
        {"a card beats software", {{.doubleBuffered = false}, {.generic = true}}, false, 1},
        {"unless software is asked for", {{.generic = true, .doubleBuffered = false}, {}}, true, 1},
        {"two buffers beat one", {{.depthBits = 32}, {.doubleBuffered = false, .depthBits = 16}}, false, 1},
        {"the least depth from 16 on", {{.depthBits = 12}, {.depthBits = 16}, {.depthBits = 24}}, false, 2},
        {"of equals the last", {{}, {}}, false, 2},
        {"no software format", {{}}, true, 0},
        {"none will do",
         {{.drawsToWindow = false}, {.supportsOpenGL = false}, {.rgba = false}, {.colorBits = 16}, {.depthBits = 8}},
         false,
         0},
    };
    for (const Case& each : cases)
        EXPECT_EQ(ChoosePixelFormatByScore(each.formats, 24, each.softwareOnly), each.chosen) << each.what;
}

TEST(PixelFormat, TheSettingsStoreShapesTheRequestOrForcesAFormat)
{
    const PixelFormat formats[] = {{.generic = true, .depthBits = 16}, {.depthBits = 32}};
    const auto depth = [&](bool softwareOnly) {
        const std::optional<PixelFormat> format = SelectPixelFormat(formats, 24, softwareOnly, false);
        return format ? format->depthBits : 0;
    };
    RegistryKey config;
    ASSERT_TRUE(config.Create(RegistryKeyPath("Config")) && config.WriteDword("OpenGL DepthBits", 20));
    EXPECT_EQ(depth(false), 20);
    EXPECT_EQ(depth(true), 16);
    config.WriteDword("OpenGL ForcePixelFormat", 2);
    EXPECT_EQ(depth(true), 32);
    config.WriteDword("OpenGL ForcePixelFormat", 3);
    EXPECT_EQ(depth(false), 0);
    config.WriteDword("OpenGL ForcePixelFormat", 0);
}

} // namespace
} // namespace zelto::test
