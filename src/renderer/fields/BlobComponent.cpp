#include "renderer/fields/BlobComponent.h"

#include <algorithm>

namespace vextral {
namespace {

/// Keeps the part of a stretch that lies beyond the plane through `point`, or with `beyond` false all the rest.
void ClipToSide(const Ray& ray, const RtVector& point, const RtVector& normal, bool beyond, double& near, double& far)
{
    const double height = (ray.origin - point).Dot(normal), climb = ray.direction.Dot(normal);
    if (climb == 0)
        far = (height > 0) == beyond ? far : near;
    else if ((climb > 0) == beyond)
        near = std::max(near, -height / climb);
    else
        far = std::min(far, -height / climb);
}

BoundingBox CylinderBounds(const RtVector& start, const RtVector& end, const RtVector& direction, double radius)
{
    RtVector reach;
    for (int axis = 0; axis < 3; ++axis)
        reach[axis] = radius * std::sqrt(std::max(1 - direction[axis] * direction[axis], 0.0));
    const RtVector corners[] = {start - reach, start + reach, end - reach, end + reach};
    return BoundingBox::Around(corners);
}

} // namespace

BlobComponent::BlobComponent(const RtVector& center, const RtVector& axis, double radius, double strength,
                             const BoundingBox& bounds)
    : m_center(center), m_axis(axis), m_radius(radius), m_inverseRadius2(1 / (radius * radius)), m_strength(strength),
      m_bounds(radius > 0 && std::isfinite(m_inverseRadius2 + strength) && axis.IsFinite() ? bounds
                                                                                           : BoundingBox::Nowhere())
{
}

inline std::optional<BlobEvent> BlobComponent::Passage(double closest, const RtVector& nearest, double speed2,
                                                       double tmin, double tmax) const
{
    const double peak = 1 - nearest.Dot(nearest) * m_inverseRadius2, a = -speed2 * m_inverseRadius2;
    if (!(peak > 0))
        return std::nullopt;
    const double halfChord = m_radius * std::sqrt(peak / speed2);
    const double near = std::max(tmin, closest - halfChord), far = std::min(tmax, closest + halfChord);
    if (!(near < far))
        return std::nullopt;
    const double past = near - closest;
    return BlobEvent{near, far, m_strength, a, 2 * a * past, peak + a * past * past};
}

double BlobComponent::Closeness(const RtVector& point, const RtVector& offset) const
{
    const double closeness = 1 - offset.Dot(offset) * m_inverseRadius2;
    return closeness > 0 && Covers(point) ? closeness : 0;
}

double BlobComponent::FieldValue(const RtVector& point) const
{
    const double closeness = Closeness(point, Across(point - m_center));
    return m_strength * closeness * closeness;
}

RtVector BlobComponent::FieldNormal(const RtVector& point) const
{
    const RtVector offset = Across(point - m_center);
    return offset * (2 * m_strength * m_inverseRadius2 * Closeness(point, offset));
}

BlobSphereComponent::BlobSphereComponent(const RtVector& center, double radius, double strength)
    : BlobComponent(center, {}, radius, strength, BoundingBox::Cube(center, radius))
{
}

std::optional<BlobEvent> BlobSphereComponent::RayInterval(const Ray& ray, double tmin, double tmax) const
{
    const RtVector offset = ray.origin - Center();
    const double closest = -offset.Dot(ray.direction);
    return Passage(closest, offset + ray.direction * closest, 1, tmin, tmax);
}

BlobHemisphereComponent::BlobHemisphereComponent(const RtVector& center, const RtVector& direction, double radius,
                                                 double strength)
    : BlobSphereComponent(center, direction.IsFinite() ? radius : 0, strength), m_direction(direction)
{
}

bool BlobHemisphereComponent::Covers(const RtVector& point) const
{
    return (point - Center()).Dot(m_direction) > 0;
}

std::optional<BlobEvent> BlobHemisphereComponent::RayInterval(const Ray& ray, double tmin, double tmax) const
{
    ClipToSide(ray, Center(), m_direction, true, tmin, tmax);
    return BlobSphereComponent::RayInterval(ray, tmin, tmax);
}

BlobCylinderComponent::BlobCylinderComponent(const RtVector& start, const RtVector& end, const RtVector& direction,
                                             double radius, double strength)
    : BlobComponent(start, direction, radius, strength, CylinderBounds(start, end, direction, radius)), m_end(end)
{
}

bool BlobCylinderComponent::Covers(const RtVector& point) const
{
    return (point - Center()).Dot(Axis()) >= 0 && (point - m_end).Dot(Axis()) <= 0;
}

std::optional<BlobEvent> BlobCylinderComponent::RayInterval(const Ray& ray, double tmin, double tmax) const
{
    ClipToSide(ray, Center(), -Axis(), false, tmin, tmax);
    ClipToSide(ray, m_end, Axis(), false, tmin, tmax);
    const Ray across{Across(ray.origin - Center()), Across(ray.direction)};
    const double speed2 = across.direction.Dot(across.direction);
    const double closest = speed2 > 0 ? -across.origin.Dot(across.direction) / speed2 : 0;
    return Passage(closest, across.PointAt(closest), speed2, tmin, tmax);
}

double BlobCylinderComponent::Reach(const RtVector& direction) const
{
    return BlobComponent::Reach(direction) + std::max((m_end - Center()).Dot(direction), 0.0);
}

} // namespace vextral
