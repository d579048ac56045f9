#pragma once

#include "renderer/curves/Outline.h"
#include "renderer/prims/Prim.h"

#include <array>

namespace vextral {

/// Outlines in the plane of x and y, drawn out along z: a prism or a letter. Points inside an odd number of them belong
/// to the solid. As a cone, the outlines are scaled by z.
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

    bool IsPrepared(Purpose) const override { return !m_boundsAreStale; }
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

    struct Loop {
        std::vector<OutlineSegment> segments; ///< the last one closes it, and has no wall
        size_t first_wall;                    ///< its number, counted through all loops
        bool solid_on_left;

        std::span<const OutlineSegment> Walls() const { return {segments.data(), segments.size() - 1}; }
    };

    bool IsEmpty() const;
    double TouchDistance() const { return (m_extent.size.Length() + m_extent.corner.Length()) * kTouchTolerance; }
    bool Contains(const Point2& point) const;
    /// The object point of an outline's point at this height.
    RtVector Lift(const Point2& point, double z) const;
    /// Whether the solid ends at this point of a wall: two outlines that share a side have no wall there.
    bool IsBorder(const OutlineSegment& wall, double s) const;
    RtVector WallNormal(const Loop& loop, const OutlineSegment& wall, double s, double z) const;
    bool IntersectCaps(const LocalRay& ray, HitRecord& hit) const;
    bool IntersectWalls(const LocalRay& ray, HitRecord& hit) const;

    int StepsOf(const OutlineSegment& wall) const;
    /// The wall between two parameters, cut at those of the `joints` that lie on it.
    bool ScanWall(PolygonTarget& target, const Loop& loop, const OutlineSegment& wall, double from, double to,
                  std::span<const Point2> joints) const;
    bool ScanCap(PolygonTarget& target, Cap cap, std::array<Point2, 3> corners) const;

    std::vector<Loop> m_loops;
    BoundingBox m_extent = BoundingBox::Nowhere(); ///< of all points, at z = 0
    bool m_finite = true;
    bool m_outlinesTouch = false;
    bool m_cone = false;
    bool m_boundsAreStale = false;
    double m_bottomZ = 0;
    double m_topZ = 1;
};

} // namespace vextral
