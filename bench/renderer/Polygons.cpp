// What the polygon renderers cost, each figure as a ratio of two runs.

#include "geometry/MeshCsg.h"
#include "renderer/Measure.h"
#include "renderer/SphereField.h"
#include "renderer/api/Handles.h"
#include "renderer/csg/PrimTesselation.h"

#include <cmath>
#include <cstdio>

using namespace vextral::bench;
using timing::BestSeconds;

namespace {

constexpr int kRounds = 5;
constexpr int kPhong = RENDER_SMOOTH | RENDER_PHONG;

void Report(const char* what, double first, double second, const char* goal)
{
    std::printf("%-62s %8.1f ms / %8.1f ms = %5.2f (goal %s)\n", what, 1e3 * first, 1e3 * second, first / second, goal);
}

int Ignore(int, int, const PixelRecord*, void*)
{
    return 0;
}

/// A lit scene, seen from (0, 0, -3).
struct Stage {
    SceneOwner owner = MakeScene();
    VxHandle scene = owner.get(), view = CreateView(scene);

    explicit Stage(int width = 1280)
    {
        SetDefaultTexture(scene, CreateMatteTexture(scene, 1, 1, 1));
        SetLightLocation(scene, CreateLight(scene), 3, 4, -5);
        SetViewLocation(scene, view, 0, 0, -3);
        SetViewAngle(scene, view, 45);
        SetViewAspect(scene, view, 4.0 / 3);
        SetViewResolution(scene, view, width, width * 3 / 4);
    }

    /// A smooth ball of 4 * rows * rows triangles.
    void AddMesh(int rows)
    {
        const int columns = 2 * rows;
        std::vector<double> points;
        std::vector<int> faces;
        for (int row = 0; row <= rows; ++row) {
            for (int column = 0; column < columns; ++column) {
                const double down = M_PI * row / rows, around = 2 * M_PI * column / columns;
                points.insert(points.end(),
                              {std::sin(down) * std::cos(around), std::cos(down), std::sin(down) * std::sin(around)});
                const int here = row * columns + column, next = row * columns + (column + 1) % columns;
                if (row < rows)
                    faces.insert(faces.end(), {here, next, here + columns, next, next + columns, here + columns});
            }
        }
        CreateTriBag(scene, int(points.size() / 3), points.data(), points.data(), int(faces.size() / 3), faces.data(),
                     1);
    }

