#pragma once

#include <string>
#include <string_view>

namespace zelto::test {

/// A file below tests/data/.
std::string DataFile(std::string_view name);
/// A file of the build folder, such as "bin/pvengine".
std::string BuildFile(std::string_view name);

/// All bytes of the file; empty when it can't be read.
std::string ReadFile(const std::string& path);
/// Writes the file, and makes the folders on the way to it.
void WriteFile(const std::string& path, std::string_view bytes);

/// A new, empty folder that goes away with all it holds.
class TempFolder {
public:
    TempFolder();
    ~TempFolder();
    TempFolder(const TempFolder&) = delete;
    TempFolder& operator=(const TempFolder&) = delete;

    /// Ends with a separator.
    const std::string& Path() const { return m_path; }
    std::string File(std::string_view name) const { return m_path + std::string(name); }

private:
    std::string m_path;
};

/// A private home folder with a copy of the program's data files.
class TempHome : public TempFolder {
public:
    TempHome();
};

} // namespace zelto::test
