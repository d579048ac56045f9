/*
 * Writes trace lines to a file, to stderr or to both, as switches in the shared record say.
 * `StartTracing` fills the switches, `IsTracing` checks them before a line is formatted, and
 * `TraceNesting` objects set the indentation.
 */
#include "extension/relay/TraceFile.h"

#include "extension/relay/ExtensionSettings.h"
#include "extension/relay/Library.h"

#include <cstdio>
#include <filesystem>
#include <fstream>

namespace zelto {
namespace {

// Counted per process, so threads that trace at the same time indent each other's lines.
std::atomic<int> g_nesting = 0;

} // namespace

void StartTracing()
{
    std::error_code ignored;
    std::filesystem::remove(TraceFilePath(), ignored);

    const TracingSwitches tracing = ReadTracingSwitches();
    Shared().TraceToDebugger = tracing.toDebugger;
    Shared().TraceToFile = tracing.toFile;
    Shared().Verbose = tracing.toDebugger || tracing.toFile;
}

bool IsTracing()
{
    return FindSection() && Shared().Verbose;
}

void WriteTraceLine(const std::string& line)
{
    if (Shared().TraceToFile) {
        const std::filesystem::path path = TraceFilePath();
        std::error_code ignored;
        std::filesystem::create_directories(path.parent_path(), ignored);
        const int nesting = g_nesting;
        // Nesting 1 indents by 3 spaces and nesting 2 by 5. The file is opened and closed for each
        // line.
        std::ofstream(path, std::ios::app) << std::string(nesting > 0 ? 2 * nesting + 1 : 0, ' ') + line + '\n';
    }
    if (Shared().TraceToDebugger)
        std::fputs(line.c_str(), stderr);
}

TraceNesting::TraceNesting()
{
    ++g_nesting;
}

TraceNesting::~TraceNesting()
{
    --g_nesting;
}

} // namespace zelto
