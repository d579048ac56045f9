#pragma once

#include "renderer/devices/Device.h"
#include "renderer/vextral2_devices.h"

namespace vextral {

/// Draws through the three tables of the record; null when an object or a function is missing there.
std::unique_ptr<Device> OpenDirect3DDevice(const DeviceRecord& record, const Viewpoint& view);

} // namespace vextral
