/*
 * Routes diagnostic text to the calling thread's sink or, without one, to stderr. There, errors
 * are written regardless of VEXTRAL_DEBUG, while other text needs that variable to exist, even if
 * empty.
 */
#include "renderer/support/DebugOutput.h"

#include <cstdarg>
#include <cstdio>
#include <cstdlib>
#include <string>

namespace vextral {
namespace {

thread_local DebugSink threadSink;

} // namespace

void SetDebugSink(DebugSink sink)
{
    threadSink = std::move(sink);
}

bool DebugOutputIsActive()
{
    return threadSink || std::getenv("VEXTRAL_DEBUG");
}

void DebugOutput(std::string_view text)
{
    if (threadSink)
        threadSink(text);
    else if (DebugOutputIsActive())
        std::fwrite(text.data(), 1, text.size(), stderr);
}

void ReportError(std::string_view text)
{
    const std::string line = "Error: " + std::string(text) + "\n";
    if (threadSink)
        threadSink(line);
    else
        std::fputs(line.c_str(), stderr);
}

void DebugPrint(const char* format, ...)
{
    if (!DebugOutputIsActive())
        return;
    char line[256];
    va_list arguments;
    va_start(arguments, format);
    // Cuts a longer text to 255 characters and still terminates it.
    std::vsnprintf(line, sizeof line, format, arguments);
    va_end(arguments);
    DebugOutput(line);
}

} // namespace vextral
