#include "renderer/java/JavaVolume.h"

#include "renderer/support/DebugOutput.h"

#include <algorithm>
#include <memory>

namespace vextral::java {

namespace {

constexpr int kVolumeFloats = 16;

} // namespace

JavaVolume::JavaVolume(JNIEnv* env, jobject evaluator) : m_evaluator(env, evaluator, kVolumeFloats, false) {}

int JavaVolume::Evaluate(TextureRecord* record, float density[4], float ambient[4], float scatter[4], float absorb[4],
                         void* self)
{
    float values[kVolumeFloats] = {};
    static_cast<JavaVolume*>(self)->m_evaluator.Evaluate(*record, values);
    const float* next = values;
    for (float* color : {density, ambient, scatter, absorb}) {
        std::copy_n(next, 4, color);
        next += 4;
    }
    return 0;
}

void JavaVolume::Release(void* self)
{
    delete static_cast<JavaVolume*>(self);
}

VxHandle CreateJavaVolume(VxHandle scene, JNIEnv* env, jobject evaluator)
{
    auto medium = std::make_unique<JavaVolume>(env, evaluator);
    if (env->ExceptionCheck()) {
        DebugOutput("Failed to create java volume\n");
        return nullptr;
    }
    const VxHandle volume = CreateVolume(scene, JavaVolume::Evaluate, JavaVolume::Release, medium.get());
    if (volume)
        medium.release();
    return volume;
}

} // namespace vextral::java
