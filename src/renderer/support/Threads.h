#pragma once

#include <functional>
#include <thread>
#include <vector>

namespace vextral {

/// How many threads may work at once: VEXTRAL_THREADS when set, else the cores that this process may use.
int ThreadCount();

/// Runs `work` on up to `count` new threads: on fewer when the system refuses more. They end with the result.
std::vector<std::jthread> StartThreads(int count, const std::function<void()>& work);

} // namespace vextral
