/*
 * Draws through the caller's Direct3D tables with vertices that are already projected and lit.
 * BeginFrame clears the picture and sets the states, and must come before any drawing. Each
 * drawing method refills the shared m_vertices, which Send then passes on. Since the device does
 * not clip, points and lines are checked here, while polygons must arrive clipped.
 */
#include "renderer/devices/Direct3DDevice.h"

#include "renderer/devices/Direct3DErrors.h"
#include "renderer/draw/LinePainter.h"
#include "renderer/draw/PolygonClipper.h"
#include "renderer/scene/Viewpoint.h"

#include <algorithm>

namespace vextral {
namespace {

// Cuts off instead of rounding, so 0.5 gives 127. Values above 1 give 255, and NaN fails the
// comparison and gives 0.
uint32_t ToByte(float value)
{
    return value > 0 ? uint32_t(255 * std::min(value, 1.0f)) : 0;
}

uint32_t PackRgb(const RtColor& color)
{
    return ToByte(color.r) << 16 | ToByte(color.g) << 8 | ToByte(color.b);
}

// Alpha goes into the highest byte: red 1, green 0.5, blue 0 and alpha 1 make 0xFF FF 7F 00.
uint32_t PackArgb(const RtColor& color)
{
    return ToByte(color.a) << 24 | PackRgb(color);
}

class Direct3DDevice final : public Device {
public:
    Direct3DDevice(const DeviceRecord& record, const Viewpoint& view)
        : m_target(*record.target), m_device(*record.device), m_viewport(*record.viewport), m_view(view)
    {
    }

    bool BeginFrame(double) override
    {
        // The tables hold plain function pointers, so each call must pass its own object again.
        const auto set = [&](int state, int value) { m_device.SetRenderState(&m_device, state, uint32_t(value)); };
        const bool isFilled = m_view.mode == RenderMode::ZBuffer;
        m_target.Blt(&m_target, DDBLT_COLORFILL | DDBLT_WAIT, PackRgb(m_view.settings.background));
        set(D3DRENDERSTATE_CULLMODE, m_view.flags & RENDER_CULL ? D3DCULL_CCW : D3DCULL_NONE);
        if (isFilled)
            set(D3DRENDERSTATE_SHADEMODE, m_view.flags & RENDER_SMOOTH ? D3DSHADE_GOURAUD : D3DSHADE_FLAT);
        set(D3DRENDERSTATE_FILLMODE, isFilled ? D3DFILL_SOLID : D3DFILL_WIREFRAME);
        set(D3DRENDERSTATE_ZENABLE, isFilled);
        set(D3DRENDERSTATE_ZWRITEENABLE, isFilled);
        // Without the depth test old depths do no harm, so outlines skip this.
        if (isFilled)
            m_viewport.Clear(&m_viewport, 0, 0, Projection().width, Projection().height, D3DCLEAR_ZBUFFER);
        m_device.BeginScene(&m_device);
        return true;
    }

    void EndFrame() override { m_device.EndScene(&m_device); }

    bool Clips() const override { return false; }

    void DrawPolygon(std::span<const DeviceVertex> vertices, const ImageChain*) override
    {
        m_vertices.clear();
        for (const auto& [surface, color] : vertices) {
            D3DTLVERTEX& vertex = m_vertices.emplace_back(Transformed(*surface, PackRgb(color)));
            // Rounding can leave a clipped corner slightly outside the range from 0 to 1 that
            // Direct3D takes for depths.
            vertex.sz = std::clamp(vertex.sz, 0.0f, 1.0f);
            vertex.tu = float(surface->u);
            vertex.tv = float(surface->v);
        }
        // A fan from the first vertex covers a convex polygon: n vertices make n - 2 triangles.
        Send(D3DPT_TRIANGLEFAN);
    }

    void DrawPoint(const RtVector& point, const RtColor& color, std::optional<double>) override
    {
        SurfaceVertex vertex;
        vertex.world_point = point;
        Projection().Project(vertex);
        // Nothing has clipped this point, and Transformed divides by w.
        if (!AreFinite({&vertex, 1}) || vertex.w <= kSmallestW)
            return;
        m_vertices = {Transformed(vertex, PackArgb(color))};
        Send(D3DPT_POINTLIST);
    }

    bool DrawLine(const RtVector& from, const RtVector& to, const RtColor& color) override
    {
        // No ends means that nothing of the line is in the picture, which the caller learns from
        // false.
        const auto ends = ClipLine(Projection(), from, to);
        if (!ends)
            return false;
        m_vertices = {Transformed(ends->front(), PackArgb(color)), Transformed(ends->back(), PackArgb(color))};
        Send(D3DPT_LINELIST);
        return true;
    }

private:
    const ViewProjection& Projection() const { return m_view.picture.projection; }

    D3DTLVERTEX Transformed(const SurfaceVertex& vertex, uint32_t color) const
    {
        const PictureFrame& picture = m_view.picture;
        // w must not be 0 here. Depth runs evenly from hither to yon: with 2 and 10, a projected z
        // of 4 gives 0.25. An empty range gives 0 instead of a division by zero.
        const double rhw = 1 / vertex.w, range = picture.yon - picture.hither;
        const double depth = range != 0 ? (vertex.projected.z - picture.hither) / range : 0;
        return {
            float(vertex.projected.x * rhw), float(vertex.projected.y * rhw), float(depth), float(rhw), color, 0, 0, 0};
    }

    void Send(int type)
    {
        // A failure is reported, but drawing goes on with the next primitive.
        const int32_t result = m_device.DrawPrimitive(&m_device, type, D3DVT_TLVERTEX, m_vertices.data(),
                                                      int(m_vertices.size()), D3DDP_WAIT);
        if (result != 0)
            ReportDirect3DError(result, "DrawPrimitive Failed");
    }

    // These refer to the caller's objects, which must outlive the device.
    IDirectDrawSurface& m_target;
    IDirect3DDevice2& m_device;
    IDirect3DViewport2& m_viewport;
    const Viewpoint& m_view;
    std::vector<D3DTLVERTEX> m_vertices;
};

} // namespace

std::unique_ptr<Device> OpenDirect3DDevice(const DeviceRecord& record, const Viewpoint& view)
{
    const IDirect3DDevice2* device = record.device;
    // The constructor dereferences the three pointers, and the class calls these functions without
    // another test. One that is newly used must be added here.
    const bool isComplete = record.target && record.target->Blt && record.viewport && record.viewport->Clear &&
                            device && device->SetRenderState && device->BeginScene && device->EndScene &&
                            device->DrawPrimitive;
    return isComplete ? std::make_unique<Direct3DDevice>(record, view) : nullptr;
}

} // namespace vextral
