#pragma once

#include "renderer/devices/Device.h"
#include "renderer/draw/DrawingTarget.h"

namespace vextral {

/// Lights polygons at their vertices, and leaves the rest to a device.
class DeviceTarget final : public DrawingTarget {
public:
    DeviceTarget(Scene& scene, Viewpoint& view, const RenderCallbacks& callbacks, Device& device)
        : DrawingTarget(scene, view, callbacks), m_device(device)
    {
    }

private:
    bool Draw(const ShapeTraits& shape, Vertices vertices, bool clip) override;

    Device& m_device;
    std::vector<DeviceVertex> m_polygon;
};

} // namespace vextral
