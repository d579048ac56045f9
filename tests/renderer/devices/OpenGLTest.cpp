#include "renderer/draw/Easel.h"
#include "renderer/support/DebugOutput.h"
#include "renderer/vextral2_devices.h"

#define EGL_NO_X11
#include <EGL/egl.h>
#include <EGL/eglext.h>
#include <GL/gl.h>

using namespace vextral;
using namespace vextral::test;

namespace {

/// A surface of 100 x 100 that needs no display.
struct OpenGL : Easel {
    DeviceRecord record{};
    EGLConfig config = nullptr;

    void SetUp() override
    {
        setenv("LIBGL_ALWAYS_SOFTWARE", "1", 1);
        record.owns_context = 1;
        record.display = eglGetPlatformDisplay(EGL_PLATFORM_SURFACELESS_MESA, EGL_DEFAULT_DISPLAY, nullptr);
        ASSERT_TRUE(eglInitialize(record.display, nullptr, nullptr));
        const EGLint wanted[] = {EGL_SURFACE_TYPE,
                                 EGL_PBUFFER_BIT,
                                 EGL_RENDERABLE_TYPE,
                                 EGL_OPENGL_BIT,
                                 EGL_RED_SIZE,
                                 8,
                                 EGL_DEPTH_SIZE,
                                 24,
                                 EGL_ALPHA_SIZE,
                                 8,
                                 EGL_NONE};
        const EGLint size[] = {EGL_WIDTH, 100, EGL_HEIGHT, 100, EGL_NONE};
        EGLint found = 0;
        ASSERT_TRUE(eglChooseConfig(record.display, wanted, &config, 1, &found) && found);
        record.surface = eglCreatePbufferSurface(record.display, config, size);
        SetViewHither(scene, view, 1);
        SetViewYon(scene, view, 9);
    }

    ~OpenGL() override
    {
        SetDebugSink(nullptr);
        eglMakeCurrent(record.display, EGL_NO_SURFACE, EGL_NO_SURFACE, EGL_NO_CONTEXT);
        // No eglTerminate: it unloads the driver, and what that keeps to the end would count as a leak.
        eglDestroySurface(record.display, record.surface);
    }

    void Begin(int flags)
    {
        ASSERT_EQ(RenderSetup(scene, view, DEVICE_OPENGL, flags, nullptr, nullptr, &record), 1);
        RenderScene(scene, view);
    }

