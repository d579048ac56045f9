/*
 * Gives a triangle mesh its box and search tree, finds the normal and uv of a hit, and tells
 * inside from outside. BuildTree copies the triangles into the order of the tree's leaves, and the
 * walks read these copies. Each copy carries the number of its original, which leads from a hit
 * back to the normals and uv in the arrays. Inside has a crossing test of its own, ViewAlongRay,
 * because triangles that overlap at their edges could be counted twice there.
 */
#include "renderer/meshes/RtTriangleMesh.h"

#include "renderer/math/Transform.h"
#include "renderer/support/Threads.h"

#include <functional>

namespace vextral {
namespace {

// Walk fetches two triangles ahead for a leaf, so the two places belong together.
constexpr int kTrianglesPerLeaf = 2;

template <class Place>
BoundingBox BoxOfVertices(std::span<const RtVector> vertices, Place place)
{
    // The box starts inside out, so the first vertex in range sets both ends. Vertices out of
    // range are passed over, or a single one could spoil the whole box.
    RtVector lower{HUGE_VAL, HUGE_VAL, HUGE_VAL}, upper = -lower;
    for (const RtVector& vertex : vertices) {
        if (FloatBox::IsInRange(vertex)) {
            const RtVector placed = place(vertex);
            lower = Min(lower, placed);
            upper = Max(upper, placed);
        }
    }
    const BoundingBox box = BoundingBox::Between(lower, upper);
    return box.IsEmpty() ? BoundingBox::Nowhere() : box;
}

// True for pure scaling, mirroring included. A quarter turn fails although it would map boxes to
// boxes; that costs Bounds time but no accuracy.
bool KeepsAxes(const RtMatrix& m)
{
    return m[0][1] == 0 && m[0][2] == 0 && m[1][0] == 0 && m[1][2] == 0 && m[2][0] == 0 && m[2][1] == 0;
}

/// ParallelFor for steps that are too short to be handed out one by one.
template <class Step>
void InBatches(size_t count, Step step)
{
    constexpr size_t kBatch = 16384;
    // The count is rounded up, so the last batch may be short: 20000 steps make two batches, the
    // second from 16384 to 19999. Steps run in parallel and must write only to places of their
    // own.
    ParallelFor((count + kBatch - 1) / kBatch, [&](size_t batch) {
        for (size_t i = batch * kBatch; i < std::min(count, (batch + 1) * kBatch); ++i)
            step(i);
    });
}

std::vector<TreeLeaf> LeavesOf(const MeshArrays& mesh)
{
    constexpr uint32_t kLeftOut = UINT32_MAX;
    std::vector<TreeLeaf> leaves(mesh.tris.size());
    InBatches(leaves.size(), [&](size_t t) {
        const auto [a, b, c] = mesh.tris[t];
        const RtVector corners[] = {mesh.verts[a], mesh.verts[b], mesh.verts[c]};
        const BoundingBox box = BoundingBox::Around(corners);
        // The box grows with the triangle's overlap, or the tree would cut off hits that lie just
        // beyond an edge. Triangles that cannot be boxed are only marked here, since erasing would
        // move the elements other threads are writing.
        leaves[t] =
            FloatBox::CanHold(box)
                ? TreeLeaf{FloatBox::Around(box.Widened(2 * TriBagTriangle::kOverlap * box.size.Length())), uint32_t(t)}
                : TreeLeaf{{}, kLeftOut};
    });
    std::erase_if(leaves, [](const TreeLeaf& leaf) { return leaf.index == kLeftOut; });
    return leaves;
}

/// Looks along a ray, so that the ray becomes the origin of a plane. A corner lands on the same spot for every
/// triangle that has it: whatever the rounding, neighbours agree on which side of their edge the ray passes.
class ViewAlongRay {
public:
    explicit ViewAlongRay(const Ray& ray) : m_origin(ray.origin)
    {
        const RtVector& d = ray.direction;
        // The longest component becomes the depth axis, which keeps the division below away from
        // zero for any direction that has a length. For direction (0, 0, 2) the shear is (0, 0,
        // 0.5), and a point 6 ahead gets depth 3, its parameter along the ray.
        m_z = std::fabs(d.y) > std::fabs(d.x) ? 1 : 0;
        m_z = std::fabs(d.z) > std::fabs(d[m_z]) ? 2 : m_z;
        m_x = (m_z + 1) % 3;
        m_y = (m_z + 2) % 3;
        m_shear = RtVector{d[m_x], d[m_y], 1} * (1 / d[m_z]);
    }

