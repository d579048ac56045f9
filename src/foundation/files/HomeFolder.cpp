#include "foundation/files/HomeFolder.h"

#include "foundation/files/Paths.h"
#include "foundation/files/ShippedFiles.h"

#include <QStandardPaths>
#include <filesystem>
#include <unistd.h>

namespace zelto {

namespace fs = std::filesystem;

namespace {

constexpr char kUserFolder[] = "Harnwick/ZeltoWin/";

} // namespace

bool IsBuildFolder(std::string_view folder)
{
    return FileExists(AddBackslash(folder) + "CMakeCache.txt");
}

std::string FindHomeFolder(std::string_view programFolder)
{
    const std::string program = AddBackslash(programFolder);
    const bool holdsData = FileExists(program + home::kCommandList) && !IsBuildFolder(program);
    if (holdsData && access(program.c_str(), W_OK) == 0)
        return program;
    // Not the location that Qt makes of the running program's name: others than the modeller look for it too.
    return AddBackslash(QStandardPaths::writableLocation(QStandardPaths::GenericDataLocation).toStdString()) +
           kUserFolder;
}

std::string PrepareHomeFolder(std::string_view programFolder)
{
    const std::string program = AddBackslash(programFolder);
    const std::string folder = FindHomeFolder(program);
    if (folder != program) {
        // An installed program lies in <prefix>/lib/zelto.
        const std::string own = program + home::kShippedFolder;
        RefreshShippedFiles(FileExists(own) ? own : program + "../../" + home::kShippedFolder, folder);
    }

    std::error_code ignored;
    for (const char* name :
         {home::kScenes, home::kExports, home::kPlugins, home::kLibraries, home::kMaps, home::kFonts})
        fs::create_directories(folder + name, ignored);
    return folder;
}

} // namespace zelto
