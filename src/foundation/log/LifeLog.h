#pragma once

// Lines of the error log that follow the start and the end of the program, when that is asked for.

#include "foundation/log/Log.h"

namespace zelto {

template <typename... Args>
void StartupLog(fmt::format_string<Args...> format, Args&&... args)
{
    if (StartupTraceEnabled)
        ErrorLog(format, std::forward<Args>(args)...);
}

template <typename... Args>
void ShutdownLog(fmt::format_string<Args...> format, Args&&... args)
{
    if (ShutdownTraceEnabled)
        ErrorLog(format, std::forward<Args>(args)...);
}

} // namespace zelto
