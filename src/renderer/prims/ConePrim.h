#pragma once

#include "renderer/prims/Prim.h"

namespace vextral {

/// A cylinder or a cone, whole or truncated, with or without flat ends.
class ConePrim final : public Prim {
public:
    ConePrim() : ConePrim({0, 0, 1}, 1, {}, 0) {}
    /// With ends that coincide, or without any radius, it is empty.
    ConePrim(const RtVector& first, double firstRadius, const RtVector& second, double secondRadius);

    /// In the order of the constructor.
    void SetRadii(double first, double second);

    bool Intersect(const RaySearch& search, HitRecord& hit) const override;
    RtVector NormalAt(const HitRecord& hit) const override;
    RtVector UvAt(const HitRecord& hit) const override;
    bool Inside(const RtVector& point) const override;
    bool LiesWithinBounds() const override { return true; }
    /// A point of the side. u runs about the axis. v runs along it, up to 1 at the larger end, from 0 at the other end
    /// of a cylinder or at the tip that a cone would have.
    SurfaceVertex EvaluatePoint(double u, double v) const override;
    bool Tesselate(PolygonTarget& target, int extent) const override;
    bool IsCurved() const override { return true; }
    void UpdateBounds() override;
    std::unique_ptr<Prim> Clone() const override { return std::make_unique<ConePrim>(*this); }

    int end_caps = 1; ///< rays meet the ends when it is 1; polygons have them unless it is 0

private:
    enum Face { kSide, kBottom, kTop };

    double Reach(const RtVector& direction) const override;
    double RadiusAt(double z) const { return m_baseRadius + (1 - m_baseRadius) * z; }
    /// The v of the smaller end.
    double SmallEndZ() const { return m_baseRadius == 1 ? 0 : m_baseRadius; }
    /// From the canonical frame.
    SurfaceVertex VertexAt(const RtVector& point, const RtVector& normal, double u, double v) const;
    SurfaceVertex SideVertex(double u, double z) const;
    SurfaceVertex CapVertex(Face cap, double u, double v) const;

    RtVector m_ends[2];
    /// From object space to the frame in which the smaller end lies at z = 0, and the larger is the unit disc at z = 1.
    Transform m_canonical;
    RtMatrix m_fromWorld;    ///< to that frame
    double m_baseRadius = 1; ///< in that frame
    bool m_empty = true;
};

} // namespace vextral
