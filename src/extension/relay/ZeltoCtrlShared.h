#pragma once

#include "extension/GuiExtension.h"
#include "extension/ZeltoCtrl.h"

#include <atomic>

namespace zelto {

using SharedWord = std::atomic<std::uint32_t>;
static_assert(SharedWord::is_always_lock_free);

/// A `ZltInitInfo` that another process may read while it changes.
struct SharedInitInfo {
    void Clear() { InterfaceVersion = Module = Window = LibraryVersion = 0; }

    char Name[32]{};
    SharedWord InterfaceVersion, Module, Window, LibraryVersion;
};

/// Everything that passes between the modeller and POV-Ray. A module is a process id.
///
/// Whoever asks for something writes the data, raises the request flag and then signals the event.
/// Whoever answers clears the request flag before raising the done flag.
struct ZeltoCtrlShared {
    SharedWord AttachCount, PovCount, ZeltoCount;
    SharedWord InitialInstance; ///< The module that has loaded the library and not yet asked for its table.
    SharedWord PovModule, ZeltoModule;
    SharedInitInfo ZeltoBlock;

    std::uint8_t PixelLine[3 * ZLT_MAX_LINE_PIXELS]{};
    SharedWord PixelCount; ///< 0: the line is free.

    SharedWord StopVar, StartVar, GetExternal, SetExternal;
    SharedWord GetDone, SetDone = 1;
    SharedWord ExtEnabled = 1;
    SharedWord RelaySuspended = 1;
    SharedWord UseAssignPixel;
    SharedWord Verbose, TraceToDebugger, TraceToFile;
    SharedWord Rendering, PovReady;
    SharedWord Reserved;

    GuiExtVariables PovVars{};
    SharedWord SecondaryThreadHandle, RenderThreadHandle;
};

static_assert(sizeof(ZeltoCtrlShared) == 50144);
static_assert(offsetof(ZeltoCtrlShared, PixelLine) == 72 && offsetof(ZeltoCtrlShared, PovVars) == 12424);

} // namespace zelto
