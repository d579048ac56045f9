#include "renderer/prims/Prim.h"

#include "renderer/csg/CSGPrim.h"
#include "renderer/csg/PrimTesselation.h"
#include "renderer/scene/Scene.h"

namespace vextral {

Prim::Prim(const Prim& other)
    : GeomObject(other), images(other.images), color(other.color), u_steps(other.u_steps), v_steps(other.v_steps),
      caller_chose_steps(other.caller_chose_steps)
{
}

bool Prim::Intersect(const RaySearch&, HitRecord&) const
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

BoundingBox Prim::TightBounds() const
{
    const RtMatrix matrix = CurrentTransform() ? CurrentTransform()->Matrix() : RtMatrix();
    RtVector lower, upper;
    for (int axis = 0; axis < 3; ++axis) {
        const RtVector direction{matrix[0][axis], matrix[1][axis], matrix[2][axis]};
        lower[axis] = matrix[3][axis] - Reach(-direction);
        upper[axis] = matrix[3][axis] + Reach(direction);
    }
    const BoundingBox box = BoundingBox::Between(lower, upper);
    return box.IsEmpty() ? Bounds() : IntersectBoxes(Bounds(), box.Widened(box.size.Length() * EPSILON));
}

SurfaceVertex Prim::EvaluatePoint(double u, double v) const
{
    SurfaceVertex vertex;
    vertex.local_point = {u, v, 0};
    vertex.normal = {0, 0, -1};
    vertex.u = u;
    vertex.v = v;
    return vertex;
}

bool Prim::Tesselate(PolygonTarget&, int) const
{
    return false;
}

std::shared_ptr<const PrimTesselation> Prim::GetTesselation(const RtVector& origin) const
{
    if (!HasTesselation(origin))
        m_tesselation = std::make_shared<const PrimTesselation>(PrimTesselation::Collect(*this, origin));
    return m_tesselation;
}

bool Prim::HasTesselation(const RtVector& origin) const
{
    return m_tesselation && m_tesselation->Origin() == origin;
}

void Prim::DropTesselation()
{
    if (!m_tesselation && !Has(RT_CSG_PRIM)) // the nodes above make theirs of this one's
        return;
    for (Prim* prim = this; prim; prim = prim->Parent())
        prim->m_tesselation.reset();
}

void Prim::NoteChange()
{
    if (m_owner && !Has(RT_LIGHT))
        m_owner->ReleaseBoundingTree();
    DropTesselation();
}

const Prim* Prim::InheritedTextureOwner() const
{
    const Prim* node = Parent();
    while (node && !node->GetTexture())
        node = node->Parent();
    return node;
}

bool Prim::IsInverted() const
{
    return Has(RT_INVERTED) != (Parent() && Parent()->Has(RT_INVERTED));
}

void Prim::SetOwner(Scene& scene, uint64_t serial)
{
    m_owner = &scene;
    m_serial = serial;
}

SurfaceVertex Prim::MakeVertex(const RtVector& point, const RtVector& normal, double u, double v) const
{
    SurfaceVertex vertex;
    vertex.world_point = ToWorldPoint(point);
    vertex.local_point = point;
    vertex.normal = ToWorldNormal(normal);
    vertex.u = u;
    vertex.v = v;
    return vertex;
}

} // namespace vextral
