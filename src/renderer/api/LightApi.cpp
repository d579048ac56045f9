#include "renderer/api/Handles.h"
#include "renderer/lights/AreaLightPrim.h"
#include "renderer/lights/DirectionalLightPrim.h"
#include "renderer/lights/SpotLightPrim.h"

using namespace vextral;

namespace {

void SetFlag(VxHandle light, BoundingFlag flag, bool on)
{
    With<LightPrim>(light, [&](LightPrim& l) { l.SetFlag(flag, on); });
}

} // namespace

VxHandle CreateLight(VxHandle scene)
{
    return CreatePrim<LightPrim>(scene);
}

VxHandle CreateDirectionalLight(VxHandle scene)
{
    return CreatePrim<DirectionalLightPrim>(scene);
}

VxHandle CreateSpotLight(VxHandle scene)
{
    return CreatePrim<SpotLightPrim>(scene);
}

VxHandle CreateAreaLight(VxHandle scene)
{
    return CreatePrim<AreaLightPrim>(scene);
}

void SetLightLocation(VxHandle, VxHandle light, double x, double y, double z)
{
    With<LightPrim>(light, [&](LightPrim& l) { l.SetLocation({x, y, z}); });
}

void SetDirectionalLight(VxHandle, VxHandle light, double x, double y, double z)
{
    With<DirectionalLightPrim>(light, [&](DirectionalLightPrim& l) { l.SetDirection({x, y, z}); });
}

void SetSpotLightCoeffs(VxHandle, VxHandle light, double tx, double ty, double tz, double exponent, double inner,
                        double outer)
{
    With<SpotLightPrim>(light, [&](SpotLightPrim& l) { l.SetSpotCoefficients({tx, ty, tz}, exponent, inner, outer); });
}

void SetAreaLight(VxHandle, VxHandle light, int u, int v, int depth, double jitter)
{
    With<AreaLightPrim>(light, [&](AreaLightPrim& l) { l.SetAreaSampling(u, v, depth, jitter); });
}

void SetLightColor(VxHandle, VxHandle light, double r, double g, double b)
{
    With<LightPrim>(light, [&](LightPrim& l) { l.color = RtColor::FromRgb(r, g, b); });
}

void SetLightCoeffs(VxHandle, VxHandle light, double quadratic, double linear, double constant)
{
    With<LightPrim>(light, [&](LightPrim& l) { l.SetAttenuation(quadratic, linear, constant); });
}

void ShowLight(VxHandle, VxHandle light)
{
    SetFlag(light, RT_ACTIVE, true);
}

void HideLight(VxHandle, VxHandle light)
{
    SetFlag(light, RT_ACTIVE, false);
}

void SetLightShadowing(VxHandle, VxHandle light, int on)
{
    SetFlag(light, RT_NO_CAST_SHADOW, !on);
}

void SetLightVolumetric(VxHandle, VxHandle light, int on)
{
    SetFlag(light, RT_VOLUMETRIC, on);
}

void SetLightAttenuated(VxHandle, VxHandle light, int on)
{
    SetFlag(light, RT_NO_ATTENUATION, !on);
}

void ScaleAllLights(VxHandle scene, double r, double g, double b)
{
    With<Scene>(scene, [&](Scene& s) {
        for (const auto& light : s.Lights())
            light->color = light->color * RtColor::FromRgb(r, g, b);
    });
}
