/*
 * Keeps the events as bits of one word, which is also the futex that the waiting thread sleeps on.
 */
#include "extension/relay/SharedEvents.h"

#include <linux/futex.h>
#include <sys/syscall.h>
#include <unistd.h>

#include <bit>
#include <climits>

namespace zelto {

void SharedEvents::Signal(RequestEvent event)
{
    m_signalled |= 1u << unsigned(event);
    syscall(SYS_futex, &m_signalled, FUTEX_WAKE, INT_MAX, nullptr, nullptr, 0);
}

std::optional<RequestEvent> SharedEvents::Take(std::chrono::seconds limit)
{
    const timespec timeout{.tv_sec = limit.count(), .tv_nsec = 0};
    // Sleeps only while the word is 0, so a signal given before the call is not missed.
    syscall(SYS_futex, &m_signalled, FUTEX_WAIT, 0, &timeout, nullptr, 0);

    // With Set and Start raised the word is 1010 in binary and the lowest bit is 1, which is Set;
    // Start stays for the next call.
    const int first = std::countr_zero(m_signalled.load());
    if (first > int(RequestEvent::Start))
        return std::nullopt;
    m_signalled &= ~(1u << first);
    return RequestEvent(first);
}

} // namespace zelto
