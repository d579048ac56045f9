// What the single operations of Vextral2 cost on one thread, and how the costs grow with the scene.

#include "renderer/Measure.h"
#include "renderer/SphereField.h"

#include <cmath>
#include <cstdio>
#include <map>

using namespace vextral::bench;

namespace {

constexpr int kRuns = 5;
constexpr int kWidth = 512;

Timing BestTiming(VxHandle scene, VxHandle view, int flags)
{
    Timing best;
    for (int run = 0; run < kRuns; ++run)
        best.KeepBest(TimeTracer(scene, view, flags));
    return best;
}

double NanosecondsPerRay(const Timing& t)
{
    return t.trace * 1e9 / (t.rays + t.shadowRays);
}

/// With `equalCover` the spheres shrink as their number grows, so that the rays hit equally often and only the
/// search differs. Without it, a few spheres leave the picture nearly empty.
void RaysBySceneSize(bool equalCover)
{
    std::printf("nanoseconds per ray, %s\n",
                equalCover ? "spheres that cover the same share of the picture" : "spheres of one size");
    std::printf("%8s %9s %7s %7s %10s %7s\n", "spheres", "tree (ms)", "eye", "shadow", "reflected", "all");
    std::map<int, double> cost;
    for (const int count : {1, 100, 10000, 100000}) {
        if (equalCover && count == 1) // it would swallow the eye
            continue;
        const SceneOwner scene = MakeScene();
        VxHandle view = SphereField(count, equalCover ? std::sqrt(10000.0 / count) : 1).Build(scene.get(), kWidth);
        const Timing eye = BestTiming(scene.get(), view, 0), shadow = BestTiming(scene.get(), view, RENDER_SHADOWS);
        const Timing mirror = BestTiming(scene.get(), view, RENDER_REFLECT);
        cost[count] = NanosecondsPerRay(BestTiming(scene.get(), view, SphereField::kFlags));
        std::printf("%8d %9.1f %7.0f ", count, eye.tree * 1e3, NanosecondsPerRay(eye));
        if (mirror.rays > 1.25 * eye.rays) // otherwise the further rays are too few to show
            std::printf("%7.0f %10.0f", (shadow.trace - eye.trace) * 1e9 / shadow.shadowRays,
                        (mirror.trace - eye.trace) * 1e9 / (mirror.rays - eye.rays));
        else
            std::printf("%7s %10s", "-", "-");
        std::printf(" %7.0f\n", cost[count]);
    }
    std::printf("a ray among 10,000 costs %.2f times one among 100 (goal: below 3)\n\n", cost[10000] / cost[100]);
}

void AreaLight()
{
    const SceneOwner owner = MakeScene();
    VxHandle scene = owner.get(), view = SphereField(1000).Build(scene, kWidth);
    VxHandle light = CreateAreaLight(scene);
    ScalePrim(scene, light, 4, 1, 4);
    TranslatePrim(scene, light, 0, 30, -20);
    SetAreaLight(scene, light, 4, 4, 2, 0);
    std::printf("area light, 4 x 4 of depth 2: %.0f ns per ray\n",
                NanosecondsPerRay(BestTiming(scene, view, RENDER_SHADOWS)));
}

void Noise()
{
    constexpr int kCalls = 200000;
    const double seconds = timing::BestSeconds(kRuns, [] {
        double value = 0;
        for (int i = 0; i < kCalls; ++i) {
            const double point[3] = {i * 0.013, i * 0.007, 1};
            fnoise(point, 2, 0.5, 4, &value);
        }
    });
    std::printf("fnoise of 4 octaves: %.1f million calls a second\n", kCalls / seconds / 1e6);
}

void SetNamesInOrder(VxHandle scene, int count)
{
    for (int i = 0; i < count; ++i)
        SetNameValue(scene, std::to_string(10000000 + i).c_str(), i);
}

void CreateAndDeleteSpheres(VxHandle scene, int count)
{
    std::vector<VxHandle> spheres;
    for (int i = 0; i < count; ++i)
        spheres.push_back(CreateSphere(scene, i, 0, 0, 1));
    for (VxHandle sphere : spheres)
        DeletePrim(scene, sphere);
}

void Growth(const char* name, void (*work)(VxHandle, int))
{
    const auto each = [&](int count) {
        return timing::BestSeconds(kRuns, [&] { work(MakeScene().get(), count); }) * 1e9 / count;
    };
    std::printf("%s: %.0f ns each of 10,000, %.0f ns each of 100,000\n", name, each(10000), each(100000));
}

} // namespace

int main()
{
    UseThreads(1);
    RaysBySceneSize(false);
    RaysBySceneSize(true);
    AreaLight();
    Noise();
    Growth("names in ascending order", SetNamesInOrder);
    Growth("spheres created and deleted", CreateAndDeleteSpheres);
}
