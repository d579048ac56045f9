/*
 * Turns C++ failures in a native into Java exceptions whose message starts with the method's name.
 */
#include "renderer/java/JavaError.h"

#include <cstdio>
#include <cstring>
#include <new>

namespace vextral::java {

JavaError JavaError::Null(const std::string& parameter)
{
    return {"java/lang/NullPointerException", parameter + " is null"};
}

JavaError JavaError::Illegal(const std::string& parameter, const std::string& complaint)
{
    return {"java/lang/IllegalArgumentException", parameter + " " + complaint};
}

void ThrowInJava(JNIEnv* env, const char* native) noexcept
{
    // FindClass() and ThrowNew() must not be called while an exception is pending.
    if (env->ExceptionCheck())
        return;
    const auto raise = [&](const char* javaClass, const char* text) {
        char message[256];
        // The name must contain an underscore; a long message is cut to fit.
        std::snprintf(message, sizeof message, "%s: %s", std::strrchr(native, '_') + 1, text);
        if (jclass type = env->FindClass(javaClass))
            env->ThrowNew(type, message);
    };
    try {
        // Rethrows what the caller has caught, so that the handlers sort it by type; bad_alloc
        // must come before its base, std::exception.
        throw;
    } catch (const JavaError& error) {
        raise(error.javaClass, error.text.c_str());
    } catch (const std::bad_alloc&) {
        raise("java/lang/OutOfMemoryError", "out of memory");
    } catch (const std::exception& error) {
        raise("java/lang/RuntimeException", error.what());
    } catch (...) {
        raise("java/lang/RuntimeException", "failed");
    }
}

} // namespace vextral::java
