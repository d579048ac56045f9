#include "renderer/csg/PrimTesselation.h"

#include "renderer/prims/Prim.h"

#include <bit>

namespace vextral {
namespace {

RtVectorF Narrow(const RtVector& v)
{
    return {float(v.x), float(v.y), float(v.z)};
}

CSGVertex Narrow(const SurfaceVertex& v)
{
    return {Narrow(v.world_point), Narrow(v.local_point), Narrow(v.normal), {float(v.u), float(v.v), 0}};
}

class Collector final : public PolygonTarget {
public:
    Collector(PrimTesselation& result, const ViewProjection& projection)
        : PolygonTarget(projection, true), m_result(result)
    {
    }

    bool ScanPolygon(const Prim* prim, const SurfacePolygon& polygon) override
    {
        for (int i = 2; i < polygon.n; ++i)
            m_result.Add({Narrow(polygon.v[0]), Narrow(polygon.v[i - 1]), Narrow(polygon.v[i])}, prim);
        return false;
    }

private:
    PrimTesselation& m_result;
};

} // namespace

std::shared_ptr<const PrimTesselation> PrimTesselation::Collect(const Prim& prim, const ViewProjection& projection)
{
    auto result = std::make_shared<PrimTesselation>();
    Collector collector(*result, projection);
    prim.Tesselate(collector, Prim::kCollectedExtent);
    return result;
}

void PrimTesselation::Add(const std::array<CSGVertex, 3>& corners, const Prim* prim)
{
    for (const CSGVertex& corner : corners)
        if (!RtVector{corner.point.x, corner.point.y, corner.point.z}.IsFinite())
            return;
    m_triangles.push_back({{Weld(corners[0]), Weld(corners[1]), Weld(corners[2])}, prim});
}

size_t PrimTesselation::KeyHash::operator()(const Key& key) const
{
    uint64_t hash = 0;
    for (const uint32_t bits : key)
        hash = (std::rotl(hash, 23) ^ bits) * 0x9E3779B97F4A7C15u;
    return hash;
}

uint32_t PrimTesselation::Weld(const CSGVertex& vertex)
{
    Key key;
    auto next = key.begin();
    for (const RtVectorF& part : {vertex.point, vertex.uv, vertex.normal})
        for (int axis = 0; axis < 3; ++axis)
            *next++ = std::bit_cast<uint32_t>(part[axis] + 0.0f); // makes -0 into 0
    const auto [place, isNew] = m_places.try_emplace(key, uint32_t(m_vertices.size()));
    if (isNew)
        m_vertices.push_back(vertex);
    return place->second;
}

} // namespace vextral
