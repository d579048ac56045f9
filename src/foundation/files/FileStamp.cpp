#include "foundation/files/FileStamp.h"

#include <filesystem>

namespace zelto {

std::optional<FileStamp> FileStamp::Of(const std::string& path)
{
    std::error_code noPath, noFile, noTime;
    const FileStamp stamp{std::filesystem::canonical(path, noPath), std::filesystem::file_size(path, noFile),
                          std::filesystem::last_write_time(path, noTime).time_since_epoch().count()};
    return noPath || noFile || noTime ? std::nullopt : std::optional(stamp);
}

} // namespace zelto
