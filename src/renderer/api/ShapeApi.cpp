#include "renderer/api/Handles.h"
#include "renderer/prims/BoxPrim.h"
#include "renderer/prims/DiscPrim.h"
#include "renderer/prims/SpherePrim.h"

using namespace vextral;

VxHandle CreateSphere(VxHandle scene, double x, double y, double z, double radius)
{
    return CreatePrim<SpherePrim>(scene, RtVector{x, y, z}, radius);
}

void SetSphereRadius(VxHandle, VxHandle sphere, double radius)
{
    Reshape<SpherePrim>(sphere, [&](SpherePrim& p) { p.SetRadius(radius); });
}

void GetSphereRadius(VxHandle scene, VxHandle sphere, double* radius)
{
    Give(radius, scene ? With<SpherePrim>(sphere, [](SpherePrim& p) { return p.Radius(); }) : 0);
}

VxHandle CreateBox(VxHandle scene, double x0, double y0, double z0, double x1, double y1, double z1)
{
    return CreatePrim<BoxPrim>(scene, RtVector{x0, y0, z0}, RtVector{x1, y1, z1});
}

VxHandle CreateDisc(VxHandle scene, double x, double y, double z, double nx, double ny, double nz, double inner,
                    double outer)
{
    return CreatePrim<DiscPrim>(scene, RtVector{x, y, z}, RtVector{nx, ny, nz}, inner, outer);
}

void SetDiscRadii(VxHandle, VxHandle disc, double inner, double outer)
{
    Reshape<DiscPrim>(disc, [&](DiscPrim& p) { p.SetRadii(inner, outer); });
}
