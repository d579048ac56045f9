#pragma once

#include "renderer/meshes/LoopSubdivision.h"
#include "renderer/meshes/MeshPrim.h"

namespace vextral {

/// A control mesh, shown after one step of subdivision.
class LoopSurfacePrim final : public MeshPrim {
public:
    /// The mesh must pass CanSubdivide.
    explicit LoopSurfacePrim(MeshArrays control) : MeshPrim(1, 1), m_control(std::move(control)) { UpdateBounds(); }

    std::unique_ptr<Prim> Clone() const override { return std::make_unique<LoopSurfacePrim>(*this); }

private:
    MeshArrays BuildMesh() override { return Subdivide(m_control); }
    BoundingBox ControlBox() const override { return BoundingBox::Around(m_control.verts); }

    MeshArrays m_control;
};

} // namespace vextral
