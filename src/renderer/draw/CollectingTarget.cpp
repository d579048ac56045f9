#include "renderer/draw/CollectingTarget.h"

#include "renderer/prims/Prim.h"

namespace vextral {

bool CollectingTarget::ScanPolygon(const Prim* prim, const SurfacePolygon& polygon)
{
    double data[4 * 3 * SurfacePolygon::kMaxVertices];
    for (int i = 0; i < polygon.n; ++i) {
        const SurfaceVertex& vertex = polygon.v[i];
        const RtVector parts[] = {vertex.world_point, vertex.local_point, vertex.normal, {vertex.u, vertex.v, 0}};
        for (int part = 0; part < 4; ++part)
            for (int axis = 0; axis < 3; ++axis)
                data[3 * (part * polygon.n + i) + axis] = parts[part][axis];
    }
    if (m_sink)
        m_sink(polygon.n, data, ToHandle(prim), m_callbacks.user_data);
    return m_callbacks.WantsToStop();
}

} // namespace vextral
