#pragma once

#include <atomic>
#include <condition_variable>
#include <exception>
#include <functional>
#include <mutex>
#include <vector>

namespace vextral {

/// Produces numbered tasks on several threads and consumes them in order on the calling one.
///
/// Tasks are started in order, and never more than `window` of them are started but not yet consumed: task i may use
/// buffer i % window. The calling thread produces too while it waits. No thread outlives Run.
class OrderedPipeline {
public:
    using Producer = std::function<void(int task)>;
    /// False stops the run.
    using Consumer = std::function<bool(int task)>;

    /// `onStop` wakes producers that wait for each other. It may be called more than once, from any thread.
    OrderedPipeline(int tasks, int window, std::function<void()> onStop);

    /// Call once. What a producer throws stops the run and is thrown again here.
    void Run(int threads, const Producer& produce, const Consumer& consume);

    /// Whether results are no longer wanted; long producers ask now and then.
    bool IsStopped() const { return m_stopped.load(std::memory_order_relaxed); }

private:
    using Lock = std::unique_lock<std::mutex>;

    bool CanStart() const { return m_started < m_tasks && m_started < m_consumed + m_window; }
    void ProduceNext(Lock& lock, const Producer& produce);
    void Work(const Producer& produce);
    void ConsumeAll(const Producer& produce, const Consumer& consume);
    void Stop();

    const int m_tasks;
    const int m_window;
    const std::function<void()> m_onStop;
    std::atomic<bool> m_stopped = false;

    std::mutex m_mutex; ///< guards all below
    std::condition_variable m_roomMade;
    std::condition_variable m_nextProduced;
    std::vector<bool> m_produced;
    int m_started = 0;
    int m_consumed = 0;
    std::exception_ptr m_failure;
};

} // namespace vextral
