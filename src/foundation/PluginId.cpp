#include "foundation/PluginId.h"

#include <fmt/format.h>

namespace zelto {

std::string PluginId::ToString() const
{
    return fmt::format("{:02X}", fmt::join(bytes, ""));
}

} // namespace zelto
