#include "renderer/csg/PrimTesselation.h"

#include "renderer/csg/CSGPrim.h"
#include "renderer/support/DebugOutput.h"

namespace vextral {
namespace {

zelto::CsgPoint Narrow(const RtVector& v)
{
    return {float(v.x), float(v.y), float(v.z)};
}

RtVector Widen(const zelto::CsgPoint& p)
{
    return {p[0], p[1], p[2]};
}

class Collector final : public PolygonTarget {
public:
    Collector(PrimTesselation& result, bool isMirrored)
        : PolygonTarget({}, true), m_result(result), m_isMirrored(isMirrored)
    {
    }

    bool ScanPolygon(const Prim* prim, const SurfacePolygon& polygon) override
    {
        int places[SurfacePolygon::kMaxVertices];
        for (int i = 0; i < polygon.n; ++i) {
            places[i] = PlaceOf(polygon.v[i]);
            if (places[i] == kNone)
                return false;
        }
        for (int i = 2; i < polygon.n; ++i)
            m_result.AddTriangle({places[0], places[m_isMirrored ? i : i - 1], places[m_isMirrored ? i - 1 : i]}, prim);
        return false;
    }

    /// As many are cut within two seconds.
    std::optional<double> MostCells() const override { return 2.5e5; }

private:
    static constexpr int kNone = -1;

    /// Among the result's vertices; kNone for a point that is not finite.
    int PlaceOf(const SurfaceVertex& vertex)
    {
        if (vertex.shared_index < 0)
            return Add(vertex);
        if (size_t(vertex.shared_index) >= m_places.size())
            m_places.resize(size_t(vertex.shared_index) + 1, kNone);
        int& place = m_places[vertex.shared_index];
        return place != kNone ? place : place = Add(vertex);
    }

    int Add(const SurfaceVertex& v)
    {
        const RtVector place = v.world_point - m_result.Origin();
        const zelto::CsgPoint point = Narrow(place);
        return zelto::IsFinite(point) ? m_result.AddVertex({point,
                                                            Narrow(place - Widen(point)),
                                                            Narrow(v.local_point),
                                                            Narrow(v.normal),
                                                            {float(v.u), float(v.v), 0}})
                                      : kNone;
    }

    PrimTesselation& m_result;
    bool m_isMirrored;
    std::vector<int> m_places; ///< by shared index
};

bool IsShownBelow(const Prim* shape, const Prim& node)
{
    for (; shape && shape != &node; shape = shape->Parent())
        if (!shape->IsShown())
            return false;
    return true;
}

} // namespace

PrimTesselation PrimTesselation::Collect(const Prim& shape, const RtVector& origin)
{
    PrimTesselation result(origin);
    const Transform* transform = shape.CurrentTransform();
    Collector collector(result, transform && transform->IsFlipped());
    shape.Tesselate(collector, Prim::kCollectedExtent);
    return result;
}

void PrimTesselation::Append(const PrimTesselation& other)
{
    for (int i = 0; i < other.Count(); ++i)
        AddTriangle(other.GetTriangle(i));
}

bool PrimTesselation::DrawTesselation(PolygonTarget& target, const Prim& node) const
{
    SurfacePolygon polygon;
    polygon.n = 3;
    polygon.is_csg_result = true;
    for (int i = 0; i < Count(); ++i) {
        const Prim* shape = GetTags()[i];
        if (!IsShownBelow(shape, node))
            continue;
        for (int corner = 0; corner < 3; ++corner) {
            const auto& [point, rest, local, normal, uv] = GetVertices()[GetCorners()[i][corner]];
            polygon.v[corner] = {Widen(point) + Widen(rest) + m_origin,
                                 Widen(local),
                                 Widen(normal),
                                 uv[0],
                                 uv[1],
                                 {},
                                 1,
                                 GetCorners()[i][corner]};
        }
        if (target.ScanPolygon(shape, polygon))
            return true;
    }
    return false;
}

void PrimTesselation::ReportWelding() const
{
    if (Count() >= 2)
        DebugPrint("Start verts: %d, unique: %d\n", 3 * Count(), int(GetVertices().size()));
}

} // namespace vextral
