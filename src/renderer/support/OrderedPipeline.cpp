/*
 * Workers and the calling thread claim task numbers under one mutex and release it while they
 * produce or consume. A finished task sets its flag in a ring of m_window slots, which the calling
 * thread checks in order. Each consumed task makes room for one more.
 */
#include "renderer/support/OrderedPipeline.h"

#include "renderer/support/Threads.h"

namespace vextral {

OrderedPipeline::OrderedPipeline(int tasks, int window, std::function<void()> onStop)
    : m_tasks(tasks), m_window(window), m_onStop(std::move(onStop)), m_produced(window)
{
}

void OrderedPipeline::Run(int threads, const Producer& produce, const Consumer& consume)
{
    auto workers = StartThreads(threads - 1, [&] { Work(produce); });
    try {
        ConsumeAll(produce, consume);
    } catch (...) {
        Stop();
        throw;
    }
    // Wakes workers that still wait for room; joining them would otherwise never end.
    Stop();
    workers.clear();
    if (m_failure)
        std::rethrow_exception(m_failure);
}

void OrderedPipeline::ProduceNext(Lock& lock, const Producer& produce)
{
    const int task = m_started++;
    lock.unlock();
    try {
        produce(task);
        lock.lock();
    } catch (const std::exception&) {
        Stop();
        lock.lock();
        m_failure = std::current_exception();
    }
    m_produced[task % m_window] = true;
    // Stop does not signal m_nextProduced, so a producer that ends after a stop has to wake the
    // consumer.
    if (task == m_consumed || IsStopped())
        m_nextProduced.notify_one();
}

void OrderedPipeline::Work(const Producer& produce)
{
    Lock lock(m_mutex);
    while (!IsStopped() && m_started < m_tasks) {
        if (CanStart())
            ProduceNext(lock, produce);
        else
            m_roomMade.wait(lock);
    }
}

void OrderedPipeline::ConsumeAll(const Producer& produce, const Consumer& consume)
{
    Lock lock(m_mutex);
    while (!IsStopped() && m_consumed < m_tasks) {
        const int task = m_consumed;
        if (m_produced[task % m_window]) {
            lock.unlock();
            if (!consume(task))
                return;
            lock.lock();
            // With a window of 4, tasks 6 and 10 share slot 2, and 10 may start once m_consumed is
            // 7; a flag left set would pass it off as finished.
            m_produced[task % m_window] = false;
            ++m_consumed;
            m_roomMade.notify_one();
        } else if (CanStart()) {
            ProduceNext(lock, produce);
        } else {
            m_nextProduced.wait(lock);
        }
    }
}

void OrderedPipeline::Stop()
{
    const Lock lock(m_mutex);
    m_stopped = true;
    m_roomMade.notify_all();
    m_onStop();
}

} // namespace vextral
