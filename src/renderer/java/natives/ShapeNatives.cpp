#include "renderer/java/JavaCall.h"

using namespace vextral::java;

PLAIN_NATIVE(CreateSphere, 5);
PLAIN_NATIVE(SetSphereRadius, 3);
PLAIN_NATIVE(CreateBox, 7);
PLAIN_NATIVE(CreateDisc, 9);
PLAIN_NATIVE(SetDiscRadii, 4);
PLAIN_NATIVE(CreateCone, 9);
PLAIN_NATIVE(CreateCylinder, 8);
PLAIN_NATIVE(SetConeRadii, 4);
PLAIN_NATIVE(SetConeEndcaps, 3);
PLAIN_NATIVE(CreateTorus, 9);
PLAIN_NATIVE(SetTorusRadii, 4);
PLAIN_NATIVE(SetTorusSolver, 3);
PLAIN_NATIVE(CreateSuperQ, 3);
PLAIN_NATIVE(SetSuperQPowers, 4);
PLAIN_NATIVE(CreateBlob, 1);
PLAIN_NATIVE(AddBlobSphereComponent, 7);
PLAIN_NATIVE(AddBlobCylinderComponent, 10);
PLAIN_NATIVE(SetBlobThreshold, 3);
PLAIN_NATIVE(SetBlobSolver, 3);
PLAIN_NATIVE(CreateCSG, 4);
PLAIN_NATIVE(CreateCSGPrim, 2);

NATIVE(void, GetSphereRadius, jlong scene, jlong sphere, jdoubleArray radius)
{
    Forward(env, __func__, GetSphereRadius, scene, sphere, Out("radius", radius));
}

NATIVE(jint, GetConeEndcaps, jlong scene, jlong prim, jintArray flags)
{
    return Forward(env, __func__, GetConeEndcaps, scene, prim, Out("flags", flags));
}

NATIVE(void, GetSuperQPowers, jlong scene, jlong prim, jdoubleArray first, jdoubleArray second)
{
    Forward(env, __func__, GetSuperQPowers, scene, prim, Out("first", first), Out("second", second));
}

NATIVE(jlong, CreateBilinear, jlong scene, jdoubleArray corners12)
{
    return Forward(env, __func__, CreateBilinear, scene, In("corners12", corners12, 12));
}

NATIVE(jlong, CreatePolygon, jlong scene, jint n, jdoubleArray points3)
{
    return Forward(env, __func__, CreatePolygon, scene, Count{"n", n}, In("points3", points3, n, 3));
}

NATIVE(jlong, CreateTri, jlong scene, jdoubleArray vertices9, jdoubleArray normals9)
{
    return Forward(env, __func__, CreateTri, scene, In("vertices9", vertices9, 9), InOrNull("normals9", normals9, 9));
}
