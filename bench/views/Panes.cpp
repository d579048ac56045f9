// What four panes cost as scenes grow. Needs a display: without one, run it under xvfb-run.

#include "Timing.h"
#include "foundation/UserInterface.h"
#include "foundation/files/FileSelector.h"
#include "foundation/settings/GlobalState.h"
#include "model/AllObjects.h"
#include "model/CZeltoDoc.h"
#include "views/backdrop/Backdrop.h"
#include "views/opengl/FramePainter.h"
#include "views/opengl/OpenGLSetup.h"
#include "views/paint/GeometryCache.h"
#include "views/paint/Picking.h"
#include "views/paint/SceneView.h"
#include "views/projection/CameraNavigation.h"

#include <QGuiApplication>
#include <QOffscreenSurface>
#include <QOpenGLContext>
#include <QOpenGLFramebufferObject>

#include <fmt/format.h>

using namespace zelto;

namespace {

// Draws scenes of growing size into an offscreen framebuffer and prints a table row for each: the
// time of four panes while the camera orbits, the time of a pick, and the uploads of a frame while
// orbiting and after one cube has moved. main makes the OpenGL context current and binds the
// framebuffer before anything is measured, as the drawing depends on both. Measure then builds a
// new scene through the fill function it is given, so rows do not affect each other through their
// objects. MeasureBackdrop stands apart and times the refresh of a backdrop from a rendered line.
constexpr QSize kPaneSize(500, 375);
constexpr ViewType kPanes[] = {ViewType::Front, ViewType::Top, ViewType::Side, ViewType::Perspective};
constexpr double kSceneSide = 30.0;
constexpr int kRounds = 7;

// The order of the members matters: files is built from state and user, and document from all
// three, so they must come first and are destroyed last.
struct Scene {
    GlobalState state;
    UserInterface user;
    FileSelector files{state, user};
    CZeltoDoc document{{state, files, user}};

