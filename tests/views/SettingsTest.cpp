#include "Panes.h"

#include "foundation/files/Stream.h"
#include "foundation/settings/RegistryKey.h"
#include "support/DamagedCopies.h"

namespace zelto::test {
namespace {

constexpr int kVersion = 77;
constexpr size_t kRenderFlagsAt = 49;

std::string BytesOf(const std::function<void(Stream&)>& write)
{
    Stream stream;
    stream.OpenMemory(StreamMode::WriteBinary | StreamMode::Memory);
    write(stream);
    return std::string(stream.GetBuffer());
}

std::string BytesOf(const ViewRecord& record)
{
    return BytesOf([&](Stream& stream) { record.Save(stream); });
}

void ReadFrom(const std::string& bytes, int version, const std::function<void(Stream&)>& read)
{
    Stream stream;
    stream.OpenMemory(StreamMode::ReadBinary | StreamMode::Memory, bytes);
    stream.SetVersion(version);
    read(stream);
}

ViewRecord Loaded(const std::string& bytes, int version = kVersion, ViewRecord record = {})
{
    ReadFrom(bytes, version, [&](Stream& stream) {
        EXPECT_TRUE(record.Load(stream));
        EXPECT_EQ(stream.BytesLeft(), 0);
    });
    return record;
}

void LoadState(ViewController& views, const std::string& bytes)
{
    views.DetachAllCameras();
    ReadFrom(bytes, kVersion, [&](Stream& stream) { views.LoadState(stream); });
    views.AfterSceneLoad();
}

TEST_F(Panes, NewPaneSavesTheKnownRecord)
{
    const std::string bytes = BytesOf([&](Stream& stream) { top.Save(stream); });
    ASSERT_EQ(bytes.size(), 105U);
    EXPECT_EQ(QByteArray::fromStdString(bytes.substr(48, 7)).toHex(), "0001010000ff00");
    EXPECT_EQ(bytes.substr(55, 40), BytesOf([](Stream& stream) {
                  for (const double value : {-1000.0, 1000.0, 1.0, 10.0, 1.0})
                      stream.WriteDouble(value);
              }));
    EXPECT_EQ(QByteArray::fromStdString(bytes.substr(95)).toHex(), "3f000000010100000000");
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
    const ViewRecord before{.settings = {.renderMode = RenderMode::Points, .nearClipping = 5.0}};

    EXPECT_FALSE(Loaded(window, 16).overlay);
    EXPECT_TRUE(Loaded(window + tail.substr(0, 3), 17).overlay);
    EXPECT_TRUE(Loaded(window + tail.substr(0, 4), 30).disabled);
    EXPECT_EQ(Loaded(window + tail, 37).cameraName, "Eye");
    EXPECT_EQ(Loaded(window + '\0' + tail, 62, before).settings, before.settings);
    EXPECT_EQ(Loaded(window + std::string(5, '\0') + tail, 63, before).settings,
              (ViewSettings{.renderMode = RenderMode::Points, .doBackFaceSolid = false, .useSceneLights = false}));
}

TEST(ViewRecord, ValuesThatCannotBeRightAreNotTaken)
{
    for (const double size : {0.0, -1.0, std::nan("")}) {
        std::string bytes = BytesOf({.window = {{1, 2, 3}, Vector3(size)},
                                     .settings = {.alpha = 300, .farClipping = std::nan(""), .gridSize = 1e300},
                                     .backdrop = {.fileName = "/maps/" + std::string(200, 'n')}});
        bytes[bytes.size() - 2] = char(200);
        const ViewRecord record = Loaded(bytes);
        EXPECT_EQ(record.window.size, WorldWindow().size);
        EXPECT_EQ(record.settings, ViewSettings());
        EXPECT_EQ(record.type, ViewType::Top);
        EXPECT_EQ(record.backdrop.fileName, std::string(200, 'n'));
    }
}

TEST_F(Panes, ShowTheSameAfterSavingAndLoading)
{
    scene.AddCamera({0, -10, 0});
    Camera& second = scene.AddCamera({5, 5, 5});
    Update();
    front.ViewPopupPress(CommandId::PaneSide);
    side.ViewPopupPress(CommandId::PaneFront);
    side.ViewPopupPress(CommandId::PaneHiddenLine);
    perspective.ViewPopupPress(CommandId::PaneFirstCamera + 1);
    views.MaximizeView(top);
    const std::string saved = BytesOf([&](Stream& stream) { views.SaveState(stream); });

    ViewController loaded(editor, scene.context);
    LoadState(loaded, saved);
    for (int i = 0; i < views.GetViewCount(); ++i) {
        BaseView& pane = loaded.GetViewByIndex(i);
        pane.resize(views.GetViewByIndex(i).size());
        EXPECT_EQ(pane.GetProjection().GetWorldToClip(), views.GetViewByIndex(i).GetProjection().GetWorldToClip()) << i;
        EXPECT_EQ(pane.isHidden(), i != 1);
    }
    EXPECT_EQ(loaded.GetViewByIndex(3).GetCamera(), &second);
    EXPECT_EQ(loaded.GetViewByIndex(2).GetSettings().renderMode, RenderMode::HiddenLine);
}

TEST_F(Panes, PaintAfterAnyDamageToTheirRecord)
{
    scene.Add<Cube>();
    scene.AddCamera({0, -10, 3});
    Update();
    for (BaseView* pane : {&top, &perspective}) {
        const std::string sound = BytesOf([&](Stream& stream) { pane->Save(stream); });
        ForEachDamagedCopy(sound, [&](const std::string& bytes) {
            ReadFrom(bytes, kVersion, [&](Stream& stream) {
                if (!pane->Load(stream))
                    return;
                EXPECT_EQ(bytes.size(), sound.size());
                pane->ResolveAfterLoad();
                EXPECT_FALSE(pane->grabFramebuffer().isNull());
            });
        });
    }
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

} // namespace
} // namespace zelto::test
