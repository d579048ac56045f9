#pragma once

#include "renderer/curves/Outline.h"
#include "renderer/prims/Prim.h"

namespace vextral {

/// A profile of points (radius, height, flag), turned about the z axis. It faces outwards where it runs upwards.
class LathePrim final : public Prim {
public:
    LathePrim(int kind, std::span<const RtVector> points);

    void SetProfile(int kind, std::span<const RtVector> points);

    bool Intersect(const RaySearch& search, HitRecord& hit) const override;
    RtVector NormalAt(const HitRecord& hit) const override;
    RtVector UvAt(const HitRecord& hit) const override { return hit.local_point; }
    bool Inside(const RtVector& point) const override;
    bool LiesWithinBounds() const override { return true; }
    bool Tesselate(PolygonTarget& target, int extent) const override;
    bool IsCurved() const override { return true; }
    void UpdateBounds() override { SetLocalBounds(m_profile->bounds); }
    std::unique_ptr<Prim> Clone() const override { return std::make_unique<LathePrim>(*this); }

private:
    /// A segment of the profile, and the hollow cylinder that holds its surface.
    struct Band {
        OutlineSegment segment;
        double bottom, top;
        double inner2, outer2; ///< the radii squared

        explicit Band(const OutlineSegment& piece);
        bool MayMeet(const Ray& ray, double enter, double leave) const;
    };

    struct Profile {
        std::vector<Band> bands;
        std::vector<OutlineSegment> region; ///< what Inside goes by
        BoundingBox bounds = BoundingBox::Nowhere();
    };

    double Reach(const RtVector& direction) const override;
    /// `s` is the parameter along the segment.
    SurfaceVertex ProfileVertex(const OutlineSegment& segment, double u, double s) const;

    std::shared_ptr<const Profile> m_profile;
};

} // namespace vextral
