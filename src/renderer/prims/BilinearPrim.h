#pragma once

#include "renderer/prims/Prim.h"

#include <array>

namespace vextral {

/// The surface (1 - v) ((1 - u) P0 + u P1) + v ((1 - u) P2 + u P3), for u and v from 0 to 1. Corners on one line give
/// a patch that is never hit and never drawn.
class BilinearPrim final : public Prim {
public:
    explicit BilinearPrim(std::span<const RtVector> corners);

    bool Intersect(const RaySearch& search, HitRecord& hit) const override;
    RtVector NormalAt(const HitRecord& hit) const override;
    RtVector UvAt(const HitRecord& hit) const override { return {hit.detail.u, hit.detail.v, 0}; }
    bool HasUvByPoint() const override { return false; }
    SurfaceVertex EvaluatePoint(double u, double v) const override;
    bool Tesselate(PolygonTarget& target, int extent) const override;
    bool IsCurved() const override { return true; }
    void UpdateBounds() override { SetLocalBounds(CornerBox()); }
    std::unique_ptr<Prim> Clone() const override { return std::make_unique<BilinearPrim>(*this); }

private:
    /// Whether the corners span a surface.
    bool BilinearSetup() const;
    BoundingBox CornerBox() const { return BoundingBox::Around(m_corners); }
    RtVector PointAt(double u, double v) const;
    /// The derivative by v, crossed with that by u.
    RtVector PatchNormal(double u, double v) const;

    std::array<RtVector, 4> m_corners;
    bool m_valid = false;
};

} // namespace vextral
