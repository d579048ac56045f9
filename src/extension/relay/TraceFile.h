#pragma once

#include <fmt/format.h>

namespace zelto {

/// For the first process: removes the old trace file and reads the switches, which then hold for all.
void StartTracing();
bool IsTracing();
void WriteTraceLine(const std::string& line);

template <class... Arguments>
void ExtTraceLog(fmt::format_string<Arguments...> format, Arguments&&... arguments)
{
    if (IsTracing())
        WriteTraceLine(fmt::format(format, std::forward<Arguments>(arguments)...));
}

/// Indents the lines in the trace file while it lives.
class TraceNesting {
public:
    TraceNesting();
    ~TraceNesting();
    TraceNesting(const TraceNesting&) = delete;
    TraceNesting& operator=(const TraceNesting&) = delete;
};

} // namespace zelto
