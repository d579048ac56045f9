#pragma once

#include "renderer/java/JavaEvaluator.h"

namespace vextral::java {

/// A medium that a Java object works out for each point: the user data of a Volume, with its two callbacks.
class JavaVolume {
public:
    JavaVolume(JNIEnv* env, jobject evaluator);

    static int Evaluate(TextureRecord* record, float density[4], float ambient[4], float scatter[4], float absorb[4],
                        void* self);
    static void Release(void* self);

private:
    JavaEvaluator m_evaluator;
};

/// Null when a Java exception is pending afterwards.
VxHandle CreateJavaVolume(VxHandle scene, JNIEnv* env, jobject evaluator);

} // namespace vextral::java
