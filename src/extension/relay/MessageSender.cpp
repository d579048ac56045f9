/*
 * Delivers messages over a socket that is kept for the last window used. One mutex serves all
 * callers, so a Send that waits for its reply also holds back a Post.
 */
#include "extension/relay/MessageSender.h"

namespace zelto {

bool MessageSender::Send(WindowToken window, WindowMessage message)
{
    constexpr std::chrono::milliseconds kWaitStep(100);

    const std::lock_guard lock(m_mutex);
    message.wantsReply = 1;
    if (!Deliver(window, message))
        return false;
    // Waits in short steps, so that StopWaiting is noticed within about 100 ms.
    while (m_mayWait) {
        if (m_socket.WaitForInput(kWaitStep))
            return m_socket.Receive().has_value();
    }
    return false;
}

void MessageSender::Post(WindowToken window, WindowMessage message)
{
    const std::lock_guard lock(m_mutex);
    message.wantsReply = 0;
    Deliver(window, message);
}

bool MessageSender::Deliver(WindowToken window, const WindowMessage& message)
{
    // A failed send on the kept socket is not final: the code below connects afresh and tries once
    // more.
    if (window == m_window && m_socket.Send(message.Encode()))
        return true;
    m_window = window;
    m_socket = LocalSocket::Connect(WindowSocketName(window));
    return m_socket.Send(message.Encode());
}

} // namespace zelto
