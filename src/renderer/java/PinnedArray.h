#pragma once

#include "renderer/java/JavaError.h"

#include <cstdint>
#include <new>
#include <utility>

namespace vextral::java {

template <class Array>
struct ArrayFunctions;

template <>
struct ArrayFunctions<jdoubleArray> {
    using Element = jdouble;
    static constexpr auto pin = &JNIEnv::GetDoubleArrayElements;
    static constexpr auto release = &JNIEnv::ReleaseDoubleArrayElements;
};

template <>
struct ArrayFunctions<jfloatArray> {
    using Element = jfloat;
    static constexpr auto pin = &JNIEnv::GetFloatArrayElements;
    static constexpr auto release = &JNIEnv::ReleaseFloatArrayElements;
};

template <>
struct ArrayFunctions<jintArray> {
    using Element = jint;
    static constexpr auto pin = &JNIEnv::GetIntArrayElements;
    static constexpr auto release = &JNIEnv::ReleaseIntArrayElements;
};

enum class ArrayUse { Read, ReadIfGiven, Write };

template <class Array>
class PinnedArray;

/// An array argument of a native, of which the C function touches `items` times `itemSize` elements.
template <class Array>
struct ArrayArgument {
    const char* parameter;
    Array array;
    ArrayUse use;
    int64_t items;
    int itemSize;

    PinnedArray<Array> Hold(JNIEnv* env) const { return {env, *this}; }
};

template <class Array>
ArrayArgument<Array> In(const char* parameter, Array array, int64_t items, int itemSize = 1)
{
    return {parameter, array, ArrayUse::Read, items, itemSize};
}

template <class Array>
ArrayArgument<Array> InOrNull(const char* parameter, Array array, int64_t items, int itemSize = 1)
{
    return {parameter, array, ArrayUse::ReadIfGiven, items, itemSize};
}

template <class Array>
ArrayArgument<Array> Out(const char* parameter, Array array, int64_t items = 1)
{
    return {parameter, array, ArrayUse::Write, items, 1};
}

/// The elements of a Java array, for as long as this lives. They may be a copy; what was written is copied back.
template <class Array>
class PinnedArray {
public:
    using Element = typename ArrayFunctions<Array>::Element;

    /// Throws for an array that is missing or too short.
    PinnedArray(JNIEnv* env, const ArrayArgument<Array>& argument)
        : m_env(env), m_array(argument.array), m_releaseMode(argument.use == ArrayUse::Write ? 0 : JNI_ABORT)
    {
        if (!m_array) {
            if (argument.use == ArrayUse::ReadIfGiven)
                return;
            throw JavaError::Null(argument.parameter);
        }
        m_size = env->GetArrayLength(m_array);
        if (m_size / argument.itemSize < argument.items) {
            const std::string factor = argument.itemSize > 1 ? " x " + std::to_string(argument.itemSize) : "";
            throw JavaError::Illegal(argument.parameter, "has " + std::to_string(m_size) + " elements, but needs " +
                                                             std::to_string(argument.items) + factor);
        }
        m_elements = (env->*ArrayFunctions<Array>::pin)(m_array, &m_isCopy);
        if (!m_elements)
            throw std::bad_alloc();
    }

    PinnedArray(PinnedArray&& other) noexcept : PinnedArray(other) { other.m_elements = nullptr; }

    ~PinnedArray()
    {
        if (m_elements)
            (m_env->*ArrayFunctions<Array>::release)(m_array, m_elements, m_releaseMode);
    }

    operator Element*() const { return m_elements; }
    Element* Data() const { return m_elements; }
    jsize Size() const { return m_size; }
    bool IsCopy() const { return m_isCopy; }

private:
    PinnedArray(const PinnedArray&) = default;

    JNIEnv* m_env;
    Array m_array;
    jint m_releaseMode;
    jsize m_size = 0;
    Element* m_elements = nullptr;
    jboolean m_isCopy = JNI_FALSE;
};

} // namespace vextral::java
