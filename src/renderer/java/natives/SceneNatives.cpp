#include "renderer/java/JavaCall.h"

using namespace vextral::java;

namespace {

template <auto Get>
void IntoOneArray(VxHandle scene, double* rgb)
{
    Get(scene, rgb, rgb + 1, rgb + 2);
}

} // namespace

PLAIN_NATIVE(FreeScene, 1);
PLAIN_NATIVE(SetAmbientLight, 4);
PLAIN_NATIVE(SetBackgroundColor, 4);
PLAIN_NATIVE(SetForegroundColor, 4);
PLAIN_NATIVE(SetFogTotal, 2);
PLAIN_NATIVE(SetFogExponent, 2);
PLAIN_NATIVE(SetFogStart, 2);
PLAIN_NATIVE(SetRayEpsilon, 2);
PLAIN_NATIVE(SetMaxTracingDepth, 2);
PLAIN_NATIVE(SetMinTracingWeight, 2);
PLAIN_NATIVE(SetAliasDepth, 2);
PLAIN_NATIVE(SetAliasThreshold, 2);
PLAIN_NATIVE(DeleteAllNameValues, 1);

extern "C" jlong Java_Vextral_VextralIF_NewScene(JNIEnv* env, jclass)
{
    return Forward(env, __func__, NewScene);
}

NATIVE(void, GetBackgroundColor, jlong scene, jdoubleArray rgb)
{
    Forward(env, __func__, IntoOneArray<GetBackgroundColor>, scene, Out("rgb", rgb, 3));
}

NATIVE(void, GetForegroundColor, jlong scene, jdoubleArray rgb)
{
    Forward(env, __func__, IntoOneArray<GetForegroundColor>, scene, Out("rgb", rgb, 3));
}

NATIVE(void, GetRayEpsilon, jlong scene, jdoubleArray epsilon)
{
    Forward(env, __func__, GetRayEpsilon, scene, Out("epsilon", epsilon));
}

NATIVE(jint, SetNameValue, jlong scene, jstring name, jint value)
{
    return Forward(env, __func__, SetNameValue, scene, Text{"name", name}, value);
}

NATIVE(jint, PushNameValue, jlong scene, jstring name, jint value)
{
    return Forward(env, __func__, PushNameValue, scene, Text{"name", name}, value);
}

NATIVE(jlong, PopNameValue, jlong scene, jstring name)
{
    return Forward(env, __func__, PopNameValue, scene, Text{"name", name});
}

NATIVE(jlong, GetNameValue, jlong scene, jstring name)
{
    return Forward(env, __func__, GetNameValue, scene, Text{"name", name});
}

NATIVE(jint, DeleteNameValue, jlong scene, jstring name)
{
    return Forward(env, __func__, DeleteNameValue, scene, Text{"name", name});
}
