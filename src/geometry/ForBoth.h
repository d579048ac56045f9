#pragma once

#include "geometry/CsgWatch.h"

#include <future>

namespace zelto {

/// Runs a step for the operands 0 and 1, at the same time when asked to.
template <class Step>
void ForBoth(bool atOnce, CsgWatch* watch, Step step)
{
    if (!atOnce) {
        step(0);
        step(1);
        return;
    }
    std::future<void> other = std::async(std::launch::async | std::launch::deferred, [&] { step(1); });
    step(0);
    while (watch && other.wait_for(std::chrono::milliseconds(50)) == std::future_status::timeout)
        watch->Ask();
    other.get();
}

} // namespace zelto
