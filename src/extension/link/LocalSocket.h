#pragma once

#include "extension/link/FileDescriptor.h"

#include <chrono>
#include <optional>
#include <string>
#include <string_view>

namespace zelto {

/// Carries packets between two processes of the same user. Its name is no file, so nothing stays
/// behind when a process is killed. No call blocks but `WaitForInput`.
class LocalSocket {
public:
    LocalSocket() = default;

    /// Invalid when the name is taken.
    static LocalSocket Listen(std::string_view name);
    /// Invalid when nobody listens, or another user does.
    static LocalSocket Connect(std::string_view name);
    /// Invalid when nobody is calling, or another user is.
    LocalSocket Accept() const;

    explicit operator bool() const { return bool(m_socket); }
    int GetDescriptor() const { return m_socket.Get(); }

    /// The packet must not be empty.
    bool Send(std::string_view packet) const;
    /// True when a packet has come or the peer has gone.
    bool WaitForInput(std::chrono::milliseconds limit) const;
    /// The packet that has come; nothing when the peer has gone.
    std::optional<std::string> Receive() const;

private:
    explicit LocalSocket(FileDescriptor socket) : m_socket(std::move(socket)) {}

    FileDescriptor m_socket;
};

} // namespace zelto
