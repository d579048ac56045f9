#include "foundation/files/HomeFolder.h"

#include "foundation/files/Paths.h"
#include "foundation/files/ShippedFiles.h"

#include <QStandardPaths>
#include <filesystem>
#include <unistd.h>

namespace zelto {

namespace fs = std::filesystem;

bool IsBuildFolder(std::string_view folder)
{
    return FileExists(AddBackslash(folder) + "CMakeCache.txt");
}

std::string PrepareHomeFolder(std::string_view programFolder)
{
    const std::string program = AddBackslash(programFolder);
    const bool holdsData = FileExists(program + home::kCommandList) && !IsBuildFolder(program);

    std::string folder = program;
    if (!holdsData || access(program.c_str(), W_OK) != 0) {
        folder = AddBackslash(QStandardPaths::writableLocation(QStandardPaths::AppDataLocation).toStdString());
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
