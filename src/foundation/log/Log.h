#pragma once

#include <atomic>
#include <fmt/core.h>
#include <string>
#include <string_view>

// The logs are files in the home folder. Any thread may write to them.

namespace zelto {

inline std::atomic<bool> ErrorLogEnabled = false;
inline std::atomic<bool> StartupTraceEnabled = false;
inline std::atomic<bool> ShutdownTraceEnabled = false;
inline std::atomic<bool> PluginLogEnabled = false;
inline std::atomic<bool> TraceLogEnabled = false;

/// Until this is called the logs write nothing.
void SetLogFolder(std::string_view homeFolder);

namespace detail {
void WriteErrorLog(std::string_view line);
void WritePluginLog(std::string_view line);
void WriteTraceLog(std::string_view line);
} // namespace detail

/// A line of "Zelto.ERR". One that ends with a backslash is continued by the next.
template <typename... Args>
void ErrorLog(fmt::format_string<Args...> format, Args&&... args)
{
    if (ErrorLogEnabled)
        detail::WriteErrorLog(fmt::format(format, std::forward<Args>(args)...));
}

/// A line of "LoadPlugins.log".
template <typename... Args>
void PluginLog(fmt::format_string<Args...> format, Args&&... args)
{
    if (PluginLogEnabled)
        detail::WritePluginLog(fmt::format(format, std::forward<Args>(args)...));
}

/// At most 255 characters to the error log, while tracing is on.
template <typename... Args>
void TraceLog(fmt::format_string<Args...> format, Args&&... args)
{
    if (TraceLogEnabled)
        detail::WriteTraceLog(fmt::format(format, std::forward<Args>(args)...));
}

// ---- Called by no program so far.

/// The system's text for `errno` to the error log.
void LogLastError();

} // namespace zelto
