/*
 * Calls a Java object's Eval method, passing values in arrays that are made once and kept as
 * global references. The constructor sets m_method last, and only when all the references were
 * made, so Evaluate() can rely on that one member. Each call copies the values in, runs Eval and
 * copies them back.
 */
#include "renderer/java/JavaEvaluator.h"

#include "renderer/java/RecordArrays.h"

namespace vextral::java {

namespace {

/// A global reference to what `make` makes; null once an exception is pending.
template <class Make>
auto Keep(JNIEnv* env, Make make) -> decltype(make())
{
    // A local reference ends when the native returns to Java, so only the global one can be kept
    // in a member.
    const auto local = env->ExceptionCheck() ? nullptr : make();
    return local ? static_cast<decltype(make())>(env->NewGlobalRef(local)) : nullptr;
}

} // namespace

jmethodID FindMethod(JNIEnv* env, jobject object, const char* name, const char* signature)
{
    const jmethodID method = env->GetMethodID(env->GetObjectClass(object), name, signature);
    if (const jthrowable error = env->ExceptionOccurred()) {
        // FindClass() and IsInstanceOf() must not run with an exception pending, so it is cleared
        // first, and thrown again unless it only says that the method is missing.
        env->ExceptionClear();
        const jclass noSuchMethod = env->FindClass("java/lang/NoSuchMethodError");
        if (noSuchMethod && !env->IsInstanceOf(error, noSuchMethod))
            env->Throw(error);
    }
    return method;
}

JavaEvaluator::JavaEvaluator(JNIEnv* env, jobject object, int floatCount, bool takesFlags)
{
    env->GetJavaVM(&m_machine);
    const jmethodID method = FindMethod(env, object, "Eval", takesFlags ? "([D[F[I)I" : "([D[F)I");
    if (!method)
        return;
    m_object = Keep(env, [&] { return object; });
    m_record = Keep(env, [&] { return env->NewDoubleArray(kRecordDoubles); });
    m_floats = Keep(env, [&] { return env->NewFloatArray(floatCount); });
    if (takesFlags)
        m_flags = Keep(env, [&] { return env->NewIntArray(1); });
    if (m_object && m_record && m_floats && (m_flags || !takesFlags))
        m_method = method;
}

JavaEvaluator::~JavaEvaluator()
{
    if (JNIEnv* env = PresentEnvironment())
        for (const jobject reference : {m_object, jobject(m_record), jobject(m_floats), jobject(m_flags)})
            if (reference)
                env->DeleteGlobalRef(reference);
}

JNIEnv* JavaEvaluator::PresentEnvironment() const
{
    void* env = nullptr;
    // GetEnv() finds the environment of a thread that is already attached; it attaches none.
    return m_machine && m_machine->GetEnv(&env, JNI_VERSION_1_6) == JNI_OK ? static_cast<JNIEnv*>(env) : nullptr;
}

void JavaEvaluator::Evaluate(TextureRecord& record, std::span<float> floats, int* flags) const
{
    JNIEnv* env = m_method ? PresentEnvironment() : nullptr;
    if (!env || env->ExceptionCheck())
        return;
    RecordDoubles doubles = ToDoubles(record);
    env->SetDoubleArrayRegion(m_record, 0, kRecordDoubles, doubles.data());
    // The span must not be longer than the floatCount given to the constructor, or this raises an
    // exception in Java.
    env->SetFloatArrayRegion(m_floats, 0, jsize(floats.size()), floats.data());
    if (m_flags)
        env->SetIntArrayRegion(m_flags, 0, 1, flags);

    const jvalue arguments[] = {{.l = m_record}, {.l = m_floats}, {.l = m_flags}};
    env->CallIntMethodA(m_object, m_method, arguments);
    // Returning before the arrays are read leaves the caller's values as they were.
    if (env->ExceptionCheck())
        return;

    env->GetDoubleArrayRegion(m_record, 0, kRecordDoubles, doubles.data());
    env->GetFloatArrayRegion(m_floats, 0, jsize(floats.size()), floats.data());
    if (m_flags)
        env->GetIntArrayRegion(m_flags, 0, 1, flags);
    record = ToRecord(doubles);
}

} // namespace vextral::java
