/*
 * Lets Java create views, set them up and read them back. The setters take plain values and need
 * only PLAIN_NATIVE, while the getters that fill arrays are written out so that Out can wrap each
 * array. Location, interest and up vector pass through an adapter, because the renderer wants
 * three pointers where Java gives one array.
 */
#include "renderer/java/JavaCall.h"

using namespace vextral::java;

namespace {

// The renderer function is a template argument, which leaves a signature with a single pointer for
// Forward to call. `xyz` must have room for three doubles; the results land in elements 0, 1 and
// 2.
template <auto Get>
void IntoOneArray(VxHandle scene, VxHandle view, double* xyz)
{
    Get(scene, view, xyz, xyz + 1, xyz + 2);
}

} // namespace

PLAIN_NATIVE(CreateView, 1);
PLAIN_NATIVE(GetActiveView, 1);
PLAIN_NATIVE(SetViewLocation, 5);
PLAIN_NATIVE(SetViewInterest, 5);
PLAIN_NATIVE(SetViewUp, 5);
PLAIN_NATIVE(SetViewAngle, 3);
PLAIN_NATIVE(SetViewScale, 3);
PLAIN_NATIVE(SetViewType, 3);
PLAIN_NATIVE(SetViewResolution, 4);
PLAIN_NATIVE(SetViewAspect, 3);
PLAIN_NATIVE(SetViewHither, 3);
PLAIN_NATIVE(SetViewYon, 3);
PLAIN_NATIVE(SetViewFocalDistance, 3);
PLAIN_NATIVE(SetViewAperture, 3);
PLAIN_NATIVE(SetViewBlurSamples, 3);
PLAIN_NATIVE(SetViewScanlineDepth, 3);
PLAIN_NATIVE(SetViewVolumeSteps, 4);
PLAIN_NATIVE(SetViewVolumeResolution, 3);

NATIVE(void, GetViewLocation, jlong scene, jlong view, jdoubleArray xyz)
{
    Forward(env, __func__, IntoOneArray<GetViewLocation>, scene, view, Out("xyz", xyz, 3));
}

NATIVE(void, GetViewInterest, jlong scene, jlong view, jdoubleArray xyz)
{
    Forward(env, __func__, IntoOneArray<GetViewInterest>, scene, view, Out("xyz", xyz, 3));
}

NATIVE(void, GetViewUp, jlong scene, jlong view, jdoubleArray xyz)
{
    Forward(env, __func__, IntoOneArray<GetViewUp>, scene, view, Out("xyz", xyz, 3));
}

NATIVE(void, GetViewAngle, jlong scene, jlong view, jdoubleArray half_radians)
{
    Forward(env, __func__, GetViewAngle, scene, view, Out("half_radians", half_radians));
}

NATIVE(void, GetViewScale, jlong scene, jlong view, jdoubleArray scale)
{
    Forward(env, __func__, GetViewScale, scene, view, Out("scale", scale));
}

NATIVE(jint, GetViewType, jlong scene, jlong view, jintArray type)
{
    // Unlike the other array getters here, this one also passes on the renderer's return value.
    return Forward(env, __func__, GetViewType, scene, view, Out("type", type));
}

NATIVE(void, GetViewResolution, jlong scene, jlong view, jintArray width, jintArray height)
{
    Forward(env, __func__, GetViewResolution, scene, view, Out("width", width), Out("height", height));
}
