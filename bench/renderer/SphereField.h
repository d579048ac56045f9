#pragma once

#include "renderer/math/Random.h"
#include "renderer/vextral2.h"

#include <ostream>
#include <vector>

namespace vextral::bench {

/// Benchmark scene B1, for Vextral2 and for POV-Ray: many small mirroring spheres under two lights. It tests the
/// tree, shadows and incoherent rays.
class SphereField {
public:
    static constexpr int kFlags = RENDER_SHADOWS | RENDER_REFLECT | RENDER_REFRACT;

    explicit SphereField(int count = 20000, double size = 1)
    {
        Random random(12345);
        const auto next = [&](double from, double range) { return from + range * random.Next() / Random::kMax; };
        while (int(m_spheres.size()) < count)
            m_spheres.push_back({next(-10, 20), next(-10, 20), next(-10, 20), size * next(0.1, 0.15), next(0.3, 0.7),
                                 next(0.3, 0.7), next(0.3, 0.7)});
    }

    /// Fills `scene` and returns its view, which has the sides 4 : 3.
    VxHandle Build(VxHandle scene, int width) const
    {
        for (const Sphere& s : m_spheres) {
            VxHandle texture = CreateMatteTexture(scene, s.r, s.g, s.b);
            SetTextureEmissive(scene, texture, 0.05);
            SetTextureDiffuse(scene, texture, 0.7);
            SetTextureSpecular(scene, texture, 0.4);
            SetTexturePhongCoeff(scene, texture, 20);
            SetTextureReflection(scene, texture, 0.2);
            SetPrimTexture(scene, CreateSphere(scene, s.x, s.y, s.z, s.radius), texture);
        }
        for (const Light& l : kLights) {
            VxHandle light = CreateLight(scene);
            SetLightLocation(scene, light, l.x, l.y, l.z);
            SetLightColor(scene, light, l.strength, l.strength, l.strength);
        }
        SetMaxTracingDepth(scene, 5);
        SetMinTracingWeight(scene, 0.001);
        VxHandle view = CreateView(scene);
        SetViewLocation(scene, view, 0, 0, -30);
        SetViewAngle(scene, view, 41.11209044);
        SetViewAspect(scene, view, 4.0 / 3);
        SetViewResolution(scene, view, width, width * 3 / 4);
        return view;
    }

    void WritePov(std::ostream& out) const
    {
        out.precision(12);
        out << "#version 3.7;\n"
               "global_settings { assumed_gamma 1 max_trace_level 5 adc_bailout 0.001 ambient_light 0 }\n"
               "camera { location <0, 0, -30> right x * 4 / 3 up y angle 53.130102354 look_at 0 }\n"
               "#declare F = finish { ambient 0 emission 0.05 diffuse 0.7 phong 0.4 phong_size 20 reflection 0.2 }\n";
        for (const Light& l : kLights)
            out << "light_source { <" << l.x << ", " << l.y << ", " << l.z << "> rgb " << l.strength << " }\n";
        for (const Sphere& s : m_spheres)
            out << "sphere { <" << s.x << ", " << s.y << ", " << s.z << ">, " << s.radius << " pigment { rgb <" << s.r
                << ", " << s.g << ", " << s.b << "> } finish { F } }\n";
    }

private:
    struct Sphere {
        double x, y, z, radius, r, g, b;
    };

    struct Light {
        double x, y, z, strength;
    };

    static constexpr Light kLights[] = {{20, 30, -40, 0.7}, {-30, 10, -30, 0.5}};

    std::vector<Sphere> m_spheres;
};

} // namespace vextral::bench
