/*
 * Chooses a thread count, starts threads and shares out numbered work. In ParallelFor each thread
 * draws its next index from an atomic counter, so uneven pieces balance out. The calling thread
 * draws too and can finish alone.
 */
#include "renderer/support/Threads.h"

#include <algorithm>
#include <atomic>
#include <cstdlib>
#include <exception>
#include <sched.h>

namespace vextral {

int ThreadCount()
{
    constexpr long kMaxThreads = 256;
    const char* setting = std::getenv("VEXTRAL_THREADS");
    long count = setting ? std::strtol(setting, nullptr, 10) : 0;
    // An unset, zero, negative or non-numeric setting ends up here.
    if (count < 1) {
        cpu_set_t cores;
        count = sched_getaffinity(0, sizeof cores, &cores) == 0 ? CPU_COUNT(&cores)
                                                                : long(std::thread::hardware_concurrency());
    }
    return int(std::clamp(count, 1L, kMaxThreads));
}

std::vector<std::jthread> StartThreads(int count, const std::function<void()>& work)
{
    std::vector<std::jthread> threads;
    try {
        for (int i = 0; i < count; ++i)
            threads.emplace_back(work);
    } catch (const std::exception&) {
        // The calling thread takes part in the work, so it gets done all the same.
    }
    return threads;
}

void ParallelFor(size_t count, const std::function<void(size_t)>& work)
{
    std::atomic<size_t> next = 0;
    std::atomic<bool> failed = false;
    std::exception_ptr failure;
    const auto takePart = [&] {
        try {
            for (size_t i; !failed && (i = next++) < count;)
                work(i);
        } catch (...) {
            // Only the first thread to fail stores its exception, so failure has a single writer.
            if (!failed.exchange(true))
                failure = std::current_exception();
        }
    };
    {
        // With 8 threads allowed and 3 pieces, this starts 2 workers; the end of the scope joins
        // them before failure is read.
        const auto workers = StartThreads(count < 2 ? 0 : int(std::min<size_t>(ThreadCount(), count)) - 1, takePart);
        takePart();
    }
    if (failure)
        std::rethrow_exception(failure);
}

} // namespace vextral
