/*
 * Picks the device that draws for the caller and reads the untyped record as a DeviceRecord.
 */
#include "renderer/devices/Device.h"

#include "renderer/devices/Direct3DDevice.h"
#include "renderer/devices/OpenGLDevice.h"
#include "renderer/vextral2.h"

namespace vextral {

bool Device::IsDevice(int number)
{
    return number == DEVICE_OPENGL || number == DEVICE_DIRECT3D;
}

std::unique_ptr<Device> Device::Open(int number, void* record, const Viewpoint& view)
{
    if (!record)
        return nullptr;
    DeviceRecord& fields = *static_cast<DeviceRecord*>(record);
    // Any number but DEVICE_OPENGL ends at Direct3D, so IsDevice must be asked first.
    return number == DEVICE_OPENGL ? OpenOpenGLDevice(fields, view) : OpenDirect3DDevice(fields, view);
}

} // namespace vextral
