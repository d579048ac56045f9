#pragma once

#include "foundation/files/Stream.h"

#include <functional>

namespace zelto::test {

/// What the function writes to a binary stream.
inline std::string BytesWritten(const std::function<void(Stream&)>& write)
{
    Stream stream;
    stream.OpenMemory(StreamMode::WriteBinary | StreamMode::Memory);
    write(stream);
    return std::string(stream.GetBuffer());
}

/// Hands the function a binary stream of that version over the bytes.
inline void ReadFrom(const std::string& bytes, int version, const std::function<void(Stream&)>& read)
{
    Stream stream;
    stream.OpenMemory(StreamMode::ReadBinary | StreamMode::Memory, bytes);
    stream.SetVersion(version);
    read(stream);
}

} // namespace zelto::test
