#pragma once

#include <sys/types.h>

namespace zelto::test {

/// An X server of the test program's own, so that tests running at once never share focus, mouse or clipboard.
class VirtualDisplay {
public:
    VirtualDisplay();
    ~VirtualDisplay();
    VirtualDisplay(const VirtualDisplay&) = delete;
    VirtualDisplay& operator=(const VirtualDisplay&) = delete;

private:
    pid_t m_server = 0;
};

} // namespace zelto::test
