#pragma once

#include "Timing.h"
#include "renderer/vextral2.h"

#include <algorithm>
#include <cstdlib>
#include <memory>
#include <string>
#include <vector>

namespace vextral::bench {

using SceneOwner = std::unique_ptr<void, decltype(&FreeScene)>;

inline SceneOwner MakeScene()
{
    return {NewScene(), FreeScene};
}

inline void UseThreads(int count)
{
    setenv("VEXTRAL_THREADS", std::to_string(count).c_str(), 1);
}

/// What one render took.
struct Timing {
    double tree = 1e30, trace = 1e30; ///< seconds
    double rays = 0;                  ///< eye, reflected and transmitted
    double shadowRays = 0;
    double brightness = 0; ///< the mean of all colors, each cut off at 1

    void KeepBest(const Timing& run)
    {
        *this = {std::min(tree, run.tree), std::min(trace, run.trace), run.rays, run.shadowRays, run.brightness};
    }
};

/// Times the set-up, and then one Tracer call whose callback stores the colors.
inline Timing TimeTracer(VxHandle scene, VxHandle view, int flags)
{
    struct Picture {
        int width = 0, height = 0;
        std::vector<float> rgb;
    } picture;
    GetViewResolution(scene, view, &picture.width, &picture.height);
    picture.rgb.resize(size_t(3) * picture.width * picture.height);
    const PixelCallback store = [](int x, int y, const PixelRecord* pixel, void* user) {
        auto& target = *static_cast<Picture*>(user);
        std::copy_n(pixel->rgba, 3, &target.rgb[3 * (size_t(y) * target.width + x)]);
        return 0;
    };

    const double tree = timing::Seconds([&] { SetupTracer(scene, view, flags); });
    const double trace = timing::Seconds([&] { Tracer(scene, view, 0, flags, nullptr, store, &picture); });
    int eye, shadow, reflected, transmitted;
    GetTraceStatistics(scene, view, nullptr, &eye, &shadow, &reflected, &transmitted, nullptr, nullptr, nullptr,
                       nullptr, nullptr);
    double sum = 0;
    for (const float color : picture.rgb)
        sum += std::min(color, 1.0f);
    return {tree, trace, double(eye) + reflected + transmitted, double(shadow), sum / double(picture.rgb.size())};
}

} // namespace vextral::bench
