#pragma once

#include <QByteArray>

#include <cstdint>
#include <span>

namespace zelto {

inline std::span<const uint8_t> AsBytes(const QByteArray& bytes)
{
    return {reinterpret_cast<const uint8_t*>(bytes.constData()), size_t(bytes.size())};
}

} // namespace zelto
