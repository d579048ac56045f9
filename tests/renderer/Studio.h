#pragma once

#include "renderer/math/RtVector.h"
#include "renderer/vextral2.h"

#include <gmock/gmock.h>

#include <array>
#include <cstdlib>
#include <functional>
#include <vector>

namespace vextral {

inline void PrintTo(const RtVector& v, std::ostream* out)
{
    *out << '(' << v.x << ", " << v.y << ", " << v.z << ')';
}

} // namespace vextral

namespace vextral::test {

constexpr int kAllRays = RENDER_SHADOWS | RENDER_REFLECT | RENDER_REFRACT;
constexpr float kMiss = 1e6;

struct Pixel : PixelRecord {
    int x, y;

    RtVector Rgb() const { return {rgba[0], rgba[1], rgba[2]}; }
    RtVector Normal() const { return {normal[0], normal[1], normal[2]}; }
    RtVector Local() const { return {local[0], local[1], local[2]}; }
    RtVector Uv() const { return {uv[0], uv[1], 0}; }
};

struct Statistics {
    int rays, eye, shadow, reflected, transmitted, boxes, pops, tests, hits, volume;

    bool operator==(const Statistics&) const = default;
};

/// Matches a vector or a color within `tolerance` in each component.
inline testing::Matcher<RtVector> Is(double x, double y, double z, double tolerance = 2e-6)
{
    using namespace testing;
    return AllOf(Field("x", &RtVector::x, DoubleNear(x, tolerance)), Field("y", &RtVector::y, DoubleNear(y, tolerance)),
                 Field("z", &RtVector::z, DoubleNear(z, tolerance)));
}

inline testing::Matcher<RtVector> Is(const RtVector& v, double tolerance = 2e-6)
{
    return Is(v.x, v.y, v.z, tolerance);
}

inline testing::Matcher<RtVector> IsGrey(double level, double tolerance = 2e-6)
{
    return Is(level, level, level, tolerance);
}

/// A pixel callback that appends to a std::vector<Pixel>.
inline int CollectPixel(int x, int y, const PixelRecord* record, void* user)
{
    static_cast<std::vector<Pixel>*>(user)->push_back({*record, x, y});
    return 0;
}

/// An empty scene with a view.
class Studio : public testing::Test {
protected:
    using TracerFunction = decltype(&Tracer);

    ~Studio() override
    {
        FreeScene(scene);
        unsetenv("VEXTRAL_THREADS");
    }

    static void UseThreads(int count) { setenv("VEXTRAL_THREADS", std::to_string(count).c_str(), 1); }

    void LookAtOrigin(const RtVector& eye, double degrees, int side)
    {
        SetViewLocation(scene, view, eye.x, eye.y, eye.z);
        SetViewAngle(scene, view, degrees);
        SetViewResolution(scene, view, side, side);
    }

    std::vector<Pixel> Picture(int flags = 0, TracerFunction tracer = Tracer)
    {
        std::vector<Pixel> pixels;
        tracer(scene, view, 0, flags, nullptr, CollectPixel, &pixels);
        return pixels;
    }

    /// Traces with functions that may capture. `onRowEnd` is the abort callback.
    void TraceWith(
        TracerFunction tracer, int flags, std::function<bool(int, int, const PixelRecord&)> onPixel,
        std::function<bool()> onRowEnd = [] { return false; })
    {
        auto both = std::tie(onPixel, onRowEnd);
        using Both = decltype(both);
        tracer(
            scene, view, 0, flags, [](void* user) -> int { return std::get<1>(*static_cast<Both*>(user))(); },
            [](int x, int y, const PixelRecord* p, void* user) -> int {
                return std::get<0>(*static_cast<Both*>(user))(x, y, *p);
            },
            &both);
    }

    /// What the ray from `origin` along `direction` finds. It is the last of four parallel ones, a unit apart.
    Pixel Probe(const RtVector& origin, const RtVector& direction, int flags = 0)
    {
        const RtVector interest = origin + direction;
        SetViewType(scene, view, VIEW_PARALLEL);
        SetViewResolution(scene, view, 2, 2);
        SetViewScale(scene, view, 1);
        SetViewLocation(scene, view, origin.x, origin.y, origin.z);
        SetViewInterest(scene, view, interest.x, interest.y, interest.z);
        return Picture(flags).at(3);
    }

    /// Looks down on the floor at (x, z), from just above it.
    RtVector FloorColor(double x, double z, int flags = 0) { return Probe({x, 0.5, z}, {0, -1, 0}, flags).Rgb(); }

    VxHandle Wearing(VxHandle texture, VxHandle prim)
    {
        SetPrimTexture(scene, prim, texture);
        return prim;
    }

    /// A large disc at y = 0, facing up.
    VxHandle Floor(VxHandle texture) { return Wearing(texture, CreateDisc(scene, 0, 0, 0, 0, 1, 0, 0, 500)); }
    /// A large disc at this z, facing -z.
    VxHandle Wall(double z, VxHandle texture) { return Wearing(texture, CreateDisc(scene, 0, 0, z, 0, 0, -1, 0, 500)); }

    /// Shows its color without any light.
    VxHandle Glowing(double r, double g, double b)
    {
        VxHandle texture = CreateMatteTexture(scene, r, g, b);
        SetTextureEmissive(scene, texture, 1);
        SetTextureDiffuse(scene, texture, 0);
        return texture;
    }

    /// Shows exactly the light that falls on it.
    VxHandle Chalk()
    {
        VxHandle texture = CreateMatteTexture(scene, 1, 1, 1);
        SetTextureEmissive(scene, texture, 0);
        SetTextureDiffuse(scene, texture, 1);
        return texture;
    }

    /// Does nothing but let light through.
    VxHandle Glass(double transmission, double ior = 1)
    {
        VxHandle texture = Chalk();
        SetTextureDiffuse(scene, texture, 0);
        SetTextureTransmission(scene, texture, transmission);
        SetTextureIOR(scene, texture, ior);
        return texture;
    }

    VxHandle LightAt(double x, double y, double z, VxHandle (*create)(VxHandle) = CreateLight)
    {
        VxHandle light = create(scene);
        SetLightLocation(scene, light, x, y, z);
        return light;
    }

    Statistics Counters()
    {
        Statistics s{};
        GetTraceStatistics(scene, view, &s.rays, &s.eye, &s.shadow, &s.reflected, &s.transmitted, &s.boxes, &s.pops,
                           &s.tests, &s.hits, &s.volume);
        return s;
    }

    VxHandle scene = NewScene();
    VxHandle view = CreateView(scene);
};

} // namespace vextral::test
