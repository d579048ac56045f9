#include "foundation/settings/Preferences.h"
#include "foundation/settings/RegistryKey.h"
#include "support/DamagedCopies.h"
#include "support/MemoryStreams.h"
#include "support/TestFiles.h"
#include "views/settings/ViewRecord.h"

#include <gmock/gmock.h>

namespace zelto::test {
namespace {

constexpr int kVersion = 77;
constexpr size_t kRenderFlagsAt = 49;

std::string BytesOf(const ViewRecord& record)
{
    return BytesWritten([&](Stream& stream) { record.Save(stream); });
}

ViewRecord Loaded(const std::string& bytes, int version = kVersion, ViewRecord record = {})
{
    ReadFrom(bytes, version, [&](Stream& stream) {
        EXPECT_TRUE(record.Load(stream));
        EXPECT_EQ(stream.BytesLeft(), 0);
    });
    return record;
}

TEST(ViewRecord, RenderFlagsNameTheMode)
{
    for (const auto& [flags, mode] : {std::pair(0x21, RenderMode::Points),
                                      {0x03, RenderMode::HiddenLine},
                                      {0x05, RenderMode::Wireframe},
                                      {0x09, RenderMode::SmoothWireframe},
                                      {0x11, RenderMode::Solid},
                                      {0x01, RenderMode::Textured}}) {
        const std::string bytes = BytesOf({.settings = {.renderMode = mode}});
        EXPECT_EQ(bytes[kRenderFlagsAt], flags);
        EXPECT_EQ(Loaded(bytes, kVersion, {.settings = {.renderMode = RenderMode::Solid}}).settings.renderMode, mode);
    }
}

TEST(ViewRecord, OldVersionsLeaveOutWhatTheyLack)
{
    const std::string whole = BytesOf({.type = ViewType::Side, .disabled = true, .cameraName = "Eye"});
    const std::string window = whole.substr(0, 48), tail = whole.substr(99);
    const ViewRecord before{.type = ViewType::Side,
                            .settings = {.renderMode = RenderMode::Points, .nearClipping = 5.0}};

    EXPECT_FALSE(Loaded(window, 16).overlay);
    EXPECT_TRUE(Loaded(window + tail.substr(0, 3), 17).overlay);
    EXPECT_TRUE(Loaded(window + tail.substr(0, 4), 30).disabled);
    EXPECT_EQ(Loaded(window + tail, 37).cameraName, "Eye");
    EXPECT_EQ(Loaded(window + '\0' + tail, 62, before).settings, before.settings);
    EXPECT_EQ(Loaded(window + std::string(5, '\0') + tail, 63, before).settings,
              (ViewSettings{.renderMode = RenderMode::Points, .doBackFaceSolid = false, .useSceneLights = false}));
}

TEST(ViewRecord, AFlatPaneDoesNotKeepTheClippingOfACamera)
{
    const struct {
        ViewType type;
        double nearest;
        double farthest;
        double kept;
    } cases[] = {
        {ViewType::Front, 1, 2000, -1000}, {ViewType::Top, 0.3, 750, -1000},    {ViewType::UV, 12.8, 32000, -1000},
        {ViewType::Front, 1, 1000, 1},     {ViewType::Side, -0.5, -1250, -0.5}, {ViewType::Perspective, 1, 2000, 1},
    };
    for (const auto& c : cases) {
        const std::string bytes =
            BytesOf({.type = c.type, .settings = {.nearClipping = c.nearest, .farClipping = c.farthest}});
        EXPECT_EQ(Loaded(bytes).settings.nearClipping, c.kept) << c.nearest << ' ' << c.farthest;
    }

    // Before version 63 a record has a type, but no settings.
    const std::string whole = BytesOf({.type = ViewType::Front});
    const ViewRecord camera{.type = ViewType::Perspective, .settings = {.nearClipping = 3, .farClipping = 50}};
    EXPECT_EQ(Loaded(whole.substr(0, 49) + whole.substr(99), 62, camera).settings, ViewSettings());
}

TEST(ViewRecord, ValuesThatCannotBeRightAreNotTaken)
{
    for (const double size : {0.0, -1.0, std::nan("")}) {
        std::string bytes = BytesOf({.window = {{1, 2, 3}, Vector3(size)},
                                     .settings = {.alpha = 300, .farClipping = std::nan(""), .gridSize = 1e300},
                                     .backdrop = {.fileName = "/maps/" + std::string(250, 'n')}});
        bytes[bytes.size() - 2] = char(200);
        const ViewRecord record = Loaded(bytes);
        EXPECT_EQ(record.window.size, WorldWindow().size);
        EXPECT_EQ(record.settings, ViewSettings());
        EXPECT_EQ(record.type, ViewType::Top);
        EXPECT_EQ(record.backdrop.fileName, std::string(250, 'n'));
    }
}

TEST(ViewRecord, ThatCannotBeReadChangesNothing)
{
    const ViewRecord before{.type = ViewType::Front, .cameraName = "Old"};
    ForEachDamagedCopy(BytesOf({.backdrop = {"plan.png"}, .cameraName = "New"}), [&](const std::string& bytes) {
        ViewRecord record = before;
        ReadFrom(bytes, kVersion, [&](Stream& stream) {
            const bool loaded = record.Load(stream);
            EXPECT_EQ(BytesOf(record) == BytesOf(before), !loaded);
        });
    });
}

TEST(ViewSettings, DefaultsDependOnTheViewAndTheStore)
{
    ViewSettings settings{.renderMode = RenderMode::Points, .alpha = 3};
    settings.LoadDefaultSettings(ViewType::Perspective);
    EXPECT_EQ(settings,
              (ViewSettings{
                  .renderMode = RenderMode::Points, .nearClipping = 1, .farClipping = 2000, .useSceneLights = false}));

    RegistryKey options;
    ASSERT_TRUE(options.Create(RegistryKeyPath("Options")));
    options.WriteDouble("OpenGL3DGridSize", 25);
    settings.LoadDefaultSettings(ViewType::Perspective);
    EXPECT_EQ(settings.gridSize, 25);
    settings.LoadDefaultSettings(ViewType::Top);
    EXPECT_EQ(settings.gridSize, 10);
    options.WriteDouble("OpenGL3DGridSize", 10);
}

TEST(ViewSettings, EditModesKeepTheirOwnForEachView)
{
    const ViewSettings chosen{.renderMode = RenderMode::Solid, .alpha = 99, .lightFactor = 0.5, .edgeUnit = 2};
    chosen.SaveViewSettings("Mesh Object", ViewType::Front);

    ViewSettings front, top;
    front.LoadViewSettings("Mesh Object", ViewType::Front);
    top.LoadViewSettings("Mesh Object", ViewType::Top);
    EXPECT_EQ(front, chosen);
    EXPECT_EQ(top,
              (ViewSettings{.alpha = 254, .doBackFaceCull = false, .doBackFaceSolid = false, .doDepthTest = false}));

    RegistryKey key;
    int alpha = 0;
    EXPECT_TRUE(key.Open(RegistryKeyPath("Config\\Views Mesh Object")) && key.ReadDword("OpenGL XZAlpha", alpha));
}

TEST(BackdropSize, IsTheHighestBitUpTo8192AndWrittenBack)
{
    const TempFolder home;
    for (const auto& [stored, size] : {std::pair(1000, 512), {8192, 8192}, {20000, 2048}, {0, 256}, {16384, 256}}) {
        RegistryKey options;
        ASSERT_TRUE(options.Create(RegistryKeyPath("Options")) && options.WriteDword("OpenGLBackdropSize", stored));
        Preferences preferences(home.Path(), "");
        preferences.Load();
        EXPECT_EQ(preferences.Get().OpenGLBackdropSize, size);
        int written = 0;
        options.ReadDword("OpenGLBackdropSize", written);
        EXPECT_EQ(written, size);
    }
}

} // namespace
} // namespace zelto::test
