#pragma once

#include <jni.h>

#include <string>

namespace vextral::java {

/// A bad argument of a native, on its way to becoming a Java exception.
struct JavaError {
    const char* javaClass;
    std::string text;

    static JavaError Null(const std::string& parameter);
    static JavaError Illegal(const std::string& parameter, const std::string& complaint);
};

/// For a catch block: makes the C++ exception at hand a Java exception that names the method. One that is pending in
/// Java already stays.
void ThrowInJava(JNIEnv* env, const char* native) noexcept;

} // namespace vextral::java
