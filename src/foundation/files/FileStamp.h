#pragma once

#include <cstdint>
#include <optional>
#include <string>

namespace zelto {

/// What was read from a file is good as long as this stays the same.
struct FileStamp {
    std::string path; ///< The same whatever name or link led to the file.
    uintmax_t size = 0;
    int64_t time = 0;

    /// Nothing when there is no such file.
    static std::optional<FileStamp> Of(const std::string& path);

    auto operator<=>(const FileStamp&) const = default;
};

} // namespace zelto
