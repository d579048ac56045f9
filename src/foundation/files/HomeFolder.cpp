#include "foundation/files/HomeFolder.h"

#include "foundation/files/Paths.h"

#include <QStandardPaths>
#include <filesystem>
#include <unistd.h>

namespace zelto {

namespace fs = std::filesystem;

namespace {

void CopyMissingFiles(const fs::path& from, const fs::path& to)
{
    std::error_code error;
    for (fs::recursive_directory_iterator entry(from, error), end; entry != end; entry.increment(error)) {
        const fs::path target = to / entry->path().lexically_relative(from);
        fs::create_directories(target.parent_path(), error);
        if (entry->is_regular_file(error) && fs::copy_file(*entry, target, fs::copy_options::skip_existing, error))
            fs::permissions(target, fs::perms::owner_write, fs::perm_options::add, error);
    }
}

} // namespace

std::string PrepareHomeFolder(std::string_view programFolder)
{
    const std::string program = AddBackslash(programFolder);
    const bool holdsData = FileExists(program + home::kCommandList);

    std::string folder = program;
    if (!holdsData || access(program.c_str(), W_OK) != 0) {
        folder = AddBackslash(QStandardPaths::writableLocation(QStandardPaths::AppDataLocation).toStdString());
        // A build tree keeps the clean set below itself; an installed program lies in <prefix>/lib/zelto.
        for (const char* data : {"share/zelto", "../../share/zelto"})
            CopyMissingFiles(program + data, folder);
    }

    std::error_code ignored;
    for (const char* name :
         {home::kScenes, home::kExports, home::kPlugins, home::kLibraries, home::kMaps, home::kFonts})
        fs::create_directories(folder + name, ignored);
    return folder;
}

} // namespace zelto
