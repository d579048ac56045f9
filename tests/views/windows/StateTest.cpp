/*
 * Saves panes to bytes in memory and reads them back, checking the exact layout of one record, a
 * full round trip, a state cut short, the default windows and damaged records. Whole states go
 * through LoadState, which wraps the read in the calls needed before and after it. The damage test
 * reads the records of single panes instead, so it resolves each pane itself before painting.
 */
#include "Panes.h"

#include "support/DamagedCopies.h"
#include "support/MemoryStreams.h"

namespace zelto::test {
namespace {

constexpr int kVersion = 77;

void LoadState(ViewController& views, const std::string& bytes)
{
    // The views may still show cameras, so they let go of them before the read. AfterSceneLoad
    // follows once per load, since a further call without a load sets the default windows.
    views.DetachAllCameras();
    ReadFrom(bytes, kVersion, [&](Stream& stream) { views.LoadState(stream); });
    views.AfterSceneLoad();
}

TEST_F(Panes, NewPaneSavesTheKnownRecord)
{
    // The checks split the record into 48 + 7 + 40 + 10 = 105 bytes; the first 48 are covered by
    // the total size alone.
    const std::string bytes = BytesWritten([&](Stream& stream) { top.Save(stream); });
    ASSERT_EQ(bytes.size(), 105U);
    EXPECT_EQ(QByteArray::fromStdString(bytes.substr(48, 7)).toHex(), "0001010000ff00");
    EXPECT_EQ(bytes.substr(55, 40), BytesWritten([](Stream& stream) {
                  for (const double value : {-1000.0, 1000.0, 1.0, 10.0, 1.0})
                      stream.WriteDouble(value);
              }));
    EXPECT_EQ(QByteArray::fromStdString(bytes.substr(95)).toHex(), "3f000000010100000000");
}

TEST_F(Panes, ShowTheSameAfterSavingAndLoading)
{
    scene.AddCamera({0, -10, 0});
    Camera& second = scene.AddCamera({5, 5, 5});
    Update();
    front.ViewPopupPress(CommandId::PaneSide);
    side.ViewPopupPress(CommandId::PaneFront);
    side.ViewPopupPress(CommandId::PaneHiddenLine);
    // Camera commands count up from PaneFirstCamera, so + 1 picks the camera added second.
    perspective.ViewPopupPress(CommandId::PaneFirstCamera + 1);
    views.GetArrangement().MaximizeView(top);
    const std::string saved = BytesWritten([&](Stream& stream) { views.SaveState(stream); });

    ViewController loaded(editor, scene.context);
    LoadState(loaded, saved);
    for (int i = 0; i < views.GetViewCount(); ++i) {
        BaseView& pane = loaded.GetViewByIndex(i);
        // The shape of a pane enters its projection, so the sizes are made equal before the
        // matrices are compared.
        pane.resize(views.GetViewByIndex(i).size());
        EXPECT_EQ(pane.GetProjection().GetWorldToClip(), views.GetViewByIndex(i).GetProjection().GetWorldToClip()) << i;
        // The maximized pane, top, has index 1 and is the only one not hidden.
        EXPECT_EQ(pane.isHidden(), i != 1);
    }
    EXPECT_EQ(BytesWritten([&](Stream& stream) { loaded.SaveState(stream); }), saved);
    EXPECT_EQ(loaded.GetViewByIndex(3).GetCamera(), &second);
    EXPECT_EQ(loaded.GetViewByIndex(2).GetSettings().renderMode, RenderMode::HiddenLine);
}

TEST_F(Panes, TheRangeOfAnOlderStateIsTakenForThatOfAZoom)
{
    top.SetClippingPlane(ClippingPlane::Far, 5000);
    const std::string saved = BytesWritten([&](Stream& stream) { views.SaveState(stream); });
    // A state without its last 64 bytes must still load. Its far distance of 5000 holds only until
    // the next zoom, which puts back 1000.
    LoadState(views, saved.substr(0, saved.size() - 64));
    EXPECT_EQ(top.GetProjection().farClipping, 5000);
    top.ZoomTo({}, Vector3(1));
    EXPECT_EQ(top.GetProjection().farClipping, 1000);
}

TEST_F(Panes, SceneWithoutStateGetsTheDefaultWindows)
{
    top.FitWindow({50, 50, 50}, {51, 51, 51});
    LoadState(views, BytesWritten([&](Stream& stream) { views.SaveState(stream); }));
    EXPECT_THAT(top.GetProjection().ScreenToWorld({200, 150}), IsAt(50.5, 50.5, 0));
    // No load precedes this call, so the window fitted around 50.5 gives way to the default one.
    views.AfterSceneLoad();
    EXPECT_THAT(top.GetProjection().ScreenToWorld({200, 150}), IsAt(1.5, 1.875, 0));

    views.GetArrangement().MaximizeView(top);
    views.resize(900, 200);
    views.AfterSceneLoad();
    EXPECT_THAT(top.GetProjection().ScreenToWorld({450, 100}), IsAt(1.5, 1.875, 0)) << "also in a low pane";

    top.SetViewType(ViewType::UV);
    views.AfterSceneLoad();
    EXPECT_THAT(top.GetProjection().ScreenToWorld({450, 100}), IsAt(0.5, 0.5, 0));
    // The 200 pixels of height span 1.2 units, so the unit square around 0.5, 0.5 fits with 0.1 to
    // spare above and below.
    EXPECT_NEAR(top.GetProjection().GetPixelSize() * 200, 1.2, 1e-9);
}

TEST_F(Panes, PaintAfterAnyDamageToTheirRecord)
{
    scene.Add<Cube>();
    scene.AddCamera({0, -10, 3});
    Update();
    for (BaseView* pane : {&top, &perspective}) {
        // Taken before any damaged copy is read, because the copies are loaded into this same
        // pane.
        const std::string sound = BytesWritten([&](Stream& stream) { pane->Save(stream); });
        ForEachDamagedCopy(sound, [&](const std::string& bytes) {
            ReadFrom(bytes, kVersion, [&](Stream& stream) {
                if (!pane->Load(stream))
                    return;
                // A refused copy ends its check above; an accepted one must have the full length,
                // so a shortened record has to be refused.
                EXPECT_EQ(bytes.size(), sound.size());
                pane->ResolveAfterLoad();
                EXPECT_FALSE(pane->grabFramebuffer().isNull());
            });
        });
    }
}

} // namespace
} // namespace zelto::test