    static RtVector ColorAt(int column, int row)
    {
        float rgb[3];
        glReadPixels(column, 99 - row, 1, 1, GL_RGB, GL_FLOAT, rgb);
        return {rgb[0], rgb[1], rgb[2]};
    }
};

TEST_F(OpenGL, ShowsTheGouraudPictureOfTheSoftware)
{
    VxHandle ball = Wearing(Chalk(), CreateSphere(scene, -0.3, 0.2, 0, 0.8));
    SetPrimColor(scene, ball, 1, 0.5, 0.25);
    SetPrimUV(scene, ball, 32, 32);
    ScalePrim(scene, ball, -1, 1, 1);
    RotatePrim(scene, Wearing(Chalk(), CreateBox(scene, -1, -1, -0.2, 0.2, 0, 0.5)), 20, 30, 0);
    LightAt(2, 3, -6);
    SetViewLocation(scene, view, 1, 2, -4.5);
    SetViewScale(scene, view, 1.5);
    for (const int type : {VIEW_PARALLEL, VIEW_PERSPECTIVE}) {
        SetViewType(scene, view, type);
        const Canvas software = Painted(kGouraud);
        Begin(kGouraud | RENDER_CULL);
        const auto differs = [](const auto& entry) {
            return !Is(entry.second.Rgb(), 3 / 255.0).Matches(ColorAt(entry.second.x, entry.second.y));
        };
        EXPECT_GT(software.size(), 2000u);
        EXPECT_LT(std::ranges::count_if(software, differs), 40) << type;
        RenderCleanup(scene, view);
        EXPECT_EQ(eglGetCurrentContext(), EGL_NO_CONTEXT);
    }
}

TEST_F(OpenGL, ShowsAnImageOfThreeChannelsWithItsPaddedRows)
{
    std::vector<uint8_t> pixels = {255, 0, 0, 99, 0, 255, 0, 99}; // one column of two rows
    VxHandle map = CreateImageMap2(scene, 1, 2, 3, pixels.data(), -4, 4, -4, 4, 0, MAPPING_LOCAL_XZ, 0);
    VxHandle box = CreateBox(scene, -3, -0.1, -3, 3, 0.1, 3);
    SetPrimImage(scene, box, map);
    RotatePrim(scene, box, 90, 0, 0);
    Begin(0);
    EXPECT_THAT((std::array{ColorAt(50, 30), ColorAt(50, 70)}),
                testing::UnorderedElementsAre(Is(1, 0, 0), Is(0, 1, 0)));
    EXPECT_EQ(glGetError(), GLenum(GL_NO_ERROR));
    RenderCleanup(scene, view);
}

TEST_F(OpenGL, AParallelViewReachesFartherOnlyForWhatLiesThere)
{
    SetViewYon(scene, view, 1e6);
    CreateBox(scene, -4, 0, 495, 4, 4, 500);
    Begin(0);
    EXPECT_NEAR(GetZBuffer(scene, view)[10][50], 499 / 999.0, 1e-4);
    RenderCleanup(scene, view);

    Wall(5000, nullptr);
    Begin(0);
    EXPECT_NEAR(GetZBuffer(scene, view)[10][50], 0.09, 0.01);
    EXPECT_THAT(ColorAt(50, 90), Is(1, 1, 1));
    RenderCleanup(scene, view);
}

TEST_F(OpenGL, GivesItsDepthsTopRowFirstAndTakesLines)
{
    CreateBox(scene, -4, 0, 0, 4, 4, 1);
    Begin(0);
    float** depths = GetZBuffer(scene, view);
    EXPECT_NEAR(depths[10][50], 0.5, 1e-4);
    EXPECT_EQ(depths[90][50], 1);
    const float blue[] = {0, 0, 1, 1};
    DrawLine(scene, view, DEVICE_OPENGL, nullptr, 0.04, -4, 2, 0.04, 4, 2, blue, &record);
    EXPECT_THAT(ColorAt(50, 90), Is(0, 0, 1));
    EXPECT_THAT(ColorAt(50, 10), Is(1, 1, 1));

    DrawPoint(scene, view, DEVICE_OPENGL, nullptr, 2.04, -2.04, 0, blue, &record);
    DrawFatPoint(scene, view, 0, nullptr, -2, -2, 0, 20, blue, &record);
    DrawPoint(scene, view, DEVICE_OPENGL, nullptr, 2.04, 2.04, 2, blue, &record);
    EXPECT_THAT((std::array{ColorAt(75, 75), ColorAt(25, 75), ColorAt(28, 75)}), testing::Each(Is(0, 0, 1)));
    EXPECT_THAT((std::array{ColorAt(75, 78), ColorAt(25, 82)}), testing::Each(Is(0, 0, 0)));
    EXPECT_THAT(ColorAt(75, 25), Is(1, 1, 1)) << "hidden";

    SetZBuffer(scene, view, std::vector<float>(100 * 100).data());
    EXPECT_THAT(ColorAt(50, 10), Is(0, 0, 0)) << "new depths clear the picture";
    EXPECT_EQ(GetZBuffer(scene, view)[10][50], 1);
    RenderCleanup(scene, view);
}

TEST_F(OpenGL, DrawsIntoTheCallersContextAndLeavesItCurrent)
{
    DeviceRecord own{};
    own.owns_context = 1;
    SetForegroundColor(scene, 0, 1, 0);
    Cube(1.01);
    EXPECT_EQ(Outline(scene, view, DEVICE_OPENGL, 0, nullptr, nullptr, &own), 0) << "without a context";

    eglBindAPI(EGL_OPENGL_API);
    EGLContext context = eglCreateContext(record.display, config, EGL_NO_CONTEXT, nullptr);
    ASSERT_TRUE(eglMakeCurrent(record.display, record.surface, record.surface, context));
    EXPECT_EQ(Outline(scene, view, DEVICE_OPENGL, 0, nullptr, nullptr, &own), 1);
    EXPECT_EQ(eglGetCurrentContext(), context);
    EXPECT_THAT(ColorAt(37, 50), Is(0, 1, 0));
    EXPECT_THAT(ColorAt(50, 50), Is(0, 0, 0));
}

TEST_F(OpenGL, ASurfaceThatIsGoneFailsTheSetUp)
{
    std::string told;
    SetDebugSink([&](std::string_view line) { told += line; });
    eglDestroySurface(record.display, record.surface);
    EXPECT_EQ(Render(scene, view, DEVICE_OPENGL, 0, nullptr, nullptr, &record), 0);
    EXPECT_EQ(record.owns_context, 0);
    EXPECT_EQ(told, "Error: ChoosePixelFormat failed\n");
}

} // namespace
