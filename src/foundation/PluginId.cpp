/*
 * Converts the eight bytes of an id to hex text and back.
 */
#include "foundation/PluginId.h"

#include <QByteArray>

#include <algorithm>
#include <fmt/format.h>
#include <fmt/ranges.h>

namespace zelto {

std::string PluginId::ToString() const
{
    return fmt::format("{:02X}", fmt::join(bytes, ""));
}

PluginId PluginId::FromString(std::string_view digits)
{
    PluginId id;
    // Text for more than eight bytes is cut to fit the array; shorter text leaves the remaining
    // bytes 0.
    std::ranges::copy(QByteArray::fromHex({digits.data(), std::ssize(digits)}).left(std::ssize(id.bytes)),
                      id.bytes.begin());
    return id;
}

} // namespace zelto
