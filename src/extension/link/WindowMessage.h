#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace zelto {

/// Names a message window in any process of this user; 0 is none.
using WindowToken = std::uint32_t;

/// What one process tells a window of another.
struct WindowMessage {
    std::string Encode() const;
    static std::optional<WindowMessage> Decode(std::string_view packet);

    std::uint32_t id = 0;
    std::uint32_t wParam = 0;
    std::int32_t lParam = 0;
    std::uint32_t wantsReply = 0; ///< Sent, not posted: the window returns the packet once it has handled it.
};

/// The `LocalSocket` on which that window listens.
std::string WindowSocketName(WindowToken window);

} // namespace zelto
