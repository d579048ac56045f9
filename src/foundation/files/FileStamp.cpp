#include "foundation/files/FileStamp.h"

#include <filesystem>

namespace zelto {

std::optional<FileStamp> FileStamp::Of(const std::string& path)
{
    std::error_code noFile, noTime;
    const FileStamp stamp{path, std::filesystem::file_size(path, noFile),
                          std::filesystem::last_write_time(path, noTime).time_since_epoch().count()};
    return noFile || noTime ? std::nullopt : std::optional(stamp);
}

} // namespace zelto
