/*
 * Checks what the library sends to a Direct3D device, without having one. Recorder fills the
 * function tables of surface, device and viewport with functions that write each call down as text
 * and keep the vertices drawn. The Direct3D fixture hands the Recorder's record to the render
 * functions in place of callback data, then compares the calls, their order and the screen
 * vertices. Tests that begin with RenderSetup clear the setup calls first, so they compare only
 * what follows in the open frame.
 */
#include "renderer/draw/Easel.h"
#include "renderer/support/DebugOutput.h"
#include "renderer/vextral2_devices.h"

#include <fmt/format.h>

using namespace vextral;
using namespace vextral::test;
using testing::ElementsAre;

namespace {

/// Writes down what the library asks of it.
struct Recorder : IDirectDrawSurface, IDirect3DDevice2, IDirect3DViewport2 {
    std::vector<std::string> calls;
    // One entry per DrawPrimitive call. Tests that clear `calls` leave these in place and
    // therefore look at the last entry.
    std::vector<std::vector<D3DTLVERTEX>> primitives;
    int32_t drawResult = 0;
    // Points at this object through each of its three bases, so a copied Recorder would still send
    // its calls to the first one.
    DeviceRecord record{0, nullptr, nullptr, nullptr, this, this, this};

    template <class Table>
    static int32_t Note(Table* self, const std::string& call)
    {
        // `self` is one of the three base tables; the cast finds the whole Recorder from whichever
        // it is. The 0 returned below reports success.
        static_cast<Recorder*>(self)->calls.push_back(call);
        return 0;
    }

    Recorder()
    {
        Blt = [](auto* self, uint32_t flags, uint32_t color) {
            return Note(self, fmt::format("Blt {} {:08X}", flags, color));
        };
        Clear = [](auto* self, int x0, int y0, int x1, int y1, uint32_t flags) {
            return Note(self, fmt::format("Clear {} {} {} {} {}", x0, y0, x1, y1, flags));
        };
        SetRenderState = [](auto* self, int state, uint32_t value) { return Note(self, State(state, int(value))); };
        BeginScene = [](auto* self) { return Note(self, "Begin"); };
        EndScene = [](auto* self) { return Note(self, "End"); };
        DrawPrimitive = [](auto* self, int type, int vertexType, const D3DTLVERTEX* vertices, int count,
                           uint32_t flags) {
            Note(self, fmt::format("Draw {} {} {} {}", type, vertexType, count, flags));
            // Copies the vertices, as the pointer need not stay good after the call. The draw is
            // recorded even when `drawResult` reports a failure.
            static_cast<Recorder*>(self)->primitives.emplace_back(vertices, vertices + count);
            return static_cast<Recorder*>(self)->drawResult;
        };
    }

    static std::string State(int state, int value) { return fmt::format("State {} {}", state, value); }
};

struct Direct3D : Easel {
    Recorder device;

    // A test's sink may refer to its local lines, which are gone by now, while the base class has
    // yet to free the scene.
    ~Direct3D() override { SetDebugSink(nullptr); }

    /// Faces the eye.
    VxHandle Triangle()
    {
        double points[] = {-2, -2, 0, 0, 2, 0, 2, -2, 0}, normals[] = {0, 0, -1, 0, 0, -1, 0, 0, -1};
        int face[] = {0, 1, 2};
        return CreateTriBag(scene, 3, points, normals, 1, face, 1);
    }

    int Draw(int flags) { return Render(scene, view, DEVICE_DIRECT3D, flags, nullptr, nullptr, &device.record); }

