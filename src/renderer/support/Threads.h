#pragma once

#include <functional>
#include <thread>
#include <vector>

namespace vextral {

/// How many threads may work at once: VEXTRAL_THREADS when set, else the cores that this process may use.
int ThreadCount();

/// Runs `work` on up to `count` new threads: on fewer when the system refuses more. They end with the result.
std::vector<std::jthread> StartThreads(int count, const std::function<void()>& work);

/// Runs `work(0)` to `work(count - 1)` on all threads, the calling one among them. The first exception ends the work
/// and is passed on.
void ParallelFor(size_t count, const std::function<void(size_t)>& work);

} // namespace vextral
