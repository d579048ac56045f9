/*
 * Exchanges packets over Unix sockets with abstract names. Listen and Connect share OpenSocket and
 * differ in the call that attaches the name. Connect and Accept then check the peer's user,
 * because abstract names have no file permissions to keep others out.
 */
#include "extension/link/LocalSocket.h"

#include <poll.h>
#include <sys/socket.h>
#include <sys/un.h>

#include <cstddef>

namespace zelto {
namespace {

constexpr int kFlags = SOCK_CLOEXEC | SOCK_NONBLOCK;
constexpr std::size_t kLargestPacket = 8192;

/// A new socket on which `bind` or `connect` to the name has succeeded.
FileDescriptor OpenSocket(std::string_view name, int (*attach)(int, const sockaddr*, socklen_t))
{
    sockaddr_un address{};
    address.sun_family = AF_UNIX;
    // A leading zero byte selects the abstract name space.
    const std::size_t length = 1 + name.copy(address.sun_path + 1, sizeof address.sun_path - 1);
    // Every counted byte belongs to an abstract name, so the size must end with the text: "abc"
    // adds 4 to the offset, one of them for the zero byte.
    const auto size = socklen_t(offsetof(sockaddr_un, sun_path) + length);

    FileDescriptor opened(socket(AF_UNIX, SOCK_SEQPACKET | kFlags, 0));
    if (!opened || attach(opened.Get(), reinterpret_cast<const sockaddr*>(&address), size) != 0)
        return {};
    return opened;
}

FileDescriptor IfPeerIsThisUser(FileDescriptor socket)
{
    ucred peer{};
    socklen_t size = sizeof peer;
    // The kernel supplies this user id, not the peer. On a mismatch the parameter's destructor
    // closes the socket.
    if (!socket || getsockopt(socket.Get(), SOL_SOCKET, SO_PEERCRED, &peer, &size) != 0 || peer.uid != geteuid())
        return {};
    return socket;
}

} // namespace

LocalSocket LocalSocket::Listen(std::string_view name)
{
    FileDescriptor socket = OpenSocket(name, bind);
    if (!socket || listen(socket.Get(), SOMAXCONN) != 0)
        return {};
    return LocalSocket(std::move(socket));
}

LocalSocket LocalSocket::Connect(std::string_view name)
{
    return LocalSocket(IfPeerIsThisUser(OpenSocket(name, connect)));
}

LocalSocket LocalSocket::Accept() const
{
    return LocalSocket(IfPeerIsThisUser(FileDescriptor(accept4(m_socket.Get(), nullptr, nullptr, kFlags))));
}

bool LocalSocket::Send(std::string_view packet) const
{
    // Without MSG_NOSIGNAL, writing to a peer that has gone would end the process by SIGPIPE.
    return send(m_socket.Get(), packet.data(), packet.size(), MSG_NOSIGNAL) == ssize_t(packet.size());
}

bool LocalSocket::WaitForInput(std::chrono::milliseconds limit) const
{
    pollfd watched{m_socket.Get(), POLLIN, 0};
    return poll(&watched, 1, int(limit.count())) > 0;
}

std::optional<std::string> LocalSocket::Receive() const
{
    char packet[kLargestPacket];
    const ssize_t size = recv(m_socket.Get(), packet, sizeof packet, 0);
    // Zero means that the peer has gone, which is why an empty packet cannot be told from it.
    // Negative includes having nothing to read yet.
    if (size <= 0)
        return std::nullopt;
    return std::string(packet, std::size_t(size));
}

} // namespace zelto
