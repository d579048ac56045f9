/*
 * Creates the basic shapes and changes their dimensions afterwards. Creation packs loose
 * coordinates into vectors and passes them to CreatePrim with the prim's type; the later calls
 * resolve the handle to that same type before touching it. Dimension changes go through Reshape,
 * and plain reads go through With. Shapes given as point arrays are checked for a null array
 * before any point is read.
 */
#include "renderer/api/Arrays.h"
#include "renderer/api/Handles.h"
#include "renderer/prims/BilinearPrim.h"
#include "renderer/prims/BoxPrim.h"
#include "renderer/prims/ConePrim.h"
#include "renderer/prims/DiscPrim.h"
#include "renderer/prims/PolygonPrim.h"
#include "renderer/prims/SpherePrim.h"
#include "renderer/prims/SuperQPrim.h"
#include "renderer/prims/TorusPrim.h"
#include "renderer/prims/TriPrim.h"

using namespace vextral;

VxHandle CreateSphere(VxHandle scene, double x, double y, double z, double radius)
{
    return CreatePrim<SpherePrim>(scene, RtVector{x, y, z}, radius);
}

void SetSphereRadius(VxHandle, VxHandle sphere, double radius)
{
    // The handle is resolved as a SpherePrim, not as a general prim, since the radius belongs to
    // that type alone.
    Reshape<SpherePrim>(sphere, [&](SpherePrim& p) { p.SetRadius(radius); });
}

void GetSphereRadius(VxHandle scene, VxHandle sphere, double* radius)
{
    // Unlike the setter, this needs a non-null scene; without one the radius is reported as 0.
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

VxHandle CreateCone(VxHandle scene, double bx, double by, double bz, double br, double ax, double ay, double az,
                    double ar)
{
    // Each end is passed as a point followed by its radius, base first, although the parameters
    // arrive as loose numbers.
    return CreatePrim<ConePrim>(scene, RtVector{bx, by, bz}, br, RtVector{ax, ay, az}, ar);
}

VxHandle CreateCylinder(VxHandle scene, double bx, double by, double bz, double ax, double ay, double az, double r)
{
    // A cylinder is a cone with equal radii: r = 2 gives 2 at the base and 2 at the apex. The
    // result is therefore a ConePrim, and the end cap and radius calls for cones work on it too.
    return CreateCone(scene, bx, by, bz, r, ax, ay, az, r);
}

void SetConeEndcaps(VxHandle, VxHandle prim, int flags)
{
    Reshape<ConePrim>(prim, [&](ConePrim& p) { p.end_caps = flags; });
}

int GetConeEndcaps(VxHandle, VxHandle prim, int* flags)
{
    // The flags are both written to the caller's place and used for the returned value, which is
    // whatever Give returns.
    return Give(flags, With<ConePrim>(prim, [](ConePrim& p) { return p.end_caps; }));
}

void SetConeRadii(VxHandle, VxHandle prim, double base, double apex)
{
    Reshape<ConePrim>(prim, [&](ConePrim& p) { p.SetRadii(base, apex); });
}

VxHandle CreateTorus(VxHandle scene, double x, double y, double z, double ax, double ay, double az, double major,
                     double minor)
{
    return CreatePrim<TorusPrim>(scene, RtVector{x, y, z}, RtVector{ax, ay, az}, major, minor);
}

void SetTorusRadii(VxHandle, VxHandle prim, double major, double minor)
{
    Reshape<TorusPrim>(prim, [&](TorusPrim& p) { p.SetRadii(major, minor); });
}

void SetTorusSolver(VxHandle, VxHandle prim, int solver)
{
    // Choosing a solver leaves the torus's dimensions alone, so it uses With where SetTorusRadii
    // uses Reshape.
    With<TorusPrim>(prim, [&](TorusPrim& p) { p.solver = solver; });
}

VxHandle CreateSuperQ(VxHandle scene, double first, double second)
{
    return CreatePrim<SuperQPrim>(scene, first, second);
}

void SetSuperQPowers(VxHandle, VxHandle prim, double first, double second)
{
    Reshape<SuperQPrim>(prim, [&](SuperQPrim& p) { p.SetPowers(first, second); });
}

void GetSuperQPowers(VxHandle, VxHandle prim, double* first, double* second)
{
    // The first power is the north-south one and the second the east-west one; SetSuperQPowers
    // takes them in the same first and second places.
    Give(first, With<SuperQPrim>(prim, [](SuperQPrim& p) { return p.NorthSouthPower(); }));
    Give(second, With<SuperQPrim>(prim, [](SuperQPrim& p) { return p.EastWestPower(); }));
}

VxHandle CreateBilinear(VxHandle scene, const double* corners12)
{
    // Four corners of three doubles are read, so the array must hold 12. The points are gathered
    // before CreatePrim is entered, which is why Guarded encloses the whole expression.
    return corners12 ? Guarded([&] { return CreatePrim<BilinearPrim>(scene, VectorsFrom(corners12, 4)); }) : nullptr;
}

VxHandle CreatePolygon(VxHandle scene, int n, const double* points3)
{
    // Fewer than three points make no polygon, and this also stops zero or negative counts from
    // reaching VectorsFrom. With n = 4 the array must hold 12 doubles.
    if (!points3 || n < 3)
        return nullptr;
    return Guarded([&] { return CreatePrim<PolygonPrim>(scene, VectorsFrom(points3, n)); });
}

VxHandle CreateTri(VxHandle scene, const double* vertices9, const double* normals9)
{
    if (!vertices9)
        return nullptr;
    // Only the vertices are required here; the normals go to VectorsFrom as given, null included.
    return Guarded([&] { return CreatePrim<TriPrim>(scene, VectorsFrom(vertices9, 3), VectorsFrom(normals9, 3)); });
}
