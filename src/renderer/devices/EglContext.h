#pragma once

#include "renderer/vextral2_devices.h"

namespace vextral {

/// Makes a context for the record's surface, makes it current and writes it into the record. When that fails the user
/// is told, and the record owns no context.
bool CreateGLContext(DeviceRecord& record);

/// Deletes the record's context, if the record owns it.
void ReleaseGLContext(DeviceRecord& record);

} // namespace vextral
