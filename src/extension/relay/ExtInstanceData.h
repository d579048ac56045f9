#pragma once

#include "extension/GuiExtension.h"
#include "extension/relay/PixelRelay.h"
#include "extension/relay/RequestServer.h"

#include <optional>

namespace zelto {

/// The extension as one host has it, from `PovGuiExtensionGetPointers` to `POVDestroyInstance`.
struct ExtInstanceData {
    explicit ExtInstanceData(SharedSection& section) : relay(section) {}

    static ExtInstanceData& Of(const GuiExtRecord* record)
    {
        return *static_cast<ExtInstanceData*>(record->InstanceData);
    }

    std::atomic<bool> Enabled = true;
    std::uint32_t hInst = 0;
    std::uint32_t hWnd = 0;
    GuiExtHostService HostService = nullptr;

    PixelRelay relay;
    std::optional<RequestServer> server; ///< Only the first of several hosts has one.
};

} // namespace zelto
