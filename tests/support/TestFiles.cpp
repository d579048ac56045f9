/*
 * Finds files below two roots that are fixed when the program is built, reads and writes them
 * whole, and ties temporary folders to the life of an object.
 */
#include "support/TestFiles.h"

#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <sstream>
#include <stdexcept>

namespace zelto::test {

namespace fs = std::filesystem;

std::string DataFile(std::string_view name)
{
    return ZELTO_SOURCE_DIR "/tests/data/" + std::string(name);
}

std::string BuildFile(std::string_view name)
{
    return ZELTO_BUILD_DIR "/" + std::string(name);
}

std::string ReadFile(const std::string& path)
{
    std::ostringstream bytes;
    // A file that does not open only sets the fail bit of `bytes`, so the result stays empty.
    bytes << std::ifstream(path, std::ios::binary).rdbuf();
    return bytes.str();
}

void WriteFile(const std::string& path, std::string_view bytes)
{
    fs::create_directories(fs::path(path).parent_path());
    if (!(std::ofstream(path, std::ios::binary) << bytes))
        throw std::runtime_error("cannot write " + path);
}

TempFolder::TempFolder() : m_path(fs::temp_directory_path() / "zelto-test-XXXXXX")
{
    // `mkdtemp` replaces the X's in place and needs them at the very end, so the separator is
    // added afterwards.
    if (!mkdtemp(m_path.data()))
        throw std::runtime_error("cannot make a temporary folder");
    m_path += '/';
}

TempFolder::~TempFolder()
{
    // With an error code nothing is thrown out of the destructor.
    std::error_code ignored;
    fs::remove_all(m_path, ignored);
}

TempHome::TempHome()
{
    // The base class has already made the target, so the content lands directly in it.
    fs::copy(BuildFile("share/zelto"), Path(), fs::copy_options::recursive);
}

} // namespace zelto::test
