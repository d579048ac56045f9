#pragma once

#include "foundation/text/QtText.h"

#include <QFile>

#include <cstdint>
#include <span>
#include <string>

namespace zelto {

/// Empty when the file cannot be read.
inline QByteArray ReadWholeFile(const std::string& path)
{
    QFile file(ToQString(path));
    return !path.empty() && file.open(QIODevice::ReadOnly) ? file.read(file.size()) : QByteArray();
}

inline std::span<const uint8_t> AsBytes(const QByteArray& bytes)
{
    return {reinterpret_cast<const uint8_t*>(bytes.constData()), size_t(bytes.size())};
}

} // namespace zelto
