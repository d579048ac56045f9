#pragma once

#include <algorithm>
#include <chrono>
#include <climits>
#include <ctime>
#include <limits>
#include <malloc.h>

// Plain C++, so that it serves the renderer's programs as well as the modeller's.

namespace timing {

template <class Work>
double Seconds(Work&& work)
{
    const auto start = std::chrono::steady_clock::now();
    work();
    return std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
}

template <class Work>
double Milliseconds(Work&& work)
{
    return 1000 * Seconds(work);
}

/// What this thread has used, so that waiting and other programs do not count.
inline double ProcessorSeconds()
{
    timespec time{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return double(time.tv_sec) + double(time.tv_nsec) / 1e9;
}

/// The fastest round is the one that other programs disturbed least.
template <class Work>
double BestSeconds(int rounds, Work&& work)
{
    double best = std::numeric_limits<double>::infinity();
    for (int round = 0; round < rounds; ++round)
        best = std::min(best, Seconds(work));
    return best;
}

template <class Work>
double BestMilliseconds(int rounds, Work&& work)
{
    return 1000 * BestSeconds(rounds, work);
}

/// From now on freed memory is kept for the next use. Or small runs would reuse their pages while large ones wait for
/// fresh ones, and on a virtual machine that can take many times as long as the work.
inline void KeepFreedMemory()
{
    mallopt(M_MMAP_MAX, 0);
    mallopt(M_TRIM_THRESHOLD, INT_MAX);
}

} // namespace timing
