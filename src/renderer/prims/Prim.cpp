#include "renderer/prims/Prim.h"

namespace vextral {

bool Prim::Intersect(RayContext&, const Ray&, double, double, HitRecord&) const
{
    return false;
}

RtVector Prim::NormalAt(const HitRecord&) const
{
    return {0, 0, -1};
}

RtVector Prim::UvAt(const HitRecord& hit) const
{
    return {hit.local_point.x, hit.local_point.y, 0};
}

bool Prim::Inside(const RtVector&) const
{
    return false;
}

void Prim::SetOwner(Scene& scene, uint64_t serial)
{
    m_owner = &scene;
    m_serial = serial;
}

} // namespace vextral
