/*
 * Appends lines to two log files in one folder. The mutex guards the folder and the `started`
 * flags, so lines from several threads don't mix.
 */
#include "foundation/log/Log.h"

#include "foundation/files/HomeFolder.h"
#include "foundation/files/Paths.h"
#include "foundation/text/Text.h"

#include <QDateTime>
#include <fstream>
#include <mutex>
#include <system_error>

namespace zelto {

namespace {

struct LogFile {
    const char* name;
    bool started = false;
};

std::mutex logMutex;
std::string logFolder;
LogFile errorLog{home::kErrorLog};
LogFile pluginLog{home::kPluginLog};

void Append(LogFile& log, std::string_view line)
{
    const std::scoped_lock lock(logMutex);
    if (logFolder.empty())
        return;
    // Opened anew for each line, so the line is handed to the system when `file` closes.
    std::ofstream file(logFolder + log.name, std::ios::app);
    if (!std::exchange(log.started, true)) {
        const auto now = QDateTime::currentDateTime().toString("HH:mm:ss 'on' dd.MM.yyyy").toStdString();
        file << "\n******************\nStart at " << now << "\n******************\n";
    }
    // The backslash and the line break are left out: "Loading \" and then "done" give "Loading
    // done".
    if (line.ends_with('\\'))
        file << line.substr(0, line.size() - 1);
    else
        file << line << '\n';
}

} // namespace

void SetLogFolder(std::string_view homeFolder)
{
    const std::scoped_lock lock(logMutex);
    logFolder = AddBackslash(homeFolder);
    // The next line in either log writes the start banner again.
    errorLog.started = pluginLog.started = false;
}

void detail::WriteErrorLog(std::string_view line)
{
    Append(errorLog, line);
}

void detail::WritePluginLog(std::string_view line)
{
    Append(pluginLog, line);
}

void detail::WriteTraceLog(std::string_view line)
{
    // Passed as an argument, so braces in the line are not taken for a format.
    ErrorLog("{}", FirstCharacters(line, 255));
}

void LogLastError()
{
    ErrorLog("  System Error is [{}]", std::generic_category().message(errno));
}

} // namespace zelto