    bool LastRunsClockwise() const
    {
        const auto& v = device.primitives.back();
        // Screen y grows downwards, so a positive cross product of the first two sides means
        // clockwise.
        return (v[1].sx - v[0].sx) * (v[2].sy - v[0].sy) > (v[1].sy - v[0].sy) * (v[2].sx - v[0].sx);
    }
};

TEST_F(Direct3D, AFrameIsClearedDrawnAndEnded)
{
    SetBackgroundColor(scene, 1, 0.5, 0);
    SetViewHither(scene, view, 1);
    SetViewYon(scene, view, 9);
    // The light of 2 doubles the color to (2, 0.5, -2), which is clamped to 0 through 1 and ends
    // as FF, 7F and 00.
    SetPrimColor(scene, Wearing(Chalk(), Triangle()), 1, 0.25, -1);
    VxHandle light = CreateDirectionalLight(scene);
    SetDirectionalLight(scene, light, 0, 0, -1);
    SetLightColor(scene, light, 2, 2, 2);

    EXPECT_EQ(Draw(RENDER_SMOOTH | RENDER_CULL), 1);
    const auto state = Recorder::State;
    // Culling removes what runs counterclockwise, so fronts have to arrive clockwise. The depth
    // buffer is cleared before the scene begins, and a draw lists its type, vertex type, count and
    // flags.
    EXPECT_THAT(device.calls, ElementsAre("Blt 3 00FF7F00", state(D3DRENDERSTATE_CULLMODE, D3DCULL_CCW),
                                          state(D3DRENDERSTATE_SHADEMODE, D3DSHADE_GOURAUD),
                                          state(D3DRENDERSTATE_FILLMODE, D3DFILL_SOLID),
                                          state(D3DRENDERSTATE_ZENABLE, 1), state(D3DRENDERSTATE_ZWRITEENABLE, 1),
                                          "Clear 0 0 100 100 1", "Begin", "Draw 6 3 3 1", "End"));
    const D3DTLVERTEX& first = device.primitives.at(0).at(0);
    // The corner at (-2, -2) lands on (25, 75): 12.5 pixels per unit around the middle at 50, with
    // y turned over.
    EXPECT_THAT((std::array{first.sx, first.sy, first.sz, first.rhw}), ElementsAre(25, 75, 0.5, 1));
    EXPECT_EQ(first.color, 0xFF7F00u);

    device.calls.clear();
    SetForegroundColor(scene, 0, 0, 1);
    Outline(scene, view, DEVICE_DIRECT3D, 0, nullptr, nullptr, &device.record);
    // An outline neither uses nor clears the depth buffer, and it takes the foreground color
    // instead of the lit one.
    EXPECT_THAT(device.calls,
                ElementsAre("Blt 3 00FF7F00", state(D3DRENDERSTATE_CULLMODE, D3DCULL_NONE),
                            state(D3DRENDERSTATE_FILLMODE, D3DFILL_WIREFRAME), state(D3DRENDERSTATE_ZENABLE, 0),
                            state(D3DRENDERSTATE_ZWRITEENABLE, 0), "Begin", "Draw 6 3 3 1", "End"));
    EXPECT_EQ(device.primitives.back().at(0).color, 0xFFu);
}

TEST_F(Direct3D, TheFrontOfAMirroredShapeStillRunsClockwise)
{
    VxHandle triangle = Triangle();
    Draw(RENDER_CULL);
    EXPECT_TRUE(LastRunsClockwise());
    // Mirroring turns the projected corners around, so their order has to be swapped again or the
    // device would cull the front.
    ScalePrim(scene, triangle, -1, 1, 1);
    Draw(RENDER_CULL);
    EXPECT_TRUE(LastRunsClockwise());
    InvertPrim(scene, triangle);
    Draw(RENDER_CULL);
    // Inverting makes the other side the front. The triangle still reaches the device, now
    // counterclockwise, and is left for it to cull.
    EXPECT_FALSE(LastRunsClockwise());
}

TEST_F(Direct3D, GetsNoVertexFromBehindTheEye)
{
    UsePerspective();
    // The disc reaches far past the eye on all sides, so it has to be clipped before the division
    // by depth; a corner behind the eye would get a negative rhw.
    CreateDisc(scene, 0, -1, 0, 0, 1, 0, 0, 100);
    Draw(0);
    ASSERT_FALSE(device.primitives.empty());
    for (const auto& primitive : device.primitives)
        for (const D3DTLVERTEX& vertex : primitive)
            EXPECT_GT(vertex.rhw, 0);
}

TEST_F(Direct3D, PointsAndLinesGoIntoTheOpenFrame)
{
    const float color[] = {1, 0, 0, 0.5};
    ASSERT_EQ(RenderSetup(scene, view, DEVICE_DIRECT3D, 0, nullptr, nullptr, &device.record), 1);
    device.calls.clear();
    DrawPoint(scene, view, DEVICE_DIRECT3D, nullptr, 0, 0, 0, color, &device.record);
    DrawFatPoint(scene, view, 0, nullptr, 0, 0, 0, 3, color, &device.record);
    DrawLine(scene, view, DEVICE_DIRECT3D, nullptr, -9, 0, 0, 2, 0, 0, color, &device.record);
    RenderCleanup(scene, view);
    RenderCleanup(scene, view);
    // The fat point is still a single vertex, and the second cleanup sends no further End.
    EXPECT_THAT(device.calls, ElementsAre("Draw 1 3 1 1", "Draw 1 3 1 1", "Draw 2 3 2 1", "End"));
    EXPECT_EQ(device.primitives[0][0].color, 0x7FFF0000u);
    // -9 would land at 50 - 9 × 12.5 = -62.5, so the line is clipped to the left edge of the
    // picture.
    EXPECT_NEAR(device.primitives[2][0].sx, 0, 1e-4);
    EXPECT_EQ(device.primitives[2][1].sx, 75);
}

TEST_F(Direct3D, ATriangleForTheCallbacksTurnsTheRestOfTheFrameToThem)
{
    Cube(0.96);
    ASSERT_EQ(RenderSetup(scene, view, DEVICE_DIRECT3D, 0, nullptr, nullptr, &device.record), 1);
    device.calls.clear();
    // Far to the right of the picture, so this triangle adds no pixels of its own and only
    // switches the frame over.
    const double offScreen[] = {50, 0, 0, 50, 1, 0, 51, 0, 0};
    std::vector<Pixel> pixels;
    DrawTriangle(scene, view, DEVICE_CALLBACKS, CollectPixel, offScreen, nullptr, nullptr, &pixels);
    RenderScene(scene, view);
    RenderCleanup(scene, view);
    // 24 × 24 pixels, which at 12.5 per unit is a side of 1.92, twice 0.96. The device gets only
    // the End for the scene it had already begun.
    EXPECT_EQ(CanvasOf(pixels).size(), 576u);
    EXPECT_THAT(device.calls, ElementsAre("End"));
}

TEST_F(Direct3D, AFailureIsToldAndTheRenderGoesOn)
{
    Triangle();
    Triangle();
    // The number told is the low 16 bits of the code: 0x2BC is 700. A code without a known name
    // leaves only the space before the bracket.
    const std::pair<uint32_t, std::string> cases[] = {{0x887602BC, " (Error #700)"},
                                                      {0x887601C2, "Surface Lost (Error #450)"},
                                                      {0x80004005, "Generic (Error #16389)"},
                                                      {0x887602BE, "Internal Error (Error #702)"}};
    for (const auto& [code, text] : cases) {
        std::vector<std::string> lines;
        SetDebugSink([&](std::string_view line) { lines.emplace_back(line); });
        device.drawResult = int32_t(code);
        EXPECT_EQ(Draw(0), 1);
        // One message for each of the two triangles: the first failure does not keep the second
        // from being drawn.
        EXPECT_EQ(std::ranges::count(lines, "Error: DrawPrimitive Failed\n" + text + "\n"), 2) << text;
    }
}

TEST_F(Direct3D, ARecordThatDoesNotServeIsRefusedAndAnAbandonedOneLeftAlone)
{
    Triangle();
    EXPECT_EQ(Render(scene, view, DEVICE_DIRECT3D, 0, nullptr, nullptr, nullptr), 0);
    // A single missing function is enough for a refusal, and it comes before any call is made, so
    // no frame is left half open.
    device.EndScene = nullptr;
    EXPECT_EQ(Draw(0), 0);
    EXPECT_TRUE(device.calls.empty());

    Recorder other;
    ASSERT_EQ(RenderSetup(scene, view, DEVICE_DIRECT3D, 0, nullptr, nullptr, &other.record), 1);
    DeleteAllViews(scene);
    // Deleting the view in the middle of a frame sends no End. `other` goes out of scope before
    // the fixture frees the scene, so nothing may call it after that either.
    EXPECT_EQ(other.calls.back(), "Begin");
}

} // namespace
