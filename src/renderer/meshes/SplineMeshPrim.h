#pragma once

#include "renderer/meshes/GridMesh.h"
#include "renderer/meshes/MeshPrim.h"

namespace vextral {

/// Bicubic patches over one pool of control points.
class SplineMeshPrim final : public MeshPrim {
public:
    /// Four rows of four places in the pool. A row runs along u.
    using Patch = std::array<int, 16>;

    /// `type` is one of the interface's PATCH_ numbers; any other means Bezier. The indices must lie in the pool.
    SplineMeshPrim(int type, std::vector<RtVector> points, std::vector<Patch> patches);

    size_t PointCount() const { return m_points.size(); }
    /// As many as before.
    void SetPoints(std::vector<RtVector> points);

    /// Holds the mesh as well as the points: some kinds of patch reach beyond them.
    void UpdateBounds() override;
    /// The copy builds a mesh of its own, by its own steps.
    std::unique_ptr<Prim> Clone() const override;

private:
    MeshArrays BuildMesh() override;
    BoundingBox ControlBox() const override { return BoundingBox::Around(m_points); }
    SurfaceSample Evaluate(const Patch& patch, double s, double t) const;

    RtMatrix m_basis;
    SharedArray<RtVector> m_points;
    SharedArray<Patch> m_patches;
};

} // namespace vextral
