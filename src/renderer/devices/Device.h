#pragma once

#include "renderer/draw/SurfacePolygon.h"
#include "renderer/math/RtColor.h"

#include <memory>
#include <optional>
#include <span>

namespace vextral {

class DepthBuffer;
class ImageChain;
class Viewpoint;

/// A corner that the renderer has lit: a device's own lighting is never used.
struct DeviceVertex {
    const SurfaceVertex* surface;
    RtColor color;
};

/// Something of the caller's that draws for a view. Deleting one calls nothing of the caller's.
class Device {
public:
    /// Whether this number names a device, and not the callbacks.
    static bool IsDevice(int number);
    /// Over the caller's DeviceRecord; null when that does not serve. It can draw into a frame that has begun.
    static std::unique_ptr<Device> Open(int number, void* record, const Viewpoint& view);

    virtual ~Device() = default;

    /// Clears the picture and sets the states for the view's mode and flags. `farthest` is how far the shapes reach
    /// along the view's direction. False when that failed.
    virtual bool BeginFrame(double farthest) = 0;
    virtual void EndFrame() = 0;

    /// Whether it clips polygons itself. If not, it must get none that reaches behind the eye.
    virtual bool Clips() const = 0;
    /// A polygon that faces the eye runs clockwise in the picture. `images` may be null.
    virtual void DrawPolygon(std::span<const DeviceVertex> vertices, const ImageChain* images) = 0;
    /// A dot with a size is smooth.
    virtual void DrawPoint(const RtVector& point, const RtColor& color, std::optional<double> size) = 0;
    /// False when it is known that nothing of it shows.
    virtual bool DrawLine(const RtVector& from, const RtVector& to, const RtColor& color) = 0;

    /// Brings the depths that the device keeps into the buffer, if it can.
    virtual void ReadDepths(DepthBuffer&) {}
    /// The caller has replaced the depths.
    virtual void ResetDepths() {}
};

} // namespace vextral
