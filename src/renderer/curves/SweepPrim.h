#pragma once

#include "renderer/curves/SweepPolygons.h"
#include "renderer/prims/Prim.h"

namespace vextral {

/// Outlines in the plane of x and y, drawn out along z: a prism or a letter. As a cone, the outlines are scaled by z.
class SweepPrim final : public Prim {
public:
    SweepPrim();
    SweepPrim(int kind, std::span<const RtVector> points);

    /// One that does not end at its first point lacks the wall that would close it.
    void AddContour(int kind, std::span<const RtVector> points);
    /// Replaces all of them.
    void SetContour(int kind, std::span<const RtVector> points);
    void SetExtrusion(double bottom, double top);
    /// The box follows at the next UpdateBounds.
    void SetCone(bool cone);

    bool IsPrepared(Purpose purpose) const override;
    void Prepare(Purpose purpose) override;
    bool Intersect(const RaySearch& search, HitRecord& hit) const override;
    RtVector NormalAt(const HitRecord& hit) const override;
    RtVector UvAt(const HitRecord& hit) const override { return hit.local_point; }
    bool Inside(const RtVector& point) const override;
    bool LiesWithinBounds() const override { return true; }
    bool Tesselate(PolygonTarget& target, int extent) const override;
    bool IsCurved() const override { return true; }
    void UpdateBounds() override;
    std::unique_ptr<Prim> Clone() const override { return std::make_unique<SweepPrim>(*this); }

private:
    enum Cap { kBottom = -1, kTop = -2 };

    bool IsEmpty() const;
    /// The object point of an outline's point at this height.
    RtVector Lift(const Point2& point, double z) const;
    /// Of a wall that faces that way in the plane of the outlines.
    RtVector WallNormal(const Point2& place, const Point2& outwards, double z) const;
    bool IntersectCaps(const LocalRay& ray, HitRecord& hit) const;
    bool IntersectWalls(const LocalRay& ray, HitRecord& hit) const;

    bool ScanWall(PolygonTarget& target, const SweepPolygons::Wall& wall) const;
    bool ScanCap(PolygonTarget& target, Cap cap, std::array<Point2, 3> corners) const;

    SweepArea m_area;
    std::shared_ptr<const SweepPolygons> m_polygons; ///< Null until they are drawn.
    bool m_cone = false;
    bool m_boundsAreStale = false;
    double m_bottomZ = 0;
    double m_topZ = 1;
};

} // namespace vextral
