/*
 * Copies a message byte for byte into a packet and back, so both processes must agree on the
 * layout of the struct.
 */
#include "extension/link/WindowMessage.h"

#include "extension/link/LinkName.h"

#include <fmt/format.h>

#include <cstring>

namespace zelto {

std::string WindowMessage::Encode() const
{
    return {reinterpret_cast<const char*>(this), sizeof *this};
}

std::optional<WindowMessage> WindowMessage::Decode(std::string_view packet)
{
    WindowMessage message;
    if (packet.size() != sizeof message)
        return std::nullopt;
    std::memcpy(&message, packet.data(), sizeof message);
    return message;
}

std::string WindowSocketName(WindowToken window)
{
    // Padded to eight digits: for user 1000, token 0x1A gives zelto-window-1000-0000001a.
    return fmt::format("{}-{:08x}", UserLinkName("window"), window);
}

} // namespace zelto
