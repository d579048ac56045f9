#pragma once

#include "renderer/prims/Prim.h"
#include "renderer/vextral2.h"

namespace vextral {

class TorusPrim final : public Prim {
public:
    TorusPrim() : TorusPrim({}, {0, 0, 1}, 1, 0.5) {}
    /// An axis without length stands for z.
    TorusPrim(const RtVector& center, const RtVector& axis, double majorRadius, double minorRadius);

    void SetRadii(double majorRadius, double minorRadius);

    bool Intersect(const RaySearch& search, HitRecord& hit) const override;
    RtVector NormalAt(const HitRecord& hit) const override;
    /// u runs about the axis and v about the tube, with 0.5 on the outer equator.
    RtVector UvAt(const HitRecord& hit) const override;
    bool Inside(const RtVector& point) const override;
    bool LiesWithinBounds() const override { return true; }
    SurfaceVertex EvaluatePoint(double u, double v) const override;
    bool Tesselate(PolygonTarget& target, int extent) const override;
    bool IsCurved() const override { return true; }
    void UpdateBounds() override;
    std::unique_ptr<Prim> Clone() const override { return std::make_unique<TorusPrim>(*this); }

    int solver = SOLVER_STURM;

private:
    double Reach(const RtVector& direction) const override;
    /// Narrows the stretch of a canonical ray to where it may meet the surface; false when it cannot.
    bool ClipToRing(const Ray& ray, double& enter, double& leave) const;

    Transform m_canonical; ///< turns and moves the ring into the plane z = 0, about the origin
    double m_majorRadius = 0;
    double m_minorRadius = 0;
};

} // namespace vextral
