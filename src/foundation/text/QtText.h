#pragma once

#include <QString>
#include <string_view>

namespace zelto {

/// The way back is `QString::toStdString`.
inline QString ToQString(std::string_view text)
{
    return QString::fromUtf8(text.data(), static_cast<qsizetype>(text.size()));
}

} // namespace zelto
