#pragma once

#include <string>

namespace zelto {

/// The families of systems, by the numbers that systems report of themselves.
enum class PlatformId { Win32s = 0, Windows9x = 1, WindowsNT = 2, Linux = 100 };

struct Platform {
    std::string name;
    bool accepted = false;
};

Platform ClassifyPlatform(PlatformId id, int major, int minor);

/// The system that the program runs on.
Platform CurrentPlatform();

} // namespace zelto
