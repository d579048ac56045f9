#pragma once

#include <string>

namespace zelto {

class Stream;

/// How reading or writing a scene file went.
enum class FileStatus {
    Ok,
    OutOfMemory,
    NotASceneFile,
    NotFound,
    CannotCreate,
    StreamError, ///< Also damaged content and a file that ends early.
    DosVersion,
    NewerVersion,
    ForeignLayout,
};

/// What to tell the user. For `StreamError` it is the stream's own text, when the stream is given and has one.
std::string FileStatusText(FileStatus status, const Stream* stream = nullptr);

/// The status that the stream's error stands for.
FileStatus FileStatusOf(const Stream& stream);

} // namespace zelto
