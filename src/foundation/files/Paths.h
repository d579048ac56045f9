#pragma once

#include <cstddef>
#include <string>
#include <string_view>

// We write "/" between folders. Stored scenes and settings also hold "\" and drives ("C:"), so both are read.

namespace zelto {

/// A file or a folder.
bool FileExists(std::string_view path);
/// The folder with a separator at its end; an empty one stays empty.
std::string AddBackslash(std::string_view folder);
/// Up to and including the last separator.
std::string GetFolder(std::string_view path);
/// Without extension it is cut at its first dot.
std::string FileNameOf(std::string_view path, bool withExtension = true);
/// Without the dot; empty when there is none or it is longer than three characters.
std::string GetExtension(std::string_view path);
[[nodiscard]] std::string SetExtension(std::string_view path, std::string_view extension);
/// The file name in lower case; the folder stays.
std::string ToLowerDos(std::string_view path);
/// For display: "/.../scenes/room.mdl".
std::string ShortenPath(std::string_view path, std::size_t maxCharacters);
/// The path of the file of that name, or else of one that differs only in case; empty when there is none.
std::string FindFileNoCase(std::string_view folder, std::string_view name);

} // namespace zelto
