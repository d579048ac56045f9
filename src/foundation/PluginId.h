#pragma once

#include <array>
#include <cstdint>
#include <string>
#include <string_view>

namespace zelto {

/// The eight bytes that name a plugin interface.
struct PluginId {
    std::array<uint8_t, 8> bytes{};

    /// 16 upper-case hex digits.
    std::string ToString() const;
    static PluginId FromString(std::string_view digits);
    auto operator<=>(const PluginId&) const = default;
};

} // namespace zelto
