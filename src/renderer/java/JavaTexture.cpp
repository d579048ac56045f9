#include "renderer/java/JavaTexture.h"

#include "renderer/api/Handles.h"
#include "renderer/java/RecordArrays.h"
#include "renderer/support/DebugOutput.h"

#include <cstdio>

namespace vextral::java {

JavaTexture::JavaTexture(JNIEnv* env, jobject evaluator) : m_evaluator(env, evaluator, kSurfaceFloats, true)
{
    if (env->ExceptionCheck())
        DebugOutput("Couldn't get object class for texture\n");
}

const Surface* JavaTexture::Evaluate(ShadingPoint& point)
{
    // Without a method many threads come here at once, and must not write.
    if (m_evaluator.HasMethod()) {
        TextureRecord record = point.ToRecord();
        SurfaceValues values = ToValues(m_surface);
        m_evaluator.Evaluate(record, values.floats, &values.colorFlags);
        m_surface = ToSurface(values);
        record.depth = point.depth;
        record.weight = point.weight;
        point = ShadingPoint::FromRecord(record);
    }
    return &m_surface;
}

VxHandle CreateJavaTexture(VxHandle scene, JNIEnv* env, jobject evaluator)
{
    return With<Scene>(scene, [&](Scene& s) -> VxHandle {
        auto texture = std::make_unique<JavaTexture>(env, evaluator);
        if (env->ExceptionCheck()) {
            std::fputs("Exception\n", stdout);
            return nullptr;
        }
        return ToHandle(s.textures.Add(std::move(texture)));
    });
}

} // namespace vextral::java
