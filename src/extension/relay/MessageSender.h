#pragma once

#include "extension/link/LocalSocket.h"
#include "extension/link/WindowMessage.h"

#include <atomic>
#include <mutex>

namespace zelto {

/// Delivers messages to a window of another process, from any thread.
class MessageSender {
public:
    /// Waits until the window has handled the message; false when it is gone.
    bool Send(WindowToken window, WindowMessage message);
    void Post(WindowToken window, WindowMessage message);
    /// From now on `Send` only posts, and one that is waiting gives up.
    void StopWaiting() { m_mayWait = false; }

private:
    bool Deliver(WindowToken window, const WindowMessage& message);

    std::mutex m_mutex;
    WindowToken m_window = 0;
    LocalSocket m_socket;
    std::atomic<bool> m_mayWait = true;
};

} // namespace zelto
