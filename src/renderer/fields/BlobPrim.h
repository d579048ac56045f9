#pragma once

#include "renderer/fields/BlobComponent.h"
#include "renderer/prims/Prim.h"
#include "renderer/vextral2.h"

#include <vector>

namespace vextral {

class BoxTree;
class TriangleMesh;

/// The solid where the sum of its components' fields exceeds a threshold. Its box follows at the next UpdateBounds.
class BlobPrim final : public Prim {
public:
    BlobPrim();

    void AddSphere(const RtVector& center, double radius, double strength);
    /// Adds a cylinder and a half sphere at each end, and returns the new number of components.
    int AddCylinder(const RtVector& start, const RtVector& end, double radius, double strength);
    void SetThreshold(double threshold);

    bool IsPrepared(Purpose) const override { return m_componentTree != nullptr; }
    void Prepare(Purpose purpose) override;
    bool Intersect(const RaySearch& search, HitRecord& hit) const override;
    RtVector NormalAt(const HitRecord& hit) const override { return ToWorldNormal(SurfaceNormal(hit.local_point)); }
    bool Inside(const RtVector& point) const override { return FieldSum(ToLocalPoint(point)) > m_threshold; }
    bool LiesWithinBounds() const override { return m_threshold >= 0; }
    /// By marching cubes, with `u_steps` cells along x and `v_steps` along y and z.
    bool Tesselate(PolygonTarget& target, int extent) const override;
    bool IsCurved() const override { return true; }
    void UpdateBounds() override;
    std::unique_ptr<Prim> Clone() const override { return std::make_unique<BlobPrim>(*this); }

    int solver = SOLVER_STURM;

private:
    /// The polygons, which only drawing needs, and the steps that they were made with.
    struct Drawing {
        std::shared_ptr<const TriangleMesh> mesh;
        std::pair<int, int> steps;
    };

    double Reach(const RtVector& direction) const override;
    void Add(std::shared_ptr<const BlobComponent> component);
    template <class Visit>
    void ForEachComponentAt(const RtVector& point, Visit visit) const;
    double FieldSum(const RtVector& point) const;
    RtVector SurfaceNormal(const RtVector& point) const;
    /// The ray's passages through the components, in the order in which it enters them.
    void GatherIntervals(const LocalRay& ray, std::vector<BlobEvent>& events) const;
    /// Offers the crossings of a stretch that lies in all these components and in no other.
    bool IntersectStretch(const LocalRay& ray, std::span<const BlobEvent> active, double from, double to,
                          HitRecord& hit) const;
    std::shared_ptr<const TriangleMesh> Polygonise() const;

    std::vector<std::shared_ptr<const BlobComponent>> m_components; ///< those that have a field
    int m_componentCount = 0;                                       ///< with those that have none
    BoundingBox m_localBounds = BoundingBox::Nowhere();
    double m_threshold = 1;
    std::shared_ptr<const BoxTree> m_componentTree;
    mutable Drawing m_drawing;
};

} // namespace vextral
