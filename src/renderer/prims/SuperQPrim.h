#pragma once

#include "renderer/math/RayRoots.h"
#include "renderer/prims/Prim.h"

namespace vextral {

/// The superquadric ellipsoid (|x|^(2/e2) + |y|^(2/e2))^(e2/e1) + |z|^(2/e1) = 1, with the north-south exponent e1 and
/// the east-west exponent e2. It is empty unless both are above 0.
class SuperQPrim final : public Prim {
public:
    SuperQPrim() : SuperQPrim(1, 0.5)
    {
        u_steps = 16;
        v_steps = 8;
    }
    SuperQPrim(double northSouthPower, double eastWestPower);

    double NorthSouthPower() const { return m_northSouthPower; }
    double EastWestPower() const { return m_eastWestPower; }
    void SetPowers(double northSouth, double eastWest);

    bool Intersect(const RaySearch& search, HitRecord& hit) const override;
    RtVector NormalAt(const HitRecord& hit) const override { return ToWorldNormal(SurfaceNormal(hit.local_point)); }
    RtVector UvAt(const HitRecord& hit) const override { return hit.local_point; }
    /// The surface itself is outside.
    bool Inside(const RtVector& point) const override;
    bool LiesWithinBounds() const override { return true; }
    SurfaceVertex EvaluatePoint(double u, double v) const override;
    bool Tesselate(PolygonTarget& target, int extent) const override;
    bool IsCurved() const override { return true; }
    void UpdateBounds() override { SetLocalBounds(BoundingBox::Cube({}, kReach)); }
    std::unique_ptr<Prim> Clone() const override { return std::make_unique<SuperQPrim>(*this); }

private:
    static constexpr double kReach = 1.0001;

    /// How much the solid must grow for its surface to reach a point. It has the surface of the equation, but rises
    /// nearly evenly along a ray, which lets Newton's method arrive in a few steps.
    struct Gauge {
        double value;
        RtVector gradient;
    };

    double Reach(const RtVector& direction) const override;
    bool IsEmpty() const;
    Gauge GaugeAt(const RtVector& point) const;
    /// The gauge less 1 at the distance t: negative inside.
    ValueAndSlope Value(const Ray& ray, double t) const;
    RtVector SurfaceNormal(const RtVector& point) const;

    bool ClipToPlanes(const Ray& ray, double& enter, double& leave) const;
    bool IntersectConvex(const LocalRay& ray, double enter, double leave, HitRecord& hit) const;
    bool IntersectPinched(const LocalRay& ray, double enter, double leave, HitRecord& hit) const;
    /// False when the solid holds all or nothing of a box in one octant, given by the magnitudes of two corners.
    bool MayHaveSurface(const RtVector& nearest, const RtVector& farthest) const;
    /// For a stretch that stays within one octant.
    bool SearchOctant(const LocalRay& ray, double from, double to, HitRecord& hit) const;
    /// Offers the crossings on a stretch along which the gauge turns round no more than once.
    bool March(const LocalRay& ray, double from, double to, HitRecord& hit) const;

    double m_northSouthPower = 1;
    double m_eastWestPower = 1;
    double m_outerRadius = kReach;  ///< of a sphere around it
    std::vector<RtVector> m_planes; ///< normals n with |p . n| <= 1 for all its points
};

} // namespace vextral
