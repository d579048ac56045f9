#include "renderer/fields/BlobPrim.h"

#include "geometry/IndexTable.h"
#include "renderer/draw/SurfaceGrid.h"
#include "renderer/fields/MarchingCubes.h"
#include "renderer/math/RayRoots.h"
#include "renderer/meshes/RtTriangleMesh.h"
#include "renderer/trace/RayContext.h"
#include "renderer/tree/BoxTree.h"

#include <bit>

namespace vextral {
namespace {

constexpr int kComponentsPerLeaf = 4;

/// Points without repetition.
class WeldedPoints {
public:
    int IndexOf(const RtVector& point)
    {
        uint64_t hash = 0;
        for (const double coordinate : {point.x, point.y, point.z})
            hash = zelto::MixHash(hash, std::bit_cast<uint64_t>(coordinate + 0.0)); // -0 is 0
        const int known = m_table.Find(hash, [&](int index) { return points[index] == point; });
        if (known != zelto::IndexTable::kNone)
            return known;
        m_table.Insert(hash, int(points.size()));
        points.push_back(point);
        return int(IndexableCount(points.size())) - 1;
    }

    std::vector<RtVector> points;

private:
    zelto::IndexTable m_table;
};

} // namespace

BlobPrim::BlobPrim() : Prim(kShapeFlags)
{
    u_steps = v_steps = 32;
}

void BlobPrim::Add(std::shared_ptr<const BlobComponent> component)
{
    if (FloatBox::CanHold(component->Bounds())) {
        m_components.push_back(component);
        m_localBounds = UniteBoxes(m_localBounds, component->Bounds());
    }
    ++m_componentCount;
    m_componentTree.reset();
    m_drawing = {};
}

void BlobPrim::AddSphere(const RtVector& center, double radius, double strength)
{
    Add(std::make_shared<BlobSphereComponent>(center, radius, strength));
}

int BlobPrim::AddCylinder(const RtVector& start, const RtVector& end, double radius, double strength)
{
    const RtVector direction = (end - start).Normalized();
    Add(std::make_shared<BlobCylinderComponent>(start, end, direction, radius, strength));
    Add(std::make_shared<BlobHemisphereComponent>(start, -direction, radius, strength));
    Add(std::make_shared<BlobHemisphereComponent>(end, direction, radius, strength));
    return m_componentCount;
}

void BlobPrim::SetThreshold(double threshold)
{
    m_threshold = threshold;
    m_drawing = {};
}

void BlobPrim::UpdateBounds()
{
    if (m_componentCount > 0)
        SetLocalBounds(m_localBounds);
}

void BlobPrim::Prepare(Purpose)
{
    std::vector<TreeLeaf> leaves;
    for (uint32_t i = 0; i < m_components.size(); ++i)
        leaves.push_back({FloatBox::Around(m_components[i]->Bounds()), i});
    m_componentTree = std::make_shared<const BoxTree>(std::move(leaves), kComponentsPerLeaf);
}

template <class Visit>
void BlobPrim::ForEachComponentAt(const RtVector& point, Visit visit) const
{
    if (!m_componentTree) {
        for (const auto& component : m_components)
            visit(*component);
        return;
    }
    m_componentTree->VisitAt(point, [&](uint32_t first, uint32_t count) {
        for (const uint32_t index : std::span(m_componentTree->Order()).subspan(first, count))
            visit(*m_components[index]);
        return false;
    });
}

double BlobPrim::FieldSum(const RtVector& point) const
{
    double sum = 0;
    ForEachComponentAt(point, [&](const BlobComponent& component) { sum += component.FieldValue(point); });
    return sum;
}

RtVector BlobPrim::SurfaceNormal(const RtVector& point) const
{
    RtVector sum;
    ForEachComponentAt(point, [&](const BlobComponent& component) { sum += component.FieldNormal(point); });
    return sum;
}

void BlobPrim::GatherIntervals(const LocalRay& ray, std::vector<BlobEvent>& events) const
{
    events.clear();
    m_componentTree->Walk(ray, ray.tmax, [&](uint32_t first, uint32_t count) {
        for (const uint32_t index : std::span(m_componentTree->Order()).subspan(first, count))
            if (const auto event = m_components[index]->RayInterval(ray, ray.tmin, ray.tmax))
                events.push_back(*event);
        return false;
    });
    std::ranges::sort(events, {}, &BlobEvent::near);
}

bool BlobPrim::Intersect(const RaySearch& search, HitRecord& hit) const
{
    if (!m_componentTree || !std::isfinite(m_threshold))
        return false;
    const LocalRay ray = ToLocalRay(search);
    std::vector<BlobEvent>& events = search.context.blob_events;
    GatherIntervals(ray, events);

    // The ray is inside the components from `first` up to `next`.
    double from = 0;
    for (auto first = events.begin(), next = first; first != events.end();) {
        if (first == next)
            from = next->near;
        while (next != events.end() && next->near <= from)
            ++next;
        std::iter_swap(first, std::ranges::min_element(first, next, {}, &BlobEvent::far));
        const double to = next == events.end() ? first->far : std::min(first->far, next->near);
        if (to > from && IntersectStretch(ray, {first, next}, from, to, hit))
            return true;
        from = to;
        if (first->far <= to)
            ++first;
    }
    return false;
}

bool BlobPrim::IntersectStretch(const LocalRay& ray, std::span<const BlobEvent> active, double from, double to,
                                HitRecord& hit) const
{
    // Stretches overlap a little, so that no root is lost between two.
    const double start = from - (to - from) * 1e-9, width = (to - from) * (1 + 2e-9);
    UnitQuartic field{{0, 0, 0, 0, -m_threshold}};
    for (const auto& [near, far, strength, a, b, c] : active) {
        const double x = start - near;
        field.AddSquare(strength, a * width * width, (2 * a * x + b) * width, (a * x + b) * x + c);
    }
    return field.OfferRoots(solver, [&](double root) {
        const double t = start + root * width;
        return t > ray.tmin && t < ray.tmax && RecordHit(ray, t, hit);
    });
}

std::shared_ptr<const TriangleMesh> BlobPrim::Polygonise() const
{
    WeldedPoints verts;
    std::vector<IndexTriple> tris;
    MarchingCubes(ClampSteps(u_steps), ClampSteps(v_steps), ClampSteps(v_steps), m_localBounds, m_threshold,
                  {[this](const RtVector& point) { return FieldSum(point); }, nullptr,
                   [&](const TriangleRecord& triangle) {
                       const auto& [a, b, c] = triangle.points;
                       tris.push_back({verts.IndexOf(a), verts.IndexOf(b), verts.IndexOf(c)});
                   }});
    std::ranges::reverse(tris); // the newest come first

    std::vector<RtVector> norms(verts.points.size()), uvs(norms.size());
    std::ranges::transform(verts.points, norms.begin(), [this](const RtVector& point) { return SurfaceNormal(point); });
    return std::make_shared<const TriangleMesh>(MeshArrays{
        .verts = std::move(verts.points), .norms = std::move(norms), .uvs = std::move(uvs), .tris = std::move(tris)});
}

bool BlobPrim::Tesselate(PolygonTarget& target, int) const
{
    if (m_components.empty())
        return false;
    if (!m_drawing.mesh || m_drawing.steps != std::pair(u_steps, v_steps))
        m_drawing = {Polygonise(), {u_steps, v_steps}};
    return m_drawing.mesh->Tesselate(target, *this);
}

double BlobPrim::Reach(const RtVector& direction) const
{
    double reach = -HUGE_VAL;
    for (const auto& component : m_components)
        reach = std::max(reach, component->Reach(direction));
    return reach;
}

} // namespace vextral
