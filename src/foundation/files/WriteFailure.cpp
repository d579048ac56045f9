#include "foundation/files/WriteFailure.h"

#include "foundation/text/QtText.h"

#include <QFileInfo>
#include <fmt/format.h>

#include <filesystem>

namespace zelto {
namespace {

/// The part that was written is gone again, so a full disk has some room.
constexpr std::uintmax_t kLeastRoom = 1 << 20;

} // namespace

std::string ExplainWriteFailure(const std::string& path, std::uintmax_t size)
{
    const QFileInfo file(ToQString(path));
    const QFileInfo folder(file.path());
    const std::string folderName = folder.absoluteFilePath().toStdString();
    if (!folder.isDir())
        return fmt::format("\n\nThere is no folder {}.", folderName);
    if (!folder.isWritable())
        return fmt::format("\n\nThe folder {} is read-only.", folderName);
    if (file.exists() && !file.isWritable())
        return "\n\nThe file is read-only.";
    std::error_code unknown; // then the room counts as endless
    if (std::filesystem::space(folderName, unknown).available < size + kLeastRoom)
        return fmt::format("\n\nThere is no room left on the disk for {}.", folderName);
    return {};
}

} // namespace zelto
