#pragma once

// How a native hands its arguments to the C function of its name, and the result back.

#include "Vextral_VextralIF.h"
#include "renderer/java/JavaError.h"
#include "renderer/java/JavaString.h"
#include "renderer/java/PinnedArray.h"
#include "renderer/vextral2.h"

#include <tuple>
#include <type_traits>

namespace vextral::java {

/// The number of items in an array. It must not be negative.
struct Count {
    const char* parameter;
    jint value;

    jint Hold(JNIEnv*) const
    {
        if (value < 0)
            throw JavaError::Illegal(parameter, "is negative");
        return value;
    }
};

/// An object that must be given.
struct NotNull {
    const char* parameter;
    jobject object;

    jobject Hold(JNIEnv*) const
    {
        if (!object)
            throw JavaError::Null(parameter);
        return object;
    }
};

inline VxHandle ToC(jlong handle)
{
    return reinterpret_cast<VxHandle>(static_cast<intptr_t>(handle));
}

inline jlong ToJava(VxHandle handle)
{
    return reinterpret_cast<intptr_t>(handle);
}

inline jint ToJava(int value)
{
    return value;
}

/// What keeps an argument valid during the call; it converts to the C function's parameter.
template <class Argument>
auto Hold(JNIEnv* env, const Argument& argument)
{
    if constexpr (std::is_same_v<Argument, jlong>)
        return ToC(argument);
    else if constexpr (std::is_scalar_v<Argument>)
        return argument;
    else
        return argument.Hold(env);
}

/// Runs the body of `native`. A failure becomes a Java exception, and the result is then 0.
template <class Body>
auto Run(JNIEnv* env, const char* native, Body body) noexcept -> decltype(body())
{
    try {
        return body();
    } catch (...) {
        ThrowInJava(env, native);
    }
    return decltype(body())();
}

/// Checks and converts the arguments from left to right, and calls `function` when all are good.
template <class Function, class... Arguments>
auto Forward(JNIEnv* env, const char* native, Function function, const Arguments&... arguments) noexcept
{
    return Run(env, native, [&] {
        std::tuple<decltype(Hold(env, arguments))...> held{Hold(env, arguments)...};
        if constexpr (std::is_void_v<decltype(std::apply(function, held))>)
            std::apply(function, held);
        else
            return ToJava(std::apply(function, held));
    });
}

template <class T>
using JavaType = std::conditional_t<std::is_pointer_v<T>, jlong, T>;

template <class Function>
struct JavaSignature;

template <class R, class... Parameters>
struct JavaSignature<R(Parameters...)> {
    using Result = JavaType<R>;
    template <size_t i>
    using Parameter = JavaType<std::tuple_element_t<i, std::tuple<Parameters...>>>;
};

} // namespace vextral::java

/// The head of a native. The compiler holds it against the declaration that javac wrote.
#define NATIVE(Result, name, ...)                                                                                      \
    extern "C" Result Java_Vextral_VextralIF_##name([[maybe_unused]] JNIEnv* env, jclass, __VA_ARGS__)

/// A whole native for a C function of `count` parameters, all of them numbers and handles.
#define PLAIN_NATIVE(name, count)                                                                                      \
    NATIVE(JavaSignature<decltype(name)>::Result, name, EACH_OF_##count(PLAIN_PARAMETER, name))                        \
    {                                                                                                                  \
        return Forward(env, __func__, name, EACH_OF_##count(PLAIN_ARGUMENT, name));                                    \
    }                                                                                                                  \
    static_assert(true)

/// A whole native that does nothing, and returns 0 if anything.
#define IDLE_NATIVE(Result, name, ...)                                                                                 \
    NATIVE(Result, name, __VA_ARGS__)                                                                                  \
    {                                                                                                                  \
        return Result();                                                                                               \
    }                                                                                                                  \
    static_assert(true)

#define PLAIN_PARAMETER(name, i) JavaSignature<decltype(name)>::Parameter<i> p##i
#define PLAIN_ARGUMENT(name, i) p##i
#define EACH_OF_1(item, name) item(name, 0)
#define EACH_OF_2(item, name) EACH_OF_1(item, name), item(name, 1)
#define EACH_OF_3(item, name) EACH_OF_2(item, name), item(name, 2)
#define EACH_OF_4(item, name) EACH_OF_3(item, name), item(name, 3)
#define EACH_OF_5(item, name) EACH_OF_4(item, name), item(name, 4)
#define EACH_OF_6(item, name) EACH_OF_5(item, name), item(name, 5)
#define EACH_OF_7(item, name) EACH_OF_6(item, name), item(name, 6)
#define EACH_OF_8(item, name) EACH_OF_7(item, name), item(name, 7)
#define EACH_OF_9(item, name) EACH_OF_8(item, name), item(name, 8)
#define EACH_OF_10(item, name) EACH_OF_9(item, name), item(name, 9)
#define EACH_OF_11(item, name) EACH_OF_10(item, name), item(name, 10)
#define EACH_OF_12(item, name) EACH_OF_11(item, name), item(name, 11)
#define EACH_OF_13(item, name) EACH_OF_12(item, name), item(name, 12)
#define EACH_OF_14(item, name) EACH_OF_13(item, name), item(name, 13)
#define EACH_OF_15(item, name) EACH_OF_14(item, name), item(name, 14)
#define EACH_OF_16(item, name) EACH_OF_15(item, name), item(name, 15)
#define EACH_OF_17(item, name) EACH_OF_16(item, name), item(name, 16)
