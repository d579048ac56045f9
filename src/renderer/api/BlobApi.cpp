/*
 * Exposes blob primitives to callers as plain functions on handles: each finds the BlobPrim behind
 * its handle and passes the values on. Changes to components and threshold go through Reshape, the
 * choice of solver through With.
 */
#include "renderer/api/Handles.h"
#include "renderer/fields/BlobPrim.h"

using namespace vextral;

VxHandle CreateBlob(VxHandle scene)
{
    return CreatePrim<BlobPrim>(scene);
}

VxHandle AddBlobSphereComponent(VxHandle, VxHandle blob, double x, double y, double z, double radius, double strength)
{
    return Reshape<BlobPrim>(blob, [&](BlobPrim& p) {
        p.AddSphere({x, y, z}, radius, strength);
        // Returns the blob's own handle, whereas the cylinder version returns what AddCylinder
        // gives.
        return blob;
    });
}

int AddBlobCylinderComponent(VxHandle, VxHandle blob, double ax, double ay, double az, double bx, double by, double bz,
                             double radius, double strength)
{
    return Reshape<BlobPrim>(blob, [&](BlobPrim& p) {
        return p.AddCylinder({ax, ay, az}, {bx, by, bz}, radius, strength);
    });
}

void SetBlobThreshold(VxHandle, VxHandle prim, double t)
{
    Reshape<BlobPrim>(prim, [&](BlobPrim& p) { p.SetThreshold(t); });
}

void SetBlobSolver(VxHandle, VxHandle prim, int solver)
{
    With<BlobPrim>(prim, [&](BlobPrim& p) { p.solver = solver; });
}
