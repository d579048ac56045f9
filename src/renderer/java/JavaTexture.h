#pragma once

#include "renderer/java/JavaEvaluator.h"
#include "renderer/textures/SurfaceTexture.h"

namespace vextral::java {

/// A surface that a Java object works out for each point. The block keeps the values of the last call.
class JavaTexture final : public SurfaceTexture {
public:
    JavaTexture(JNIEnv* env, jobject evaluator);

    const Surface* Evaluate(ShadingPoint& point) override;
    bool IsOpaque() const override { return false; }
    bool CallsBack() const override { return m_evaluator.HasMethod(); }

private:
    JavaEvaluator m_evaluator;
};

/// Null when a Java exception is pending afterwards.
VxHandle CreateJavaTexture(VxHandle scene, JNIEnv* env, jobject evaluator);

} // namespace vextral::java
