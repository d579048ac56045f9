#include "renderer/java/JavaCall.h"

using namespace vextral::java;

NATIVE(void, fnoise, jdoubleArray p3, jdouble scale, jdouble weight, jint octaves, jdoubleArray out)
{
    Forward(env, __func__, fnoise, In("p3", p3, 3), scale, weight, octaves, Out("out", out));
}

NATIVE(void, dnoise, jdoubleArray p3, jdoubleArray out3, jdouble scale, jdouble weight, jint octaves)
{
    Forward(env, __func__, dnoise, In("p3", p3, 3), Out("out3", out3, 3), scale, weight, octaves);
}

NATIVE(void, bias, jdouble b, jdouble t, jdoubleArray out)
{
    Forward(env, __func__, bias, b, t, Out("out", out));
}

NATIVE(void, gain, jdouble g, jdouble t, jdoubleArray out)
{
    Forward(env, __func__, gain, g, t, Out("out", out));
}

NATIVE(void, ramp, jdouble t, jdoubleArray out)
{
    Forward(env, __func__, ramp, t, Out("out", out));
}

NATIVE(void, sawtooth, jdouble t, jdoubleArray out)
{
    Forward(env, __func__, sawtooth, t, Out("out", out));
}

IDLE_NATIVE(jlong, emboss, jint, jint, jobjectArray, jint, jdouble, jdouble, jdouble, jobjectArray);
IDLE_NATIVE(jlong, emboss16, jint, jint, jobjectArray, jint, jdouble, jdouble, jdouble, jobjectArray);
