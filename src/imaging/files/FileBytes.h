#pragma once

#include <QByteArray>

#include <algorithm>
#include <cstdint>
#include <span>

namespace zelto {

inline std::span<const uint8_t> AsBytes(const QByteArray& bytes)
{
    return {reinterpret_cast<const uint8_t*>(bytes.constData()), size_t(bytes.size())};
}

/// Whether a file of so many bytes can hold a picture of that size, in a format that packs at most `pixelsInByte` into
/// one: a few bytes can state a picture that fills the memory. Small pictures are read as far as their file goes.
inline bool CanHold(size_t bytes, int64_t width, int64_t height, int64_t pixelsInByte)
{
    constexpr int64_t kSmallPicture = 1'000'000;
    return width * height <= std::max(int64_t(bytes) * pixelsInByte, kSmallPicture);
}

} // namespace zelto
