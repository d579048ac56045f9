#pragma once

#include "renderer/prims/Prim.h"

#include <array>

namespace vextral {

/// One triangle, with a normal at each corner.
class TriPrim final : public Prim {
public:
    /// Without `normals` all three are (P1 - P0) x (P2 - P0).
    TriPrim(std::span<const RtVector> vertices, std::span<const RtVector> normals);

    bool Intersect(const RaySearch& search, HitRecord& hit) const override;
    RtVector NormalAt(const HitRecord& hit) const override;
    bool Tesselate(PolygonTarget& target, int extent) const override;
    void UpdateBounds() override;
    std::unique_ptr<Prim> Clone() const override { return std::make_unique<TriPrim>(*this); }

private:
    std::array<RtVector, 3> m_vertices;
    std::array<RtVector, 3> m_normals;
    /// Times a point's offset from P0, the first two give the weights of P1 and P2. The third is the unit normal of the
    /// face. All are 0 for a sliver.
    std::array<RtVector, 3> m_reciprocal;
};

} // namespace vextral
