#pragma once

#include "renderer/devices/Device.h"
#include "renderer/vextral2_devices.h"

namespace vextral {

/// Draws into the record's surface, or into the current context. Null when OpenGL cannot be loaded.
std::unique_ptr<Device> OpenOpenGLDevice(DeviceRecord& record, const Viewpoint& view);

} // namespace vextral
