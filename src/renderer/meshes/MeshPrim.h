#pragma once

#include "renderer/meshes/MeshArrays.h"
#include "renderer/prims/Prim.h"

namespace vextral {

class TriangleMesh;

/// A shape that is traced and drawn as a mesh. A copy shares the mesh.
class MeshPrim : public Prim {
public:
    bool IsPrepared(Purpose purpose) const override;
    void Prepare(Purpose purpose) override;
    bool Intersect(const RaySearch& search, HitRecord& hit) const override;
    RtVector NormalAt(const HitRecord& hit) const override;
    RtVector UvAt(const HitRecord& hit) const override;
    bool HasUvByPoint() const override;
    /// Counts the crossings towards +x in the world.
    bool Inside(const RtVector& point) const override;
    bool Tesselate(PolygonTarget& target, int extent) const override;
    bool SendsReverseNormals() const override;
    /// The box of the mesh; until there is one, that of the control points.
    void UpdateBounds() override;

    /// Null until it is built.
    const TriangleMesh* Mesh() const { return m_mesh.get(); }

protected:
    MeshPrim(int uSteps, int vSteps);

    /// Called by Prepare when there is no mesh.
    virtual MeshArrays BuildMesh() { return {}; }
    /// In object space.
    virtual BoundingBox ControlBox() const { return BoundingBox::Nowhere(); }

    /// Both end with UpdateBounds.
    void SetMesh(MeshArrays arrays);
    void DropMesh();

private:
    /// An operand of a CSG node is asked what lies inside it even when it is only drawn.
    bool NeedsTree(Purpose purpose) const { return purpose == Purpose::Rays || Parent(); }

    std::shared_ptr<TriangleMesh> m_mesh;
};

} // namespace vextral
