#include "renderer/api/Handles.h"

#include <algorithm>

using namespace vextral;

namespace {

constexpr int kMaxScanlineDepth = 31;

template <class Value>
void Set(VxHandle view, Value Viewpoint::*field, const std::type_identity_t<Value>& value)
{
    With<Viewpoint>(view, [&](Viewpoint& v) { v.*field = value; });
}

template <class Value>
void SetIfPositive(VxHandle view, Value Viewpoint::*field, Value value)
{
    if (value > 0)
        Set(view, field, value);
}

template <class Value>
Value Get(VxHandle view, Value Viewpoint::*field)
{
    return With<Viewpoint>(view, [&](Viewpoint& v) { return v.*field; });
}

} // namespace

VxHandle CreateView(VxHandle scene)
{
    return With<Scene>(scene, [](Scene& s) { return ToHandle(s.views.Add(std::make_unique<Viewpoint>())); });
}

VxHandle GetActiveView(VxHandle scene)
{
    return With<Scene>(scene, [](Scene& s) { return ToHandle(s.views.Newest()); });
}

void DeleteAllViews(VxHandle scene)
{
    With<Scene>(scene, [](Scene& s) { s.views.Clear(); });
}

void SetViewLocation(VxHandle, VxHandle view, double x, double y, double z)
{
    Set(view, &Viewpoint::location, {x, y, z});
}

void SetViewInterest(VxHandle, VxHandle view, double x, double y, double z)
{
    Set(view, &Viewpoint::interest, {x, y, z});
}

void SetViewUp(VxHandle, VxHandle view, double x, double y, double z)
{
    Set(view, &Viewpoint::up, {x, y, z});
}

void SetViewAngle(VxHandle, VxHandle view, double degrees)
{
    if (std::fabs(degrees) < 180)
        Set(view, &Viewpoint::angle, degrees * kPi / 360);
}

void SetViewScale(VxHandle, VxHandle view, double scale)
{
    Set(view, &Viewpoint::scale, scale);
}

void SetViewType(VxHandle, VxHandle view, int type)
{
    Set(view, &Viewpoint::view_type, type);
}

void SetViewResolution(VxHandle, VxHandle view, int width, int height)
{
    Set(view, &Viewpoint::width, width);
    Set(view, &Viewpoint::height, height);
}

void SetViewAspect(VxHandle, VxHandle view, double aspect)
{
    Set(view, &Viewpoint::aspect, aspect);
}

void SetViewHither(VxHandle, VxHandle view, double distance)
{
    Set(view, &Viewpoint::hither, distance);
}

void SetViewYon(VxHandle, VxHandle view, double distance)
{
    Set(view, &Viewpoint::yon, distance);
}

void SetViewFocalDistance(VxHandle, VxHandle view, double distance)
{
    SetIfPositive(view, &Viewpoint::focal_distance, distance);
}

void SetViewAperture(VxHandle, VxHandle view, double aperture)
{
    SetIfPositive(view, &Viewpoint::aperture, aperture);
}

void SetViewBlurSamples(VxHandle, VxHandle view, int count)
{
    SetIfPositive(view, &Viewpoint::blur_samples, count);
}

void SetViewScanlineDepth(VxHandle, VxHandle view, int depth)
{
    Set(view, &Viewpoint::scanline_depth, std::clamp(depth, 1, kMaxScanlineDepth));
}

void SetViewVolumeSteps(VxHandle, VxHandle view, int min, int max)
{
    Set(view, &Viewpoint::volume_min_steps, min);
    Set(view, &Viewpoint::volume_max_steps, max);
}

void SetViewVolumeResolution(VxHandle, VxHandle view, double step)
{
    Set(view, &Viewpoint::volume_resolution, float(step));
}

void GetViewLocation(VxHandle, VxHandle view, double* x, double* y, double* z)
{
    Give(x, y, z, Get(view, &Viewpoint::location));
}

void GetViewInterest(VxHandle, VxHandle view, double* x, double* y, double* z)
{
    Give(x, y, z, Get(view, &Viewpoint::interest));
}

void GetViewUp(VxHandle, VxHandle view, double* x, double* y, double* z)
{
    Give(x, y, z, Get(view, &Viewpoint::up));
}

void GetViewAngle(VxHandle, VxHandle view, double* half_radians)
{
    Give(half_radians, Get(view, &Viewpoint::angle));
}

void GetViewScale(VxHandle, VxHandle view, double* scale)
{
    Give(scale, Get(view, &Viewpoint::scale));
}

int GetViewType(VxHandle, VxHandle view, int* type)
{
    return Give(type, Get(view, &Viewpoint::view_type));
}

void GetViewResolution(VxHandle, VxHandle view, int* width, int* height)
{
    Give(width, Get(view, &Viewpoint::width));
    Give(height, Get(view, &Viewpoint::height));
}
