#pragma once

#include <string>

namespace zelto::test {

/// Calls `read` with the bytes cut at every length, and with every single byte flipped.
template <typename Reader>
void ForEachDamagedCopy(const std::string& bytes, Reader read)
{
    for (std::size_t at = 0; at < bytes.size(); ++at) {
        read(bytes.substr(0, at));
        std::string flipped = bytes;
        flipped[at] = static_cast<char>(~flipped[at]);
        read(flipped);
    }
}

} // namespace zelto::test