    template <class Renderer>
    double Time(Renderer renderer, int flags) const
    {
        return BestSeconds(kRounds, [&] { renderer(scene, view, 0, flags, nullptr, Ignore, nullptr); });
    }
};

void Meshes()
{
    UseThreads(1);
    Stage usual, finer, larger(2560);
    usual.AddMesh(224);
    finer.AddMesh(448);
    larger.AddMesh(224);
    const double render = usual.Time(Render, RENDER_SMOOTH), scanner = usual.Time(Scanner, RENDER_SMOOTH);
    Report("200,000 triangles: Render against Tracer on one thread", render, usual.Time(Tracer, 0), "0.5");
    Report("HiddenLine against Render", usual.Time(HiddenLine, 0), render, "2");
    Report("Render, 4 times the triangles", finer.Time(Render, RENDER_SMOOTH), render, "4.5");
    Report("Render, 4 times the pixels", larger.Time(Render, RENDER_SMOOTH), render, "4.5");
    Report("Scanner, 4 times the triangles", finer.Time(Scanner, RENDER_SMOOTH), scanner, "4.5");
    Report("Scanner, 4 times the pixels", larger.Time(Scanner, RENDER_SMOOTH), scanner, "4.5");
}

void Threads()
{
    const SceneOwner scene = MakeScene();
    VxHandle view = SphereField(1000, 4).Build(scene.get(), 1280);
    const auto timeOn = [&](int threads) {
        UseThreads(threads);
        return BestSeconds(kRounds, [&] {
            Scanner(scene.get(), view, 0, kPhong | RENDER_SHADOWS | RENDER_REFLECT, nullptr, Ignore, nullptr);
        });
    };
    Report("Scanner, 1,000 mirroring spheres: 1 thread against 8", timeOn(1), timeOn(8), "at least 4");
}

void HeightField()
{
    constexpr int kSide = 1025;
    Stage stage;
    VxHandle field = CreateHeightField(stage.scene, kSide, kSide);
    for (int row = 0; row < kSide; ++row)
        for (int column = 0; column < kSide; ++column)
            SetHeightFieldPoint(stage.scene, field, column, row,
                                float(8 * std::sin(0.1 * column) * std::cos(0.13 * row)));
    SetViewUp(stage.scene, stage.view, 0, 0, 1);
    SetViewLocation(stage.scene, stage.view, 512, 1400, 512);
    SetViewInterest(stage.scene, stage.view, 512, 0, 512);
    const double whole = stage.Time(Render, RENDER_SMOOTH);
    SetViewLocation(stage.scene, stage.view, 512, 1400, 1502);
    SetViewInterest(stage.scene, stage.view, 512, 0, 1502);
    Report("a height field: a tenth in view against all", stage.Time(Render, RENDER_SMOOTH), whole, "0.33");
}

/// A ring of 12 curves for a sweep.
void AddRing(VxHandle scene, VxHandle sweep, double x, double y, double radius)
{
    std::vector<double> points;
    for (int i = 0; i <= 24; ++i)
        points.insert(points.end(),
                      {x + radius * std::cos(M_PI * i / 12), y + radius * std::sin(M_PI * i / 12), double(i % 2)});
    AddContour(scene, sweep, CURVE_FLAGGED, 25, points.data());
}

void Lettering()
{
    // Rings in lines, each with the given radii.
    const auto timeOf = [](int rings, std::initializer_list<double> radii, bool onPlate = false) {
        return BestSeconds(kRounds, [&] {
            Stage stage;
            VxHandle text = CreateGlyph(stage.scene);
            if (onPlate)
                AddRing(stage.scene, text, 0, 0, 5);
            for (int ring = 0; ring < rings; ++ring)
                for (const double radius : radii)
                    AddRing(stage.scene, text, 0.1 * (ring % 20 - 10), 0.1 * (ring / 20 - rings / 40), radius);
            Render(stage.scene, stage.view, 0, RENDER_SMOOTH, nullptr, Ignore, nullptr);
        });
    };
    const auto letters = {0.045, 0.03}, crossing = {0.06}, holes = {0.03};
    Report("a sweep of 800 letters \"o\" against 200", timeOf(800, letters), timeOf(200, letters), "4.5");
    Report("800 rings that cross each other against 200", timeOf(800, crossing), timeOf(200, crossing), "6");
    Report("a plate with 800 holes against 200", timeOf(800, holes, true), timeOf(200, holes, true), "4.5");
}

void MarchingCubes()
{
    const auto timeWith = [](int steps) {
        return BestSeconds(kRounds, [&] {
            Stage stage;
            VxHandle blob = CreateBlob(stage.scene);
            for (int i = 0; i < 25; ++i)
                AddBlobSphereComponent(stage.scene, blob, std::sin(i), std::cos(2 * i), std::sin(3 * i), 0.7, 2);
            SetPrimUV(stage.scene, blob, steps, steps);
            TesselatePrim(stage.scene, stage.view, blob, nullptr, nullptr, nullptr);
        });
    };
    Report("marching cubes, twice the steps", timeWith(128), timeWith(64), "9");
}

void PolygonCSG()
{
    using namespace vextral;
    UseThreads(2); // as many as MeshCsg takes by itself
    Stage stage;
    VxHandle spheres[] = {CreateSphere(stage.scene, 0, 0, 0, 1), CreateSphere(stage.scene, 0.613, 0.217, 0.331, 0.9)};
    const auto collect = [&](int i) { return *As<Prim>(spheres[i])->GetTesselation({}); };
    for (VxHandle sphere : spheres)
        SetPrimUV(stage.scene, sphere, 256, 128);
    Prim* solid = As<Prim>(CreateCSG(stage.scene, CSG_DIFFERENCE, spheres[0], spheres[1]));
    As<Scene>(stage.scene)->PrepareShapes(Purpose::Polygons);
    std::printf("operands of %d triangles\n", collect(0).Count());

    const double alone = BestSeconds(kRounds, [a = collect(0), b = collect(1)] {
        PrimTesselation result;
        zelto::MeshCsg({zelto::CsgFlag::Difference}, a, b, result);
    });
    const auto timeAfterDropping = [&](std::initializer_list<VxHandle> dropped) {
        return BestSeconds(kRounds, [&] {
            for (VxHandle prim : dropped)
                As<Prim>(prim)->DropTesselation();
            solid->GetTesselation({});
        });
    };
    Report("polygon CSG against MeshCsg alone", timeAfterDropping({ToHandle(solid)}), alone, "2");
    Report("the same, with tesselating the operands", timeAfterDropping({spheres[0], spheres[1]}), alone, "2");
    Report("a second time", timeAfterDropping({}), alone, "0");
}

} // namespace

int main()
{
    timing::KeepFreedMemory();
    Meshes();
    Threads();
    HeightField();
    Lettering();
    MarchingCubes();
    PolygonCSG();
}
