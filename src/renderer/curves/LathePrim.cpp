#include "renderer/curves/LathePrim.h"

#include "renderer/draw/SurfaceGrid.h"
#include "renderer/math/RayRoots.h"
#include "renderer/math/TrigTables.h"
#include "renderer/vextral2.h"

#include <algorithm>

namespace vextral {
namespace {

/// Segments overlap by this much of their parameter, so that no ray slips between two.
constexpr double kOverlap = 1e-9;

double SquaredRadius(const RtVector& p)
{
    return p.x * p.x + p.y * p.y;
}

/// A curve that keeps its height sweeps a flat ring, as a straight segment would.
bool IsConical(const OutlineSegment& segment)
{
    return !segment.curved || (segment.start.y == segment.control.y && segment.control.y == segment.end.y);
}

/// `outwards` is the unit direction away from the axis in which the point lies. A part of the profile at negative
/// radii acts as its mirror image.
RtVector SurfaceNormal(const OutlineSegment& segment, double s, const Point2& outwards)
{
    const Point2 tangent = segment.Tangent(s);
    return {tangent.y * outwards.x, tangent.y * outwards.y, segment.At(s).x < 0 ? tangent.x : -tangent.x};
}

/// Calls `offer(t, s)` for each crossing with a straight segment's cone.
template <class Offer>
void IntersectSegment(const OutlineSegment& segment, const Ray& ray, Offer offer)
{
    const Point2 along = segment.end - segment.start;
    const double length2 = along.Dot(along);
    for (const double t : RayConeRoots(ray, segment.start.x, segment.start.y, along.x, along.y)) {
        const RtVector p = ray.PointAt(t);
        const double radius = std::sqrt(SquaredRadius(p));
        // The root belongs to the half of the double cone that it is nearer to; of a flat ring, to both.
        const Point2 offsets[] = {Point2{radius, p.z} - segment.start, Point2{-radius, p.z} - segment.start};
        for (const int half : {0, 1}) {
            const double s = offsets[half].Dot(along) / length2;
            const double excess = std::fabs(along.Cross(offsets[half])) - std::fabs(along.Cross(offsets[1 - half]));
            if (s >= -kOverlap && s <= 1 + kOverlap && excess <= kOverlap * length2)
                offer(t, s);
        }
    }
}

/// The same for a ray that keeps its height, or so nearly that the height tells nothing about the distance.
template <class Offer>
void IntersectCurveLevel(const OutlineSegment& curve, const Ray& ray, Offer offer)
{
    const auto& [o, d] = ray;
    const double closest = -(o.x * d.x + o.y * d.y);
    const RtVector middle = ray.PointAt(closest);
    for (const double s : QuadraticRoots(curve.Square().y, curve.Linear().y / 2, curve.start.y - middle.z)) {
        const double radius = curve.At(s).x, halfChord2 = radius * radius - SquaredRadius(middle);
        if (s >= -kOverlap && s <= 1 + kOverlap && halfChord2 >= 0) {
            offer(closest - std::sqrt(halfChord2), s);
            offer(closest + std::sqrt(halfChord2), s);
        }
    }
}

template <class Offer>
void IntersectCurve(const OutlineSegment& curve, const Ray& ray, Offer offer)
{
    const auto& [o, d] = ray;
    if (std::fabs(d.z) < 1e-7)
        return IntersectCurveLevel(curve, ray, offer);

    // The ray's x and y at the curve's height, and the curve's radius, all times d.z, as polynomials of the parameter.
    const auto parameter = [](double x) { return x * (1 + 2 * kOverlap) - kOverlap; };
    const Point2 a = curve.Square() * ((1 + 2 * kOverlap) * (1 + 2 * kOverlap));
    const Point2 b = (curve.Linear() - curve.Square() * (2 * kOverlap)) * (1 + 2 * kOverlap);
    const Point2 c = curve.At(parameter(0)) - Point2{0, o.z};
    const RtVector square{a.y * d.x, a.y * d.y, a.x * d.z}, linear{b.y * d.x, b.y * d.y, b.x * d.z};
    const RtVector constant{c.y * d.x + o.x * d.z, c.y * d.y + o.y * d.z, c.x * d.z};
    UnitQuartic quartic;
    for (int axis = 0; axis < 3; ++axis)
        quartic.AddSquare(axis == 2 ? -1 : 1, square[axis], linear[axis], constant[axis]);
    const int changes = quartic.Bernstein().SignChanges();
    if (changes == 0 && std::fabs(d.z) > 1e-4)
        return;

    // A nearly level ray has two roots close together, which the expanded polynomial cannot tell apart.
    const auto gap = [&](double x) {
        const RtVector p = (square * x + linear) * x + constant, slope = square * (2 * x) + linear;
        return ValueAndSlope{SquaredRadius(p) - p.z * p.z, 2 * (p.x * slope.x + p.y * slope.y - p.z * slope.z)};
    };
    const bool isNearlyLevel = std::fabs(d.z) <= 1e-4;
    for (const double x : RootsBetweenExtremes(gap, isNearlyLevel  ? quartic.Extremes()
                                                    : changes == 1 ? RootSet()
                                                                   : quartic.Separators()))
        offer(((a.y * x + b.y) * x + c.y) / d.z, parameter(x));
}

} // namespace

LathePrim::Band::Band(const OutlineSegment& piece) : segment(piece)
{
    const auto& [start, control, end, curved] = segment;
    const auto [left, right] = std::minmax({start.x, control.x, end.x});
    const auto [low, high] = std::minmax({start.y, control.y, end.y});
    const double margin = (right - left + high - low) * EPSILON;
    const double inner = std::max({left - margin, -right - margin, 0.0}), outer = std::max(right, -left) + margin;
    bottom = low - margin;
    top = high + margin;
    inner2 = inner * inner;
    outer2 = outer * outer;
}

bool LathePrim::Band::MayMeet(const Ray& ray, double enter, double leave) const
{
    const auto& [o, d] = ray;
    const auto [low, high] = std::minmax({o.z + enter * d.z, o.z + leave * d.z});
    if (low > top || high < bottom)
        return false;
    if (d.z != 0) {
        const auto [first, last] = std::minmax({(bottom - o.z) / d.z, (top - o.z) / d.z});
        enter = std::max(enter, first);
        leave = std::min(leave, last);
    }
    if (SquaredRadius(ray.PointAt(enter)) < inner2 && SquaredRadius(ray.PointAt(leave)) < inner2)
        return false;
    const double closest = SquaredRadius(d) > 0 ? -(o.x * d.x + o.y * d.y) / SquaredRadius(d) : enter;
    return SquaredRadius(ray.PointAt(std::max(enter, std::min(closest, leave)))) <= outer2;
}

LathePrim::LathePrim(int kind, std::span<const RtVector> points) : Prim(kShapeFlags)
{
    SetProfile(kind, points);
}

void LathePrim::SetProfile(int kind, std::span<const RtVector> points)
{
    if (!caller_chose_steps)
        v_steps = kind == CURVE_STRAIGHT ? 1 : 8;
    auto profile = std::make_shared<Profile>();
    std::vector<RtVector> extremes;
    for (const RtVector& point : points)
        for (const double radius : {point.x, -point.x})
            extremes.push_back({radius, radius, point.y});
    profile->bounds = BoundingBox::Around(extremes);
    if (!profile->bounds.IsEmpty()) {
        const double shortest = profile->bounds.size.Length() * 1e-9;
        for (const OutlineSegment& segment : WalkOutline(kind, points, OutlineEnd::Lathe))
            if (!IsConical(segment) || (segment.end - segment.start).Length() > shortest)
                profile->bands.emplace_back(segment);
        profile->region = WalkOutline(kind, points, OutlineEnd::Region);
    }
    m_profile = std::move(profile);
    UpdateBounds();
}

bool LathePrim::Intersect(const RaySearch& search, HitRecord& hit) const
{
    const LocalRay local = ToLocalRay(search);
    const BoundingBox box = m_profile->bounds.Widened(m_profile->bounds.size.x * 1e-3);
    double enter = local.tmin, leave = local.tmax;
    if (!RayBoxClip(local, box.corner, box.Upper(), enter, leave))
        return false;

    // From the box on, so that the ray's distance costs no digits.
    const Ray ray{local.PointAt(enter), local.direction};
    const std::vector<Band>& bands = m_profile->bands;
    const bool anyWillDo = AnyHitAnswers(search.query);
    bool stored = false;
    for (size_t i = 0; i < bands.size() && !(stored && anyWillDo); ++i) {
        const int index = int(ray.direction.z < 0 ? bands.size() - 1 - i : i); // most profiles run upwards
        if (!bands[index].MayMeet(ray, 0, leave - enter))
            continue;
        const auto offer = [&](double beyond, double s) {
            const double t = enter + beyond;
            if (t > local.tmin && t <= local.tmax && RecordHit(local, t, hit, {.index = index, .u = s})) {
                stored = true;
                leave = t;
            }
        };
        const OutlineSegment& segment = bands[index].segment;
        if (IsConical(segment))
            IntersectSegment(segment, ray, offer);
        else
            IntersectCurve(segment, ray, offer);
    }
    return stored;
}

RtVector LathePrim::NormalAt(const HitRecord& hit) const
{
    const RtVector outwards = RtVector{hit.local_point.x, hit.local_point.y, 0}.Normalized();
    const OutlineSegment& segment = m_profile->bands[hit.detail.index].segment;
    return ToWorldNormal(SurfaceNormal(segment, hit.detail.u, {outwards.x, outwards.y}));
}

bool LathePrim::Inside(const RtVector& point) const
{
    const RtVector p = ToLocalPoint(point);
    return Encloses(m_profile->region, {std::sqrt(SquaredRadius(p)), p.z});
}

SurfaceVertex LathePrim::ProfileVertex(const OutlineSegment& segment, double u, double s) const
{
    const CirclePoint around = OnUnitCircle(u);
    const auto [radius, height] = segment.At(s);
    const Point2 outwards = Point2{around.cos, around.sin} * (radius < 0 ? -1 : 1);
    return MakeVertex({around.cos * radius, around.sin * radius, height}, SurfaceNormal(segment, s, outwards), u, s);
}

bool LathePrim::Tesselate(PolygonTarget& target, int) const
{
    return std::ranges::any_of(m_profile->bands, [&](const Band& band) {
        return ScanGrid(target, *this, {.u_steps = u_steps, .v_steps = v_steps, .reversed = true},
                        [&](double u, double s) { return ProfileVertex(band.segment, u, s); });
    });
}

double LathePrim::Reach(const RtVector& direction) const
{
    const double across = std::hypot(direction.x, direction.y);
    double reach = -HUGE_VAL;
    for (const Band& band : m_profile->bands)
        for (const Point2& p : {band.segment.start, band.segment.control, band.segment.end})
            reach = std::max(reach, std::fabs(p.x) * across + p.y * direction.z);
    return reach;
}

} // namespace vextral