    template <class Kind>
    Kind& Add()
    {
        // The cast relies on AddTail returning the object it was handed.
        return static_cast<Kind&>(*document.AddTail(std::make_unique<Kind>(document)));
    }
};

// Fills the smallest cubic grid that holds count, centred on the origin. For 1000 the side is 10
// and the step 3, so cube 123 has the cell (3, 2, 1) and stands at (-6, -9, -12).
void AddCubes(Scene& scene, int count)
{
    const int side = int(std::ceil(std::cbrt(count)));
    const double step = kSceneSide / side;
    for (int i = 0; i < count; ++i) {
        Cube& cube = scene.Add<Cube>();
        cube.SetScale(Vector3(0.3 * step));
        cube.SetTranslate(Vector3(i % side, i / side % side, i / side / side) * step - Vector3(kSceneSide / 2.0));
    }
}

// Makes one wavy mesh of at least the wanted number of four-cornered faces. For 200000 the root is
// cut to 447, the side becomes 448, and the mesh has 448 * 448 = 200704 faces.
void AddLandscape(Scene& scene, int faces)
{
    const int side = int(std::sqrt(faces)) + 1;
    MeshData mesh;
    for (int y = 0; y <= side; ++y) {
        for (int x = 0; x <= side; ++x) {
            const double u = kSceneSide * (double(x) / side - 0.5);
            const double v = kSceneSide * (double(y) / side - 0.5);
            mesh.vertices.emplace_back(u, v, 2.0 * std::sin(u / 2.0) * std::cos(v / 2.0));
            // A row has side + 1 vertices, so adding side + 1 leads to the next row: with a side
            // of 448, corner 451 gives 451, 452, 901, 900. Some of these indices belong to
            // vertices added later in the loops; the mesh is handed over only when all are there.
            if (const int corner = y * (side + 1) + x; x < side && y < side)
                mesh.AddFace(corner, corner + 1, corner + side + 2, corner + side + 1);
        }
    }
    scene.Add<Cube>().GetCurrentWire().SetMesh(std::move(mesh));
}

void Measure(std::string_view what, void (*fill)(Scene&, int), int count, RenderMode mode)
{
    Scene scene;
    fill(scene, count);
    Object& dragged = scene.Add<Cube>();
    Camera& camera = scene.Add<Camera>();
    camera.SetPosition({25.0, -55.0, 30.0});
    scene.document.UpdateAllMatrices();
    scene.document.ResolveAllColors();

    // Built anew for each pane, because the pose is taken from the camera at that moment and has
    // to follow the orbit.
    const auto viewOf = [&](ViewType type) {
        return SceneView{.document = scene.document,
                         .projection = {type, kPaneSize.width(), kPaneSize.height(), {}, CameraPose::Of(camera)},
                         .settings = {.renderMode = mode},
                         .selected = &dragged,
                         .lookingThrough = &camera};
    };
    // Shared by the four painters and the pick, and declared before the painters so that it
    // outlives them.
    GeometryCache geometry;
    std::array painters{FramePainter(geometry), FramePainter(geometry), FramePainter(geometry), FramePainter(geometry)};
    FrameStatistics last;
    const auto paintPanes = [&] {
        for (size_t i = 0; i < painters.size(); ++i) {
            last = painters[i].DrawOpenGLScene(viewOf(kPanes[i]), {});
            // OpenGL only queues its commands; without waiting here, the clock would miss drawing
            // that is still under way.
            glFinish();
        }
    };
    // The first round fills the cache and is not timed, so that later figures show a running
    // program and not its start.
    paintPanes();

    const double frame = timing::BestMilliseconds(kRounds, [&] {
        NavigateCamera(camera, Navigation::Orbit, {2, 0}, kPaneSize);
        paintPanes();
    });
    // Kept now, since the next round overwrites last. Both hold the figures of the perspective
    // pane, which is drawn last.
    const FrameStatistics orbit = last;
    // Only this one object moves before the next round, so its uploads show what a drag costs
    // beside the untouched rest.
    dragged.SetTranslate(1.0, 0.0, 0.0);
    dragged.UpdateMatrix();
    paintPanes();
    const double pick = timing::BestMilliseconds(kRounds, [&] {
        PickObject(viewOf(ViewType::Top), geometry, {230, 200, 238, 208});
    });

    // frame covers four panes, so the rate of one is 1000 / (frame / 4): 20 ms for four gives 200
    // frames a second.
    fmt::print("{:>7} {:<6}{:<11}{:9.1f}{:9.1f}{:9.2f}{:7}{:>11}{:>11}\n", count, what,
               mode == RenderMode::Wireframe ? "wireframe" : "textured", frame, 4000.0 / frame, pick, last.drawCalls,
               fmt::format("{} + {}", orbit.uploadedWires, orbit.uploadedInstances),
               fmt::format("{} + {}", last.uploadedWires, last.uploadedInstances));
}

void MeasureBackdrop()
{
    constexpr QSize kPicture(1920, 1080);

    Scene scene;
    scene.state.RaytraceToOpenGLBackdrop = true;
    scene.state.RefreshRateOpenGLBackdrop = 1;
    Backdrop backdrop(scene.document.GetContext());
    backdrop.CreateRenderBackdrop(kPicture.width(), kPicture.height(), {});
    // Three bytes for each pixel of one row, 5760 in all.
    const std::vector<uint8_t> line(3 * kPicture.width());
    fmt::print("Refreshing a backdrop of side {} from a render of {} x {}: {:.2f} ms\n", scene.state.OpenGLBackdropSize,
               kPicture.width(), kPicture.height(),
               timing::BestMilliseconds(kRounds, [&] { backdrop.LineRendered(0, line); }));
}

} // namespace

int main(int argc, char** argv)
{
    // The default format has to be set before the context is created, which takes it over.
    QSurfaceFormat::setDefaultFormat(GetPaneFormat());
    const QGuiApplication application(argc, argv);
    QOffscreenSurface surface;
    surface.create();
    QOpenGLContext context;
    if (!context.create() || !context.makeCurrent(&surface)) {
        fmt::print(stderr, "No OpenGL here.\n");
        return 1;
    }
    QOpenGLFramebufferObjectFormat format;
    format.setAttachment(QOpenGLFramebufferObject::CombinedDepthStencil);
    format.setSamples(4);
    // Needs the current context, and is declared after it so that it is released while the context
    // still exists. Its fixed size and samples make the result independent of any window.
    QOpenGLFramebufferObject frame(kPaneSize, format);
    frame.bind();

    MeasureBackdrop();
    fmt::print("Draw calls and uploads (wires + placements) are those of one pane in one frame.\n");
    fmt::print("{:25}{:>9}{:>9}{:>9}{:>7}{:>11}{:>11}\n", "", "4 panes", "a pane", "pick", "draw", "uploads",
               "uploads");
    fmt::print("{:25}{:>9}{:>9}{:>9}{:>7}{:>11}{:>11}\n", "", "ms", "fps", "ms", "calls", "orbiting", "dragging");
    for (const RenderMode mode : {RenderMode::Textured, RenderMode::Wireframe}) {
        for (const int count : {1, 1000, 10000, 100000})
            Measure("cubes", AddCubes, count, mode);
        Measure("faces", AddLandscape, 200000, mode);
    }
}
