// How time and memory grow with the size of meshes, height fields and trimmed surfaces.

#include "renderer/Measure.h"
#include "renderer/Surfaces.h"

#include <cstdio>
#include <ctime>
#include <functional>
#include <malloc.h>

using namespace vextral;
using namespace vextral::bench;

namespace {

constexpr int kRuns = 5;

double BytesInUse()
{
    const auto heap = mallinfo2();
    return double(heap.uordblks + heap.hblkhd);
}

/// Of the processor, so that other programs matter less.
double CpuSeconds(const std::function<void()>& work)
{
    const std::clock_t start = std::clock();
    work();
    return double(std::clock() - start) / CLOCKS_PER_SEC;
}

void Report(const char* what, double figure, const char* goal = "")
{
    std::printf("%-58s %10.3f  %s\n", what, figure, goal);
}

VxHandle SetStage(VxHandle scene)
{
    VxHandle texture = CreateMatteTexture(scene, 0.8, 0.7, 0.6);
    SetTextureReflection(scene, texture, 0.2);
    SetDefaultTexture(scene, texture);
    CreateDisc(scene, 0, 0, 0, 0, 1, 0, 0, 40);
    SetLightLocation(scene, CreateLight(scene), 20, 30, -40);
    SetLightLocation(scene, CreateLight(scene), -30, 25, -10);
    VxHandle view = CreateView(scene);
    SetViewLocation(scene, view, 0, 14, -22);
    SetViewResolution(scene, view, 1280, 960);
    SetViewAspect(scene, view, 4.0 / 3);
    return view;
}

void MeasureTracing()
{
    UseThreads(1);
    const SceneOwner scenes[] = {MakeScene(), MakeScene()};
    VxHandle views[2];
    double best[] = {HUGE_VAL, HUGE_VAL};
    for (const int i : {0, 1}) {
        views[i] = SetStage(scenes[i].get());
        BumpyRing(i ? 1'000'000 : 200'000).Create(scenes[i].get());
        SetupTracer(scenes[i].get(), views[i], 0);
    }
    for (int run = 0; run < 2 * kRuns; ++run) {
        const int i = run % 2;
        best[i] = std::min(best[i],
                           CpuSeconds([&] { TimeTracer(scenes[i].get(), views[i], RENDER_SHADOWS | RENDER_REFLECT); }));
    }
    Report("tracing 1,000,000 triangles over 200,000", best[1] / best[0], "at most 1.5");
}

void MeasureSetUp(int threads)
{
    UseThreads(threads);
    BumpyRing ring(1'000'000);
    const SceneOwner owner = MakeScene();
    VxHandle scene = owner.get(), view = SetStage(scene);
    const auto setUp = [&] { return timing::Seconds([&] { SetupTracer(scene, view, 0); }); };
    setUp();
    const double empty = BytesInUse();
    VxHandle mesh = ring.Create(scene);
    std::printf("1,000,000 triangles on %d threads:\n", threads);
    Report("  seconds of the first set-up", setUp());
    const double alone = BytesInUse();
    Report("  bytes for a triangle", (alone - empty) / ring.Triangles(), "at most 200");
    for (int i = 0; i < 100; ++i)
        TranslatePrim(scene, CreateClone(scene, mesh), 0, 0, 25 * i);
    RotatePrim(scene, mesh, 10, 0, 0);
    Report("  seconds of a set-up after 100 clones and a move", setUp(), "nothing is built");
    Report("  memory with the clones over that without", (BytesInUse() - empty) / (alone - empty), "1");
}

void MeasureField()
{
    Hills hills(4097);
    const SceneOwner scene = MakeScene();
    VxHandle view = SetStage(scene.get());
    SetupTracer(scene.get(), view, 0);
    const double before = BytesInUse();
    hills.Create(scene.get());
    SetupTracer(scene.get(), view, 0);
    Report("a 16-bit field of 4097 x 4097, over its samples' size", (BytesInUse() - before) / (2.0 * 4097 * 4097),
           "at most 0.1");
}

/// `work` makes a shape of so many triangles, and returns the seconds of the part that counts.
void MeasureGrowth(const char* what, int triangles, const std::function<double(VxHandle scene, int triangles)>& work)
{
    double small = HUGE_VAL, large = HUGE_VAL;
    for (int run = 0; run < kRuns; ++run) {
        small = std::min(small, work(MakeScene().get(), triangles));
        large = std::min(large, work(MakeScene().get(), 4 * triangles));
    }
    std::printf("%s: %.3f s for %d triangles\n", what, small, triangles);
    Report("  for four times as many, over that", large / small, "below 5");
}

double Smooth(VxHandle scene, int triangles)
{
    VxHandle bag = BumpyRing(triangles).Create(scene, false);
    return CpuSeconds([&] { SmoothTriBag(scene, bag, 40); });
}

double Subdivide(VxHandle scene, int triangles)
{
    const BumpyRing ring(triangles);
    CreateLoopSurface(scene, int(ring.vertices.size()), &ring.vertices[0].x, ring.Triangles(), ring.faces.data());
    VxHandle view = CreateView(scene);
    return CpuSeconds([&] { SetupTracer(scene, view, 0); });
}

double Refine(VxHandle scene, int triangles)
{
    constexpr int kSide = 40;
    std::vector<RtVector> points;
    for (int i = 0; i < kSide * kSide; ++i)
        points.push_back({double(i % kSide), double(i / kSide), std::sin(i * i)});
    VxHandle surface = CreateNURB2(scene, 4, kSide, 4, kSide, nullptr, nullptr, &points[0].x);
    const double outline[] = {1, 1, 0, 36, 2, 0, 35, 36, 0, 2, 35, 0};
    AddTrimCurve(scene, surface, 4, outline);
    SetNURBTesselationAngle(scene, surface, 2);
    SetNURBTesselationTris(scene, surface, triangles);
    return CpuSeconds([&] { TesselateNURB(scene, surface); });
}

} // namespace

int main()
{
    // Freed memory is kept, or the small runs would reuse pages while the large ones wait for fresh ones.
    mallopt(M_MMAP_MAX, 0);
    mallopt(M_TRIM_THRESHOLD, INT32_MAX);
    MeasureSetUp(1);
    MeasureSetUp(8);
    MeasureTracing();
    MeasureField();
    MeasureGrowth("SmoothTriBag", 50'000, Smooth);
    MeasureGrowth("Loop subdivision, with the mesh's tree", 50'000, Subdivide);
    MeasureGrowth("TesselateNURB", 50'000, Refine);
}
