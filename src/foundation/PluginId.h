#pragma once

#include <array>
#include <cstdint>
#include <string>

namespace zelto {

/// The eight bytes that name a plugin interface.
struct PluginId {
    std::array<uint8_t, 8> bytes{};

    /// 16 upper-case hex digits.
    std::string ToString() const;
    auto operator<=>(const PluginId&) const = default;
};

} // namespace zelto
