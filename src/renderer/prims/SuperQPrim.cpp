#include "renderer/prims/SuperQPrim.h"

#include "renderer/draw/SurfaceGrid.h"
#include "renderer/math/RoughPower.h"
#include "renderer/math/TrigTables.h"

#include <algorithm>
#include <optional>
#include <utility>

namespace vextral {
namespace {

constexpr double kTolerance = 1e-9;
constexpr int kMaxSteps = 40;

/// Along no more than this, the gauge is taken to turn round once at most.
constexpr double kShortStretch = 0.05;

RtVector Magnitudes(const RtVector& p)
{
    return {std::fabs(p.x), std::fabs(p.y), std::fabs(p.z)};
}

struct Norm {
    double value, byFirst, bySecond;
};

/// (a^(2/e) + b^(2/e))^(e/2) of two numbers that are not negative, with its derivatives.
Norm PowerNorm(double a, double b, double e)
{
    const double larger = std::max(a, b), smaller = std::min(a, b);
    Norm norm{larger, 1, 0};
    if (smaller > 0) {
        const double ratio = smaller / larger, share = std::exp(std::log(ratio) * 2 / e);
        const double factor = std::exp(std::log(1 + share) * e / 2), slope = factor / (1 + share);
        norm = {larger * factor, slope, slope * share / ratio};
    }
    if (a < b)
        std::swap(norm.byFirst, norm.bySecond);
    return norm;
}

/// Where a stretch of a ray passes from one octant into the next, and its end.
RootSet PlaneCrossings(const Ray& ray, double enter, double leave)
{
    RootSet cuts;
    cuts.Add(leave);
    for (int axis = 0; axis < 3; ++axis)
        if (const double t = -ray.origin[axis] / ray.direction[axis]; t > enter && t < leave)
            cuts.Add(t);
    return cuts;
}

double SignedPower(double x, double exponent)
{
    return std::copysign(std::pow(std::fabs(x), exponent), x);
}

} // namespace

SuperQPrim::SuperQPrim(double northSouthPower, double eastWestPower) : Prim(kShapeFlags)
{
    u_steps = 32;
    v_steps = 16;
    SetPowers(northSouthPower, eastWestPower);
    UpdateBounds();
}

void SuperQPrim::SetPowers(double northSouth, double eastWest)
{
    m_northSouthPower = northSouth;
    m_eastWestPower = eastWest;
    m_outerRadius = kReach * std::exp2((std::max(1 - northSouth, 0.0) + std::max(1 - eastWest, 0.0)) / 2);

    // The norm of two numbers is no less than this share of their sum, nor than either of them.
    const auto leastShare = [](double power) { return std::exp2(std::min(power, 2.0) / 2 - 1); };
    const double across = leastShare(eastWest), along = leastShare(northSouth);
    m_planes.clear();
    const auto add = [&](const RtVector& normal) {
        if (const double length = normal.Length(); kReach / length < 0.99 * m_outerRadius)
            m_planes.push_back(normal * (1 / kReach));
    };
    for (const double side : {1, -1}) {
        add({across, across * side, 0});
        for (const double up : {along, -along}) {
            add({across * along, across * along * side, up});
            add({side > 0 ? along : 0, side > 0 ? 0 : along, up});
        }
    }
}

bool SuperQPrim::ClipToPlanes(const Ray& ray, double& enter, double& leave) const
{
    for (const RtVector& normal : m_planes) {
        const double inverse = 1 / ray.direction.Dot(normal), middle = -ray.origin.Dot(normal) * inverse;
        enter = std::max(enter, middle - std::fabs(inverse));
        leave = std::min(leave, middle + std::fabs(inverse));
        if (!(enter < leave))
            return false;
    }
    return true;
}

bool SuperQPrim::IsEmpty() const
{
    return !(m_northSouthPower > 0 && m_eastWestPower > 0 && std::isfinite(m_northSouthPower + m_eastWestPower));
}

SuperQPrim::Gauge SuperQPrim::GaugeAt(const RtVector& point) const
{
    const Norm across = PowerNorm(std::fabs(point.x), std::fabs(point.y), m_eastWestPower);
    const Norm whole = PowerNorm(across.value, std::fabs(point.z), m_northSouthPower);
    return {whole.value,
            {std::copysign(whole.byFirst * across.byFirst, point.x),
             std::copysign(whole.byFirst * across.bySecond, point.y), std::copysign(whole.bySecond, point.z)}};
}

ValueAndSlope SuperQPrim::Value(const Ray& ray, double t) const
{
    const Gauge gauge = GaugeAt(ray.PointAt(t));
    return {gauge.value - 1, gauge.gradient.Dot(ray.direction)};
}

RtVector SuperQPrim::SurfaceNormal(const RtVector& point) const
{
    const auto cleaned = [](double x) { return std::fabs(x) < EPSILON ? 0 : x; };
    return GaugeAt({cleaned(point.x), cleaned(point.y), cleaned(point.z)}).gradient;
}

bool SuperQPrim::Intersect(const RaySearch& search, HitRecord& hit) const
{
    const LocalRay local = ToLocalRay(search);
    const RtVector reach{kReach, kReach, kReach};
    double enter = local.tmin, leave = local.tmax;
    if (IsEmpty() || !RaySphereClip(local, m_outerRadius, enter, leave) ||
        !RayBoxClip(local, -reach, reach, enter, leave) || !ClipToPlanes(local, enter, leave))
        return false;
    return m_northSouthPower <= 2 && m_eastWestPower <= 2 ? IntersectConvex(local, enter, leave, hit)
                                                          : IntersectPinched(local, enter, leave, hit);
}

bool SuperQPrim::IntersectConvex(const LocalRay& ray, double enter, double leave, HitRecord& hit) const
{
    // From outside a convex solid Newton's steps never overshoot. They turn back or leave the box when the ray misses.
    const auto approach = [&](double t, ValueAndSlope at, double sense) -> std::optional<double> {
        for (int i = 0; i < kMaxSteps; ++i) {
            if (std::fabs(at.value) < kTolerance / 10)
                return t;
            const double step = -at.value / at.slope;
            t += step;
            if (!(at.slope * sense < 0 && t >= enter && t <= leave))
                break;
            if (std::fabs(step) < 1e-5)
                return t;
            at = Value(ray, t);
        }
        return std::nullopt;
    };
    if (const ValueAndSlope first = Value(ray, enter); first.value > 0) {
        const auto entry = approach(enter, first, 1);
        if (!entry || RecordHit(ray, *entry, hit))
            return entry.has_value();
    }
    const ValueAndSlope last = Value(ray, leave);
    const auto exit = last.value >= 0 ? approach(leave, last, -1) : std::nullopt;
    return exit && RecordHit(ray, *exit, hit);
}

bool SuperQPrim::IntersectPinched(const LocalRay& ray, double enter, double leave, HitRecord& hit) const
{
    return std::ranges::any_of(PlaneCrossings(ray, enter, leave),
                               [&](double cut) { return SearchOctant(ray, std::exchange(enter, cut), cut, hit); });
}

bool SuperQPrim::MayHaveSurface(const RtVector& nearest, const RtVector& farthest) const
{
    const float inner = float(2 / m_eastWestPower), outer = float(2 / m_northSouthPower), between = outer / inner;
    const Float4 xy =
        RoughPower(Float4{float(nearest.x), float(nearest.y), float(farthest.x), float(farthest.y)}, Splat(inner));
    const Float4 all = RoughPower(Float4{xy[0] + xy[1], float(nearest.z), xy[2] + xy[3], float(farthest.z)},
                                  Float4{between, outer, between, outer});
    const float error = 1e-5f * (2 + inner) * (2 + between);
    return all[0] + all[1] <= 1 + error && all[2] + all[3] >= 1 - error;
}

bool SuperQPrim::SearchOctant(const LocalRay& ray, double from, double to, HitRecord& hit) const
{
    // The gauge grows with each coordinate's magnitude, so two corners of the stretch's box bound it.
    const RtVector first = Magnitudes(ray.PointAt(from)), last = Magnitudes(ray.PointAt(to));
    if (!MayHaveSurface(Min(first, last), Max(first, last)))
        return false;
    const double middle = (from + to) / 2;
    if (to - from <= kShortStretch || middle == from || middle == to)
        return March(ray, from, to, hit);
    return SearchOctant(ray, from, middle, hit) || SearchOctant(ray, middle, to, hit);
}

bool SuperQPrim::March(const LocalRay& ray, double from, double to, HitRecord& hit) const
{
    const auto value = [&](double t) { return Value(ray, t); };
    const auto offer = [&](double lo, double atLo, double hi, double atHi) {
        return RecordHit(ray, RefineRoot(value, lo, atLo, hi, atHi, kTolerance / 100), hit);
    };
    const double atFrom = value(from).value, atTo = value(to).value;
    if ((atFrom < 0) != (atTo < 0))
        return offer(from, atFrom, to, atTo);

    // Both ends lie on one side. Between them the ray may still dip through the surface, where it comes closest.
    const auto nears = [&](const ValueAndSlope& at) { return at.slope * atFrom < 0; };
    const double margin = (to - from) * 1e-4; // an end may lie on a crease
    if (!nears(value(from + margin)) || nears(value(to - margin)))
        return false;
    for (double lo = from, hi = to; hi - lo > margin;) {
        const double middle = (lo + hi) / 2;
        const ValueAndSlope at = value(middle);
        if ((at.value < 0) != (atFrom < 0))
            return offer(from, atFrom, middle, at.value) || offer(middle, at.value, to, atTo);
        if (middle == lo || middle == hi)
            break;
        (nears(at) ? lo : hi) = middle;
    }
    return false;
}

bool SuperQPrim::Inside(const RtVector& point) const
{
    return !IsEmpty() && GaugeAt(ToLocalPoint(point)).value < 1;
}

SurfaceVertex SuperQPrim::EvaluatePoint(double u, double v) const
{
    const CirclePoint around = OnUnitCircle(1 - u), up = OnUnitCircle(v / 2 - 0.25);
    const double ring = SignedPower(up.cos, m_northSouthPower);
    const RtVector point{ring * SignedPower(around.cos, m_eastWestPower),
                         ring * SignedPower(around.sin, m_eastWestPower), SignedPower(up.sin, m_northSouthPower)};
    return MakeVertex(point, SurfaceNormal(point), u, v);
}

bool SuperQPrim::Tesselate(PolygonTarget& target, int) const
{
    const SurfaceGrid grid{.u_steps = u_steps, .v_steps = v_steps, .pole_at_start = true, .pole_at_end = true};
    return !IsEmpty() && ScanGrid(target, *this, grid, [this](double u, double v) { return EvaluatePoint(u, v); });
}

double SuperQPrim::Reach(const RtVector& direction) const
{
    // The dual norm. A pinched solid reaches as far as a pointed one.
    const auto dual = [](double a, double b, double e) {
        return e < 2 ? PowerNorm(a, b, 2 - e).value : std::max(a, b);
    };
    const RtVector d = Magnitudes(direction);
    return dual(dual(d.x, d.y, m_eastWestPower), d.z, m_northSouthPower);
}

} // namespace vextral
