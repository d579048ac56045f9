#pragma once

#include <atomic>
#include <chrono>
#include <cstdint>
#include <functional>
#include <utility>

namespace vextral::java {

/// Keeps notifications rare: only every tenth poll reads the clock, and each fifth of a second has one at most.
class NotificationThrottle {
public:
    using Clock = std::function<std::chrono::milliseconds()>;

    /// Several renders may count their polls in one counter.
    NotificationThrottle(Clock clock, std::atomic<uint64_t>& polls)
        : m_clock(std::move(clock)), m_polls(polls), m_lastSlot(PresentSlot())
    {
    }

    /// Whether it is time to notify.
    bool Poll()
    {
        if (++m_polls % 10 != 0)
            return false;
        const int64_t slot = PresentSlot();
        return std::exchange(m_lastSlot, slot) != slot;
    }

private:
    int64_t PresentSlot() const { return m_clock() / std::chrono::milliseconds(200); }

    Clock m_clock;
    std::atomic<uint64_t>& m_polls;
    int64_t m_lastSlot;
};

} // namespace vextral::java
