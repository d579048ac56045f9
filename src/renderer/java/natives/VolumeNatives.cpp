/*
 * Lets Java create volumes and set their flags; only creation from an evaluator object is written
 * out, as it also needs `env` and a NotNull wrapper.
 */
#include "renderer/java/JavaCall.h"
#include "renderer/java/JavaVolume.h"

using namespace vextral::java;

PLAIN_NATIVE(AddGlobalVolume, 2);
PLAIN_NATIVE(AddTextureVolume, 3);
PLAIN_NATIVE(SetVolumeStepResolution, 3);
PLAIN_NATIVE(SetVolumeAmbientFlag, 3);
PLAIN_NATIVE(SetVolumeDiffuseFlag, 3);
PLAIN_NATIVE(SetVolumeOpacityFlag, 3);
PLAIN_NATIVE(DeleteAllVolumes, 1);

NATIVE(jlong, CreateJavaVolume, jlong scene, jobject evaluator)
{
    return Forward(env, __func__, CreateJavaVolume, scene, env, NotNull{"evaluator", evaluator});
}
