#pragma once

#include "renderer/vextral2.h"

#include <jni.h>

#include <span>

namespace vextral::java {

/// A Java object whose method `Eval` is asked about points, with the arrays that it is handed each time. Any Java
/// thread may use and delete it.
class JavaEvaluator {
public:
    /// `Eval` takes a double[20], a float[floatCount] and, with `takesFlags`, an int[1]. An object without that method
    /// is no error; any other failure leaves its exception pending.
    JavaEvaluator(JNIEnv* env, jobject object, int floatCount, bool takesFlags);
    JavaEvaluator(const JavaEvaluator&) = delete;
    ~JavaEvaluator();

    bool HasMethod() const { return m_method != nullptr; }

    /// Hands the values to `Eval` and takes back what it left. When it throws, and from then on until the exception
    /// has reached Java, nothing changes.
    void Evaluate(TextureRecord& record, std::span<float> floats, int* flags = nullptr) const;

private:
    /// Null on a thread that Java does not know.
    JNIEnv* PresentEnvironment() const;

    JavaVM* m_machine = nullptr;
    jmethodID m_method = nullptr;
    jobject m_object = nullptr;
    jdoubleArray m_record = nullptr;
    jfloatArray m_floats = nullptr;
    jintArray m_flags = nullptr;
};

/// The object's method. Null when it has none; an exception is then pending only if something else went wrong.
jmethodID FindMethod(JNIEnv* env, jobject object, const char* name, const char* signature);

} // namespace vextral::java
