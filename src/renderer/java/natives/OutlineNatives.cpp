#include "renderer/java/JavaCall.h"

using namespace vextral::java;

PLAIN_NATIVE(CreateGlyph, 1);
PLAIN_NATIVE(SetGlyphExtrusion, 4);
PLAIN_NATIVE(SetGlyphConeFlag, 3);

NATIVE(jlong, CreateSweep, jlong scene, jint kind, jint n, jdoubleArray points3)
{
    return Forward(env, __func__, CreateSweep, scene, kind, Count{"n", n}, In("points3", points3, n, 3));
}

NATIVE(jlong, AddContour, jlong scene, jlong sweep, jint kind, jint n, jdoubleArray points3)
{
    return Forward(env, __func__, AddContour, scene, sweep, kind, Count{"n", n}, In("points3", points3, n, 3));
}

NATIVE(jlong, CreateLathe, jlong scene, jint kind, jint n, jdoubleArray points3)
{
    return Forward(env, __func__, CreateLathe, scene, kind, Count{"n", n}, In("points3", points3, n, 3));
}

IDLE_NATIVE(void, ModifySweepVertices, jlong, jlong, jint, jint, jdoubleArray);
IDLE_NATIVE(void, ModifyLatheVertices, jlong, jlong, jint, jint, jdoubleArray);
