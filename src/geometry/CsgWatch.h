#pragma once

#include <atomic>
#include <chrono>
#include <functional>
#include <thread>

namespace zelto {

/// Leaves a set operation that somebody stopped.
struct CsgStopped {};

/// Asks now and then whether a long set operation is to go on. Short ones end before the first time.
class CsgWatch {
public:
    /// `goesOn` is only called by the thread that makes the watch.
    explicit CsgWatch(std::function<bool()> goesOn, std::chrono::milliseconds interval = std::chrono::milliseconds(50))
        : m_goesOn(std::move(goesOn)), m_interval(interval)
    {
    }

    /// Throws `CsgStopped` when it isn't.
    void Ask()
    {
        const bool isMaker = std::this_thread::get_id() == m_maker;
        if (const auto now = std::chrono::steady_clock::now(); isMaker && now - m_last >= m_interval) {
            m_isStopped = m_isStopped || !m_goesOn();
            m_last = std::chrono::steady_clock::now();
        }
        if (m_isStopped)
            throw CsgStopped();
    }

private:
    std::function<bool()> m_goesOn;
    std::chrono::milliseconds m_interval;
    std::thread::id m_maker = std::this_thread::get_id();
    std::chrono::steady_clock::time_point m_last = std::chrono::steady_clock::now();
    std::atomic<bool> m_isStopped = false;
};

/// Has a long loop ask once in a while. Each loop has its own.
class CsgSteps {
public:
    explicit CsgSteps(CsgWatch* watch) : m_watch(watch) {}

    void Step()
    {
        constexpr int kStepsToAsk = 1024;
        if (m_watch && ++m_count % kStepsToAsk == 0)
            m_watch->Ask();
    }

private:
    CsgWatch* m_watch;
    unsigned m_count = 0;
};

} // namespace zelto
