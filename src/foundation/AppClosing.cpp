/*
 * Keeps one atomic flag per process, which threads can set and read without a lock.
 */
#include "foundation/AppClosing.h"

#include <atomic>

namespace zelto {

namespace {
std::atomic<bool> appClosing = false;
}

void SetAppClosing(bool closing)
{
    appClosing = closing;
}

bool IsAppClosing()
{
    return appClosing;
}

} // namespace zelto
