/*
 * Takes paths apart as plain text and looks up files on disk. NameStart finds where the folder
 * ends, and adding a separator, splitting off the name and changing the extension all rest on it.
 * Only FileExists and FindFileNoCase touch the disk.
 */
#include "foundation/files/Paths.h"

#include "foundation/text/Text.h"

#include <filesystem>

namespace zelto {

namespace {

namespace fs = std::filesystem;

constexpr std::string_view kSeparators = "/\\";
constexpr auto npos = std::string_view::npos;

std::size_t DriveLength(std::string_view path)
{
    const bool letter = !path.empty() && (path[0] | 0x20) >= 'a' && (path[0] | 0x20) <= 'z';
    return letter && path.size() > 1 && path[1] == ':' ? 2 : 0;
}

std::size_t NameStart(std::string_view path)
{
    // In "C:room.mdl" the name starts at 2, behind the drive.
    const auto separator = path.find_last_of(kSeparators);
    return separator != npos ? separator + 1 : DriveLength(path);
}

/// The last dot of the file name, or the end.
std::size_t ExtensionDot(std::string_view path)
{
    const auto dot = path.rfind('.');
    // A dot before the name belongs to a folder: "v1.2/room" has no extension.
    return dot != npos && dot >= NameStart(path) ? dot : path.size();
}

} // namespace

bool FileExists(std::string_view path)
{
    std::error_code ignored;
    return fs::exists(path, ignored);
}

std::string AddBackslash(std::string_view folder)
{
    // An empty folder and a bare "C:" get no separator, which would turn them into a root.
    return std::string(folder) + (NameStart(folder) == folder.size() ? "" : "/");
}

std::string GetFolder(std::string_view path)
{
    return std::string(path.substr(0, NameStart(path)));
}

std::string FileNameOf(std::string_view path, bool withExtension)
{
    const auto name = path.substr(NameStart(path));
    return std::string(withExtension ? name : name.substr(0, name.find('.')));
}

std::string GetExtension(std::string_view path)
{
    const auto dotted = path.substr(ExtensionDot(path));
    // The dot counts among the four characters, so "a.jpg" gives "jpg" and "a.jpeg" nothing.
    return std::string(dotted.empty() || CountCharacters(dotted) > 4 ? "" : dotted.substr(1));
}

std::string SetExtension(std::string_view path, std::string_view extension)
{
    return std::string(path.substr(0, ExtensionDot(path))) + "." + std::string(extension);
}

std::string ToLowerDos(std::string_view path)
{
    return GetFolder(path) + ToLower(FileNameOf(path));
}

// Folders are dropped from the front until the rest fits: a limit of 20 turns
// "/home/work/scenes/room.mdl" into "/.../scenes/room.mdl". When nothing fits, or the path is
// relative, only its last characters stay.
std::string ShortenPath(std::string_view path, std::size_t maxCharacters)
{
    if (CountCharacters(path) <= maxCharacters)
        return std::string(path);

    if (const auto rootEnd = DriveLength(path); path.find_first_of(kSeparators) == rootEnd) {
        const std::string head = std::string(path.substr(0, rootEnd + 1)) + "...";
        for (auto tail = rootEnd; (tail = path.find_first_of(kSeparators, tail + 1)) != npos;) {
            if (head.size() + CountCharacters(path.substr(tail)) <= maxCharacters)
                return head + std::string(path.substr(tail));
        }
    }
    return LastCharacters(path, maxCharacters);
}

std::string FindFileNoCase(std::string_view folder, std::string_view name)
{
    const std::string prefix = AddBackslash(folder);
    std::error_code error;
    if (fs::is_regular_file(prefix + std::string(name), error))
        return prefix + std::string(name);

    std::string found;
    for (fs::directory_iterator entry(prefix.empty() ? "." : prefix, error), end; entry != end;
         entry.increment(error)) {
        const std::string candidate = entry->path().filename();
        // Of several names that differ only in case the smallest wins, so the result doesn't
        // depend on the order in which the folder lists them.
        if (EqualNoCase(candidate, name) && entry->is_regular_file(error) && (found.empty() || candidate < found))
            found = candidate;
    }
    return found.empty() ? found : prefix + found;
}

} // namespace zelto
