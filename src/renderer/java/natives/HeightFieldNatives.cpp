#include "renderer/java/JavaCall.h"

using namespace vextral::java;

PLAIN_NATIVE(CreateHeightField, 3);
PLAIN_NATIVE(SetHeightFieldPoint, 5);
PLAIN_NATIVE(SmoothHeightField, 2);
PLAIN_NATIVE(UnsmoothHeightField, 2);
PLAIN_NATIVE(SetSphericalHeightBounds, 6);
PLAIN_NATIVE(SetHeightFieldChunksize, 3);
PLAIN_NATIVE(SetHeightFieldThresholds, 4);
PLAIN_NATIVE(SetHeightFieldThresholds2, 4);

NATIVE(jlong, CreateSphericalHeightField, jlong scene, jint width, jint length)
{
    return Forward(env, __func__, CreateSphericalHeightField, scene, width, length, 1.0, 1.0);
}

NATIVE(void, GetHeightFieldPoint, jlong scene, jlong prim, jint column, jint row, jfloatArray value)
{
    Forward(env, __func__, GetHeightFieldPoint, scene, prim, column, row, Out("value", value));
}

IDLE_NATIVE(jlong, CreateHeight, jlong, jint, jint, jobjectArray);
IDLE_NATIVE(jlong, CreateHeight8, jlong, jint, jint, jobjectArray);
IDLE_NATIVE(jlong, CreateHeight16, jlong, jint, jint, jobjectArray);
IDLE_NATIVE(jlong, CreateSphericalHeight, jlong, jint, jint, jdouble, jdouble, jobjectArray);
IDLE_NATIVE(jlong, CreateSphericalHeight8, jlong, jint, jint, jdouble, jdouble, jobjectArray);
IDLE_NATIVE(jlong, CreateSphericalHeight16, jlong, jint, jint, jdouble, jdouble, jobjectArray);
IDLE_NATIVE(void, SetHeightFieldLine, jlong, jlong, jint, jint, jfloatArray);
IDLE_NATIVE(jlong, GetHeightFieldLine, jlong, jlong, jint, jobjectArray);
IDLE_NATIVE(void, SetHeightFieldData, jlong, jlong, jint, jint, jobjectArray);
IDLE_NATIVE(jlong, GetHeightFieldData, jlong, jlong, jobjectArray);
IDLE_NATIVE(void, SetHeightBounds, jlong, jlong, jobjectArray, jobjectArray);
