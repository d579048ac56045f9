/*
 * Lets Java create, combine and stack transforms. All entries but one are plain forwards; the one
 * that takes a matrix is written out because its numbers come in a Java array, which In wraps
 * before Forward makes the call.
 */
#include "renderer/java/JavaCall.h"

using namespace vextral::java;

PLAIN_NATIVE(CreateTransform, 1);
PLAIN_NATIVE(CreateTransform1, 17);
PLAIN_NATIVE(DeleteTransform, 2);
PLAIN_NATIVE(CopyTransform, 3);
PLAIN_NATIVE(ComposeTransforms, 3);
PLAIN_NATIVE(TranslateTransform, 5);
PLAIN_NATIVE(RotateTransform, 5);
PLAIN_NATIVE(ScaleTransform, 5);
PLAIN_NATIVE(InvertTransform, 2);
PLAIN_NATIVE(PushTransform, 1);
PLAIN_NATIVE(PopTransform, 1);
PLAIN_NATIVE(CurrentTransform, 1);
PLAIN_NATIVE(GlobalIdentity, 1);
PLAIN_NATIVE(GlobalTranslate, 4);
PLAIN_NATIVE(GlobalRotate, 4);
PLAIN_NATIVE(GlobalScale, 4);
PLAIN_NATIVE(GlobalShear, 7);
PLAIN_NATIVE(GlobalTransform, 2);

NATIVE(jlong, CreateTransform2, jlong scene, jdoubleArray m16)
{
    return Forward(env, __func__, CreateTransform2, scene, In("m16", m16, 16));
}
