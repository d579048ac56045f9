#pragma once

#include "renderer/java/JavaError.h"

#include <new>
#include <utility>

namespace vextral::java {

/// The characters of a Java string in modified UTF-8, for as long as this lives.
class JavaString {
public:
    JavaString(JNIEnv* env, const char* parameter, jstring string) : m_env(env), m_string(string)
    {
        if (!string)
            throw JavaError::Null(parameter);
        m_characters = env->GetStringUTFChars(string, nullptr);
        if (!m_characters)
            throw std::bad_alloc();
    }

    JavaString(JavaString&& other) noexcept
        : m_env(other.m_env), m_string(other.m_string), m_characters(std::exchange(other.m_characters, nullptr))
    {
    }

    ~JavaString()
    {
        if (m_characters)
            m_env->ReleaseStringUTFChars(m_string, m_characters);
    }

    operator const char*() const { return m_characters; }

private:
    JNIEnv* m_env;
    jstring m_string;
    const char* m_characters = nullptr;
};

/// A string argument of a native.
struct Text {
    const char* parameter;
    jstring string;

    JavaString Hold(JNIEnv* env) const { return {env, parameter, string}; }
};

} // namespace vextral::java