    bool Crosses(const TriBagTriangle& triangle) const
    {
        const RtVector a = See(triangle.p0), b = See(triangle.p1), c = See(triangle.p2);
        // An odd number of edges to the right of the origin means that the origin lies within the
        // triangle, whichever way it winds.
        if (!(PassesOnTheRight(a, b) ^ PassesOnTheRight(b, c) ^ PassesOnTheRight(c, a)))
            return false;
        // The areas weigh the corners' depths as barycentric shares do. Only the sign matters, so
        // the sum is not divided by the total.
        const double depth = a.z * std::fabs(Area(b, c)) + b.z * std::fabs(Area(c, a)) + c.z * std::fabs(Area(a, b));
        return depth != 0 ? depth > 0 : a.z + b.z + c.z > 0;
    }

private:
    RtVector See(const RtVector& point) const
    {
        const RtVector p = point - m_origin;
        return {p[m_x] - m_shear.x * p[m_z], p[m_y] - m_shear.y * p[m_z], m_shear.z * p[m_z]};
    }

    static double Area(const RtVector& a, const RtVector& b) { return a.x * b.y - a.y * b.x; }

    static bool PassesOnTheRight(const RtVector& a, const RtVector& b)
    {
        // A height of exactly 0 counts as below, so an edge that ends there is not counted twice.
        // The area is taken from the lower end to the upper, which gives two neighbours the same
        // result although they run through their edge in opposite directions.
        return (a.y > 0) != (b.y > 0) && (b.y > 0 ? Area(a, b) : Area(b, a)) > 0;
    }

    RtVector m_origin;
    RtVector m_shear;
    int m_x, m_y, m_z;
};

RtVector Interpolate(std::span<const RtVector> values, const IndexTriple& corners, const HitDetail& detail)
{
    return TriangleHit{0, detail.u, detail.v}.Blend(values[corners[0]], values[corners[1]], values[corners[2]]);
}

} // namespace

// The box is made from the member, as the parameter has been moved from by then; so m_arrays must
// stay declared before m_bounds.
TriangleMesh::TriangleMesh(MeshArrays arrays)
    : m_arrays(std::move(arrays)), m_bounds(BoxOfVertices(m_arrays.verts, std::identity{})),
      // With nothing to interpolate, the triangles end at their edges, but for rounding.
      m_overlap(m_arrays.norms.empty() && m_arrays.uvs.empty() ? 1e-8 : TriBagTriangle::kOverlap)
{
}

BoundingBox TriangleMesh::Bounds(const Transform* transform) const
{
    // Turning a finished box would leave slack around the mesh, so any other matrix has every
    // vertex placed anew.
    const BoundingBox box =
        !transform || KeepsAxes(transform->Matrix())
            ? TransformBoundingBox(m_bounds, transform)
            : BoxOfVertices(m_arrays.verts, [&](const RtVector& v) { return transform->TransformPoint(v); });
    return box.Widened(EPSILON);
}

void TriangleMesh::BuildTree()
{
    // Threads that come while the tree is being built wait here, then find it done and leave.
    const std::scoped_lock lock(m_building);
    if (m_hasTree)
        return;
    BoxTree tree(LeavesOf(m_arrays), kTrianglesPerLeaf);
    // Sized by the tree and not by the arrays, since LeavesOf may have left triangles out.
    m_triangles.resize(tree.Order().size());
    InBatches(m_triangles.size(), [&](size_t place) {
        const int index = int(tree.Order()[place]);
        const auto [a, b, c] = m_arrays.tris[index];
        m_triangles[place] = {m_arrays.verts[a], m_arrays.verts[b], m_arrays.verts[c], index};
    });
    m_tree = std::move(tree);
    m_hasTree = true;
}

RtVector TriangleMesh::NormalAt(const HitDetail& detail) const
{
    return m_arrays.norms.empty() ? m_arrays.FaceNormal(detail.index).Normalized()
                                  : Interpolate(m_arrays.norms, m_arrays.NormalIndices(detail.index), detail);
}

RtVector TriangleMesh::UvAt(const HitDetail& detail, const RtVector& point) const
{
    const IndexTriple* corners = m_arrays.UvIndices(detail.index);
    return corners ? Interpolate(m_arrays.uvs, *corners, detail) : point;
}

bool TriangleMesh::Inside(const Ray& ray) const
{
    const ViewAlongRay view(ray);
    bool odd = false;
    // The whole ray is walked and no crossing ends it, because parity needs them all: from within
    // a closed box the ray crosses once, from outside twice or not at all.
    m_tree.Walk(ray, HUGE_VAL, [&](uint32_t first, uint32_t count) {
        for (const TriBagTriangle& triangle : std::span(m_triangles).subspan(first, count))
            odd ^= view.Crosses(triangle);
        return false;
    });
    return odd;
}

} // namespace vextral
