/*
 * Holds a triangle mesh for a shape and passes the questions of the renderer on to it, going
 * between world and object space on the way. Prepare builds the mesh, and its tree where one is
 * needed; until then Intersect, Inside and Tesselate find nothing. NormalAt and UvAt read the
 * detail that Intersect left in the hit, so they need the mesh that was hit.
 */
#include "renderer/meshes/MeshPrim.h"

#include "renderer/meshes/RtTriangleMesh.h"
#include "renderer/trace/RayContext.h"

namespace vextral {

MeshPrim::MeshPrim(int uSteps, int vSteps) : Prim(kShapeFlags)
{
    u_steps = uSteps;
    v_steps = vSteps;
}

bool MeshPrim::IsPrepared(Purpose purpose) const
{
    return m_mesh && (!NeedsTree(purpose) || m_mesh->HasTree());
}

void MeshPrim::Prepare(Purpose purpose)
{
    if (!m_mesh)
        m_mesh = std::make_shared<TriangleMesh>(BuildMesh());
    if (NeedsTree(purpose))
        m_mesh->BuildTree();
}

bool MeshPrim::Intersect(const RaySearch& search, HitRecord& hit) const
{
    if (!m_mesh)
        return false;
    const LocalRay ray = ToLocalRay(search);
    // Walk holds this by reference, so lowering it shortens the search under way: after a hit at
    // 5, a crossing at 7 is no longer offered.
    double limit = ray.tmax;
    bool stored = false;
    const TreeWalk walk = m_mesh->Walk(ray, ray.tmin, limit, [&](double t, const HitDetail& detail) {
        // A refused crossing leaves the limit alone, so those behind it still get their turn.
        if (!RecordHit(ray, t, hit, detail))
            return false;
        stored = true;
        limit = t;
        return AnyHitAnswers(search.query);
    });
    PixelCounters& counters = search.context.counters;
    ++counters.rays;
    counters.boxes += walk.nodes * BoundingNode::kWidth;
    counters.pops += walk.nodes + walk.leaves;
    return stored;
}

RtVector MeshPrim::NormalAt(const HitRecord& hit) const
{
    return ToWorldNormal(m_mesh->NormalAt(hit.detail));
}

RtVector MeshPrim::UvAt(const HitRecord& hit) const
{
    return m_mesh->UvAt(hit.detail, hit.local_point);
}

bool MeshPrim::HasUvByPoint() const
{
    return !m_mesh || m_mesh->Arrays().uvs.empty();
}

bool MeshPrim::Inside(const RtVector& point) const
{
    const Transform* transform = CurrentTransform();
    const RtVector alongX{1, 0, 0};
    // The world's +x is brought into object space, where the triangles are.
    return m_mesh && m_mesh->Inside({ToLocalPoint(point),
                                     transform ? transform->InverseTransformVector(alongX).Normalized() : alongX});
}

bool MeshPrim::Tesselate(PolygonTarget& target, int) const
{
    return m_mesh && m_mesh->Tesselate(target, *this);
}

bool MeshPrim::SendsReverseNormals() const
{
    return m_mesh && m_mesh->Arrays().norms.empty();
}

void MeshPrim::UpdateBounds()
{
    if (m_mesh)
        SetBounds(m_mesh->Bounds(CurrentTransform()));
    else
        SetLocalBounds(ControlBox());
}

void MeshPrim::SetMesh(MeshArrays arrays)
{
    // A new mesh replaces the old one, which is never altered: copies of this shape may still hold
    // it.
    m_mesh = std::make_shared<TriangleMesh>(std::move(arrays));
    UpdateBounds();
}

void MeshPrim::DropMesh()
{
    m_mesh.reset();
    UpdateBounds();
}

} // namespace vextral
