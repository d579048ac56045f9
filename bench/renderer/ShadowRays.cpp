// What a shadow ray costs with and without a light's memory of its last occluder.

#include "renderer/Measure.h"
#include "renderer/SphereField.h"
#include "renderer/api/Handles.h"
#include "renderer/trace/RayContext.h"
#include "renderer/trace/ShadowCaster.h"

#include <cstdio>

using namespace vextral;
using namespace vextral::bench;

namespace {

constexpr int kRuns = 5;
constexpr int kWidth = 1280;

/// The ways to `light` from the points that the view shows and that face it, in reading order.
std::vector<LightPath> PathsTo(const LightPrim& light, VxHandle scene, VxHandle view)
{
    struct Collector {
        const LightPrim& light;
        std::vector<LightPath> paths;
    } collector{light, {}};
    const PixelCallback collect = [](int, int, const PixelRecord* pixel, void* user) {
        auto& found = *static_cast<Collector*>(user);
        // The spheres have no transforms, so their local points are those of the world.
        const LightPath path = found.light.DirectionToLight({pixel->local[0], pixel->local[1], pixel->local[2]});
        if (path.ray.direction.Dot({pixel->normal[0], pixel->normal[1], pixel->normal[2]}) > 0.1)
            found.paths.push_back(path);
        return 0;
    };
    Tracer(scene, view, 0, 0, nullptr, collect, &collector);
    return collector.paths;
}

void Compare(int spheres)
{
    const SceneOwner owner = MakeScene();
    VxHandle view = SphereField(spheres).Build(owner.get(), kWidth);
    Scene& scene = *As<Scene>(owner.get());
    const std::vector<LightPath> paths = PathsTo(*scene.Lights().Newest(), owner.get(), view);
    const auto tree = scene.PrepareTracing();
    RayContext context(scene, *As<Viewpoint>(view), *tree);
    LightState& light = context.lights.front();

    int blocked = 0;
    const auto castAll = [&](bool remember) {
        blocked = 0;
        for (const LightPath& path : paths) {
            if (!remember)
                light.occluders.front() = nullptr;
            blocked += !ShadowCaster(context, light, SphereField::kFlags, 0).Cast(path);
        }
    };
    double with = HUGE_VAL, without = HUGE_VAL;
    for (int run = 0; run < kRuns; ++run) {
        with = std::min(with, timing::Seconds([&] { castAll(true); }));
        without = std::min(without, timing::Seconds([&] { castAll(false); }));
    }
    const double count = double(paths.size());
    std::printf("%8d %9.0f %% %7.0f %8.0f %6.2f\n", spheres, 100 * blocked / count, with * 1e9 / count,
                without * 1e9 / count, with / without);
}

} // namespace

int main()
{
    std::printf("nanoseconds per shadow ray, with and without the last occluder tried first\n");
    std::printf("%8s %11s %7s %8s %6s\n", "spheres", "blocked", "with", "without", "ratio");
    for (const int spheres : {1000, 20000, 100000})
        Compare(spheres);
}
