#pragma once

#include "renderer/math/RtBoundingBox.h"

#include <optional>

namespace vextral {

/// A ray's passage through one component. At the distance `near` + x the field is strength (a x^2 + b x + c)^2.
struct BlobEvent {
    double near, far;
    double strength, a, b, c;
};

/// One source of a blob's field: strength (1 - d^2 / radius^2)^2 at the distance d from a point or an axis, and 0
/// beyond the radius. Components that meet at a plane share no point of it.
class BlobComponent {
public:
    virtual ~BlobComponent() = default;

    /// Empty when the component has no radius, or is not made of ordinary numbers.
    const BoundingBox& Bounds() const { return m_bounds; }

    /// The passage between `tmin` and `tmax`, if any.
    virtual std::optional<BlobEvent> RayInterval(const Ray& ray, double tmin, double tmax) const = 0;
    /// No point p of it has a greater p . direction.
    virtual double Reach(const RtVector& direction) const
    {
        return m_center.Dot(direction) + m_radius * direction.Length();
    }
    double FieldValue(const RtVector& point) const;
    /// Minus half the gradient of the field.
    RtVector FieldNormal(const RtVector& point) const;

protected:
    /// The distance counts from `center`, at right angles to `axis` unless that is 0.
    BlobComponent(const RtVector& center, const RtVector& axis, double radius, double strength,
                  const BoundingBox& bounds);

    /// Whether the point lies on the right side of the component's planes.
    virtual bool Covers(const RtVector&) const { return true; }
    /// The passage of a ray that comes closest at the distance `closest`, with the offset `nearest`. `speed2` is the
    /// square of its direction's part across the axis.
    std::optional<BlobEvent> Passage(double closest, const RtVector& nearest, double speed2, double tmin,
                                     double tmax) const;

    const RtVector& Center() const { return m_center; }
    const RtVector& Axis() const { return m_axis; }
    RtVector Across(const RtVector& v) const { return v - m_axis * v.Dot(m_axis); }

private:
    /// 1 - d^2 / radius^2, or 0 outside.
    double Closeness(const RtVector& point, const RtVector& offset) const;

    RtVector m_center;
    RtVector m_axis;
    double m_radius;
    double m_inverseRadius2;
    double m_strength;
    BoundingBox m_bounds;
};

class BlobSphereComponent : public BlobComponent {
public:
    BlobSphereComponent(const RtVector& center, double radius, double strength);

    std::optional<BlobEvent> RayInterval(const Ray& ray, double tmin, double tmax) const override;
};

/// The half of a sphere that lies in the unit `direction` from its centre.
class BlobHemisphereComponent final : public BlobSphereComponent {
public:
    BlobHemisphereComponent(const RtVector& center, const RtVector& direction, double radius, double strength);

    std::optional<BlobEvent> RayInterval(const Ray& ray, double tmin, double tmax) const override;

private:
    bool Covers(const RtVector& point) const override;

    RtVector m_direction;
};

class BlobCylinderComponent final : public BlobComponent {
public:
    /// `direction` is the unit vector from `start` to `end`.
    BlobCylinderComponent(const RtVector& start, const RtVector& end, const RtVector& direction, double radius,
                          double strength);

    std::optional<BlobEvent> RayInterval(const Ray& ray, double tmin, double tmax) const override;
    double Reach(const RtVector& direction) const override;

private:
    bool Covers(const RtVector& point) const override;

    RtVector m_end;
};

} // namespace vextral
