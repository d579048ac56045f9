/*
 * Lets Java create, change and evaluate textures. Most entries are a line of PLAIN_NATIVE with a
 * name and a number; the two written out by hand take a Java object or Java arrays and go through
 * Forward. Evaluation uses a helper that unpacks the arrays into a record and a surface, runs the
 * renderer on them and packs both again.
 */
#include "renderer/java/JavaCall.h"
#include "renderer/java/JavaTexture.h"
#include "renderer/java/RecordArrays.h"

#include <algorithm>

using namespace vextral::java;

namespace {

// Evaluation works on local copies, so changes to the record as well as to the surface reach the
// caller only through the copies at the end.
void EvaluateIntoArrays(VxHandle scene, VxHandle texture, const PinnedArray<jdoubleArray>& point,
                        const PinnedArray<jfloatArray>& color)
{
    // A shorter array fills just the front of its record, and a longer one keeps its tail
    // untouched.
    const int doubleCount = std::min(point.Size(), kRecordDoubles), floatCount = std::min(color.Size(), kSurfaceFloats);
    // Zeroed first, so that fields which a short array does not cover reach the renderer as 0.
    RecordDoubles doubles{};
    std::copy_n(point.Data(), doubleCount, doubles.begin());
    // Where the texture has no surface, the caller's values stay.
    SurfaceValues values{};
    std::copy_n(color.Data(), floatCount, values.floats.begin());

    TextureRecord record = ToRecord(doubles);
    Surface surface = ToSurface(values);
    EvaluateTexture(scene, texture, &record, &surface);
    std::copy_n(ToDoubles(record).begin(), doubleCount, point.Data());
    std::copy_n(ToValues(surface).floats.begin(), floatCount, color.Data());
}

} // namespace

PLAIN_NATIVE(CreateMatteTexture, 4);
PLAIN_NATIVE(CreateShinyTexture, 4);
PLAIN_NATIVE(CreateCheckerTexture, 3);
PLAIN_NATIVE(CreateTextureReference, 2);
PLAIN_NATIVE(DeleteAllTextures, 1);
PLAIN_NATIVE(SetDefaultTexture, 2);
PLAIN_NATIVE(TranslateTexture, 5);
PLAIN_NATIVE(RotateTexture, 5);
PLAIN_NATIVE(ScaleTexture, 5);
PLAIN_NATIVE(SetTextureAmbient, 3);
PLAIN_NATIVE(SetTextureAmbientColor, 5);
PLAIN_NATIVE(SetTextureEmissive, 3);
PLAIN_NATIVE(SetTextureEmissiveColor, 5);
PLAIN_NATIVE(SetTextureDiffuse, 3);
PLAIN_NATIVE(SetTextureDiffuseColor, 5);
PLAIN_NATIVE(SetTextureSpecular, 3);
PLAIN_NATIVE(SetTextureSpecularColor, 5);
PLAIN_NATIVE(SetTexturePhongCoeff, 3);
PLAIN_NATIVE(SetTextureBlinnSpecular, 3);
PLAIN_NATIVE(SetTextureBlinnCoeff, 3);
PLAIN_NATIVE(SetTextureReflection, 3);
PLAIN_NATIVE(SetTextureReflectionColor, 5);
PLAIN_NATIVE(SetTextureTransmission, 3);
PLAIN_NATIVE(SetTextureTransmissionColor, 5);
PLAIN_NATIVE(SetTextureIOR, 3);

NATIVE(jlong, CreateJavaTexture, jlong scene, jobject evaluator)
{
    return Forward(env, __func__, CreateJavaTexture, scene, env, NotNull{"evaluator", evaluator});
}

NATIVE(void, EvaluateTexture, jlong scene, jlong texture, jdoubleArray point, jfloatArray color)
{
    Forward(env, __func__, EvaluateIntoArrays, scene, texture, Out("point", point, 3), Out("color", color, 3));
}
