/*
 * Names a system and tells whether the program accepts it. ClassifyPlatform decides from its
 * arguments alone, so it can be asked about systems other than the running one.
 */
#include "shell/app/Platform.h"

#include <QSysInfo>
#include <QVersionNumber>

#include <fmt/format.h>

namespace zelto {

Platform ClassifyPlatform(PlatformId id, int major, int minor)
{
    switch (id) {
    case PlatformId::Linux: return {fmt::format("Linux {}.{}", major, minor), true};
    case PlatformId::Win32s: return {"Win32s on Windows 3.1", false};
    case PlatformId::Windows9x: return {"Windows 95/98/ME", true};
    case PlatformId::WindowsNT:
        // 5.1 is Windows XP and any other 5.x Windows 2000; 3.51 is refused, 6.1 accepted as
        // "Windows NT 6.1".
        if (major == 5)
            return {minor == 1 ? "Windows XP" : "Windows 2000", true};
        return {fmt::format("Windows NT {}.{}", major, minor), major >= 4};
    }
    return {fmt::format("Unrecognized OS [ID{}] ", static_cast<int>(id)), false};
}

Platform CurrentPlatform()
{
    // The text behind the numbers is ignored: "6.8.0-generic" gives 6 and 8.
    const QVersionNumber kernel = QVersionNumber::fromString(QSysInfo::kernelVersion());
    return ClassifyPlatform(PlatformId::Linux, kernel.majorVersion(), kernel.minorVersion());
}

} // namespace zelto
