#pragma once

#include "renderer/devices/Device.h"
#include "renderer/scene/RenderCallbacks.h"

namespace vextral {

/// What a view holds from RenderSetup or OutlineSetup until the clean-up. Deleting it calls nothing of the caller's.
struct PolygonSetup {
    RenderCallbacks callbacks;
    int device_number = DEVICE_CALLBACKS;
    std::unique_ptr<Device> device; ///< null for the callbacks
    bool bypasses_device = false;   ///< DrawTriangle has turned to the callbacks; the device's frame is still open

    Device* Output() const { return bypasses_device ? nullptr : device.get(); }
};

} // namespace vextral
