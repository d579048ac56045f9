#include "renderer/nurbs/NURBTesselator.h"

#include "renderer/draw/SurfaceGrid.h"
#include "renderer/nurbs/NURBPrim.h"
#include "renderer/nurbs/Spline.h"
#include "renderer/support/DebugOutput.h"

#include <map>
#include <optional>
#include <utility>

namespace vextral {
namespace {

constexpr double kJoinTolerance = 1e-4;
constexpr double kDomainTolerance = 0.001;
/// Of a border's side. A crease would be halved for ever.
constexpr int kMostHalvings = 16;
/// Of one degree: normals that are closer count as equal.
constexpr double kFlatCosine = 0.9998476951563913;

/// The least cosine between the normals at the ends of an edge and half-way.
double CosineOf(const TessVertex& a, const TessVertex& mid, const TessVertex& b)
{
    return std::min({a.normal.Dot(b.normal), a.normal.Dot(mid.normal), mid.normal.Dot(b.normal)});
}

/// Removes a first point that the last one repeats, and spikes, where the outline turns straight back.
void Tidy(Contour& contour)
{
    std::span<const TessVertex> points = contour.points;
    if (!points.empty() && AreClose(points.front(), points.back(), kJoinTolerance))
        points = points.subspan(1);
    std::vector<TessVertex> kept;
    for (const TessVertex& point : points) {
        if (kept.size() < 2 || !AreClose(point, kept[kept.size() - 2], 1e-10))
            kept.push_back(point);
        else
            kept.pop_back();
    }
    contour.points = std::move(kept);
}

bool IsSliver(const TriangulatedRegion& region, const IndexTriple& triangle)
{
    const RtVector& origin = region.vertices[triangle[0]].uvw;
    const RtVector a = region.vertices[triangle[1]].uvw - origin, b = region.vertices[triangle[2]].uvw - origin;
    return a.Cross(b).z <= 1e-10 * std::max(a.Dot(a), b.Dot(b));
}

/// Whether the corners across a side of two triangles see it under more than 180 degrees together: then the other
/// diagonal makes them rounder.
bool IsSeenWide(const RtVector& from, const RtVector& to, const RtVector& tip, const RtVector& far)
{
    const auto sineAndCosine = [&](const RtVector& eye) {
        const RtVector a = from - eye, b = to - eye;
        const double length = a.Length() * b.Length();
        return Point2{std::fabs(a.Cross(b).z) / length, a.Dot(b) / length};
    };
    const Point2 here = sineAndCosine(tip), there = sineAndCosine(far);
    return here.x * there.y + here.y * there.x < -1e-9;
}

/// Swaps the diagonal from-to of two triangles for tip-far while `isBetter(from, to, tip, far)`. Triangles without area
/// go in any case: rounding bends a straight trim just enough for three of its samples to make one, whose long side
/// would count as an inner edge and be split, though it lies on the border.
template <class IsBetter>
void SwapDiagonals(TriangulatedRegion& region, IsBetter isBetter)
{
    using Side = std::pair<int, int>;
    std::map<Side, size_t> triangleWithSide;
    std::vector<Side> waiting;
    const auto place = [&](size_t t, IndexTriple corners) {
        region.triangles[t] = corners;
        for (int i = 0; i < 3; ++i) {
            triangleWithSide[{corners[i], corners[(i + 1) % 3]}] = t;
            waiting.emplace_back(corners[i], corners[(i + 1) % 3]);
        }
    };
    const auto cornerAcross = [&](size_t t, const Side& side) {
        return *std::ranges::find_if(region.triangles[t], [&](int v) { return v != side.first && v != side.second; });
    };
    for (size_t t = 0; t < region.triangles.size(); ++t)
        place(t, region.triangles[t]);
    while (!waiting.empty()) {
        const auto [a, b] = waiting.back();
        waiting.pop_back();
        const auto here = triangleWithSide.find({a, b}), there = triangleWithSide.find({b, a});
        if (here == triangleWithSide.end() || there == triangleWithSide.end())
            continue;
        const size_t t = here->second, other = there->second;
        const int tip = cornerAcross(t, {a, b}), far = cornerAcross(other, {a, b});
        const bool hasSliver = IsSliver(region, region.triangles[t]) || IsSliver(region, region.triangles[other]);
        if (IsSliver(region, {a, far, tip}) || IsSliver(region, {far, b, tip}) ||
            !(hasSliver || isBetter(a, b, tip, far)))
            continue;
        triangleWithSide.erase(here);
        triangleWithSide.erase(there);
        place(t, {a, far, tip});
        place(other, {far, b, tip});
    }
}

} // namespace

NURBTesselator::NURBTesselator(const NURBPrim& surface)
    : m_surface(surface), m_toWorld(surface.CurrentTransform() ? *surface.CurrentTransform() : Transform{})
{
    const KnotVector &u = surface.Surface().U(), &v = surface.Surface().V();
    const RtVector size = TransformBoundingBox(surface.Surface().ControlBox(), &m_toWorld).size;
    const double longestEdge =
        std::max({size.x, size.y, size.z}) / ClampSteps(std::max(surface.u_steps, surface.v_steps));
    threshold = {std::cos(surface.tesselation.angle * kRadiansPerDegree), longestEdge * longestEdge,
                 (u.End() - u.Start()) / 2, (v.End() - v.Start()) / 2, 0};
    max_tris = surface.tesselation.max_tris;
    strategy = surface.tesselation.strategy;
}

MeshArrays NURBTesselator::TesselateWithin(std::vector<Contour> trims, std::span<Spline* const> splines)
{
    split_boundary = std::ranges::none_of(splines, &Spline::Mate);
    for (Spline* spline : splines)
        trims.push_back(ContourOf(*spline));
    JoinContours(trims, kJoinTolerance);
    std::ranges::for_each(trims, Tidy);
    if (!split_boundary)
        for (Contour& trim : trims)
            RefineOutline(trim);
    // Quadrisection can't refine what lies beside a border without splitting that too.
    if (strategy == kQuadrisection)
        straight_boundary = !std::exchange(split_boundary, true);
    TriangulatedRegion region = PrepareContours(std::move(trims));
    std::vector<TessVertex> corners = region.vertices;
    for (TessVertex& corner : corners)
        if (!corner.evaluated)
            EvaluateVertex(corner);
    const auto flatnessBetween = [&](const TessVertex& a, const TessVertex& b) {
        TessVertex mid{.uvw = (a.uvw + b.uvw) * 0.5};
        EvaluateVertex(mid);
        return MakeMetric(a, b, CosineOf(a, mid, b)).flatness;
    };
    SwapDiagonals(region, [&](int from, int to, int tip, int far) {
        const TessVertex &a = corners[from], &b = corners[to], &c = corners[tip], &d = corners[far];
        const double gain = flatnessBetween(c, d) - flatnessBetween(a, b);
        return gain > 1e-9 || (gain == 0 && IsSeenWide(a.uvw, b.uvw, c.uvw, d.uvw));
    });
    if (region.vertices.empty())
        DebugOutput("Trim list is empty?\n");
    else
        scale = MeasureScale(region.vertices);
    std::vector<IndexTriple> tris = TesselateMesh(region.vertices, region.triangles);

    std::vector<RtVector> verts, norms, uvs;
    for (const TessVertex& vertex : Vertices()) {
        verts.push_back(m_toWorld.InverseTransformPoint(vertex.position));
        norms.push_back(vertex.normal);
        uvs.push_back(vertex.uvw);
    }
    return {.verts = std::move(verts), .norms = std::move(norms), .uvs = std::move(uvs), .tris = std::move(tris)};
}

TessMetric NURBTesselator::MeasureEdge(const TessVertex& a, const TessVertex& mid, const TessVertex& b) const
{
    // Both ends of a wave have the same normal: without those between them, its long edge would stay, and the triangles
    // beside it would be halved towards it for ever.
    return MakeMetric(a, b, std::min(CosineOf(a, mid, b), CosineAlong(a, b)));
}

TessMetric NURBTesselator::MakeMetric(const TessVertex& a, const TessVertex& b, double cosine) const
{
    const RtVector step = b.position - a.position;
    const double length2 = step.Dot(step);
    // What is no number must not get into the queue.
    const bool tooShort = length2 < m_surface.tesselation.min_distance || std::isnan(length2);
    return {!tooShort && cosine <= kFlatCosine ? cosine : 1, tooShort ? 0 : length2,
            std::fmax(std::fabs(a.uvw.x - b.uvw.x), threshold.du),
            std::fmax(std::fabs(a.uvw.y - b.uvw.y), threshold.dv), 0};
}

TessMetric NURBTesselator::TriangleKey(const IndexTriple& vertices, const IndexTriple& edges) const
{
    // Of a grid cell. Across a crease triangles stay as bent however small they get: they must not come before all
    // others for ever.
    constexpr double kSmall = 1.0 / 16;
    TessMetric key = Tesselator::TriangleKey(vertices, edges);
    if (key.flatness >= threshold.flatness && key.length2 > 0)
        key.flatness = std::min(key.flatness, CosineWithin(vertices));
    if (key.flatness < threshold.flatness) {
        const auto at = [&](size_t corner) { return Vertices()[size_t(vertices[corner])].position; };
        const double area = (at(1) - at(0)).Cross(at(2) - at(0)).Length() / 2;
        key.harm = (1 - key.flatness) * std::min(1.0, area / (kSmall * threshold.length2));
    }
    return key;
}

double NURBTesselator::CosineAlong(const TessVertex& a, const TessVertex& b) const
{
    const KnotVector &u = m_surface.Surface().U(), &v = m_surface.Surface().V();
    const auto alongU = u.HalfwaysBetween(a.uvw.x, b.uvw.x), alongV = v.HalfwaysBetween(a.uvw.y, b.uvw.y);
    const int axis = alongU.size() < alongV.size();
    // At the same places whichever way it runs: beside a crease, rounding may give another normal.
    const auto& [from, to] = a.uvw[axis] < b.uvw[axis] ? std::tie(a.uvw, b.uvw) : std::tie(b.uvw, a.uvw);
    double least = 1;
    for (const int point : axis ? alongV : alongU) {
        const double place = (axis ? v : u).Halfway(point);
        TessVertex passed{.uvw = from + (to - from) * ((place - from[axis]) / (to[axis] - from[axis]))};
        EvaluateVertex(passed);
        least = std::min({least, a.normal.Dot(passed.normal), b.normal.Dot(passed.normal)});
    }
    return least;
}

double NURBTesselator::CosineWithin(const IndexTriple& vertices) const
{
    const NURBSurface& surface = m_surface.Surface();
    const std::array corners{Vertices()[vertices[0]], Vertices()[vertices[1]], Vertices()[vertices[2]]};
    const auto cosineOf = [&](const RtVector& normal) {
        return std::min({normal.Dot(corners[0].normal), normal.Dot(corners[1].normal), normal.Dot(corners[2].normal)});
    };
    const auto [low, high] = std::minmax({corners[0].uvw.y, corners[1].uvw.y, corners[2].uvw.y});
    double least = 1;
    for (const int row : surface.V().HalfwaysBetween(low, high)) {
        const double v = surface.V().Halfway(row);
        double start = HUGE_VAL, end = -HUGE_VAL;
        for (size_t i = 0; i < 3; ++i) {
            const RtVector &a = corners[i].uvw, &b = corners[(i + 1) % 3].uvw;
            if ((a.y < v) == (b.y < v))
                continue;
            const double u = std::lerp(a.x, b.x, (v - a.y) / (b.y - a.y));
            start = std::min(start, u);
            end = std::max(end, u);
        }
        for (const int column : surface.U().HalfwaysBetween(start, end)) {
            // The surface is no more bent than its control points, which are asked in a fraction of the time.
            if (cosineOf(surface.NetNormal(column, row).Normalized()) >= threshold.flatness)
                continue;
            TessVertex passed{.uvw = {surface.U().Halfway(column), v, 0}};
            EvaluateVertex(passed);
            least = std::min(least, cosineOf(passed.normal));
        }
    }
    return least;
}

void NURBTesselator::EvaluateOn(const NURBPrim& surface, TessVertex& vertex) const
{
    const SurfaceSample sample = surface.Evaluate(vertex.uvw.x, vertex.uvw.y);
    vertex.position = m_toWorld.TransformPoint(sample.point);
    vertex.normal = sample.normal.Normalized();
    vertex.evaluated = true;
}

RtVector NURBTesselator::MeasureScale(std::span<const TessVertex> corners) const
{
    constexpr int kLines = 4, kStepsOfPoint = 2;
    constexpr double kLeastBend = 0.01; // or triangles on a straight one would have no length
    RtVector low(HUGE_VAL, HUGE_VAL, 0), high = -low;
    for (const TessVertex& corner : corners) {
        low = {std::min(low.x, corner.uvw.x), std::min(low.y, corner.uvw.y), 0};
        high = {std::max(high.x, corner.uvw.x), std::max(high.y, corner.uvw.y), 0};
    }
    const auto measure = [&](const RtVector& along, const RtVector& across, int steps) {
        double bend = 0, length = 0;
        for (int line = 0; line < kLines; ++line) {
            TessVertex last;
            for (int step = 0; step < steps; ++step) {
                TessVertex point{.uvw = low + across * ((line + 0.5) / kLines) + along * ((step + 0.5) / steps)};
                EvaluateVertex(point);
                if (step > 0) {
                    bend += std::acos(std::clamp(last.normal.Dot(point.normal), -1.0, 1.0));
                    length += (point.position - last.position).Length();
                }
                last = point;
            }
        }
        const double result = std::sqrt((bend / kLines + kLeastBend) * length / kLines) / along.Length();
        return std::isfinite(result) ? result : 1;
    };
    const RtVector u{high.x - low.x, 0, 0}, v{0, high.y - low.y, 0};
    return {measure(u, v, kStepsOfPoint * m_surface.Surface().U().Count()),
            measure(v, u, kStepsOfPoint * m_surface.Surface().V().Count()), 1};
}

Contour NURBTesselator::ContourOf(Spline& spline) const
{
    if (spline.polyline.empty())
        SampleSpline(spline);
    if (const Spline* mate = spline.Mate(); mate && mate->polyline.size() != spline.polyline.size())
        DebugPrint("Mated splines have different # of points, %d vs %d\n", int(spline.polyline.size()),
                   int(mate->polyline.size()));
    Contour contour;
    contour.points = spline.polyline;
    // Only mates keep their positions: any other spline may trim a surface that has moved since, or a clone.
    for (TessVertex& point : contour.points)
        point.evaluated = spline.IsMated();
    return contour;
}

void NURBTesselator::SampleSpline(Spline& spline) const
{
    const int direction = MateDirection(spline);
    Spline* mate = direction ? spline.Mate() : nullptr;
    std::optional<NURBTesselator> beyond;
    if (mate)
        beyond.emplace(*mate->Surface());
    const auto mateNeedsMidpoint = [&](double a, double b) {
        const auto at = [&](double t) { return SampleAt(*mate, direction * t, *mate->Surface()).vertex; };
        return mate && beyond->NeedsMidpoint(at(a), at((a + b) / 2), at(b));
    };

    std::vector<CurveSample> samples;
    for (const double t : spline.Joints())
        samples.push_back(SampleAt(spline, t, m_surface));

    const size_t limit = split_boundary ? spline.SampleLimit() : std::max(spline.SampleLimit(), size_t(max_tris));
    size_t count = 2, countBefore;
    int passes = 0;
    do {
        countBefore = count;
        std::vector<CurveSample> finer{samples.front()};
        for (size_t i = 1; i < samples.size(); ++i) {
            const CurveSample &a = samples[i - 1], &b = samples[i], mid = SampleAt(spline, (a.t + b.t) / 2, m_surface);
            if (NeedsMidpoint(a.vertex, mid.vertex, b.vertex) || count < 2 * size_t(spline.Order()) ||
                mateNeedsMidpoint(a.t, b.t)) {
                finer.push_back(mid);
                ++count;
            }
            finer.push_back(b);
        }
        samples = std::move(finer);
    } while (count > countBefore && count < limit && ++passes < kMostHalvings);

    for (const CurveSample& sample : samples)
        spline.polyline.push_back(sample.vertex);
    if (!mate)
        return;
    // The same positions, so that the two surfaces meet without a crack.
    if (direction < 0)
        std::ranges::reverse(samples);
    for (const CurveSample& sample : samples) {
        mate->polyline.push_back(SampleAt(*mate, direction * sample.t, *mate->Surface()).vertex);
        mate->polyline.back().position = sample.vertex.position;
    }
}

/// 1 when the spline and its mate run alike, -1 when against each other, 0 when there is no mate left to sample.
int NURBTesselator::MateDirection(const Spline& spline) const
{
    const Spline* mate = spline.Mate();
    if (!mate || !mate->Surface() || !mate->polyline.empty())
        return 0;
    const auto mateRuns = [&](double start, double end) {
        return std::fabs(mate->DomainStart() - start) < kDomainTolerance &&
               std::fabs(mate->DomainEnd() - end) < kDomainTolerance;
    };
    if (mateRuns(spline.DomainStart(), spline.DomainEnd()))
        return 1;
    if (mateRuns(-spline.DomainEnd(), -spline.DomainStart()))
        return -1;
    DebugOutput("Trims out of tolerance\n");
    return 0;
}

/// Halves the sides that the surface finds too coarse, but none that a neighbour shares.
void NURBTesselator::RefineOutline(Contour& contour) const
{
    std::vector<TessVertex>& points = contour.points;
    for (int pass = 0; pass < kMostHalvings && points.size() < size_t(max_tris); ++pass) {
        std::vector<TessVertex> finer;
        for (size_t i = 0; i < points.size(); ++i) {
            const bool closes = i + 1 == points.size();
            const TessVertex &a = points[i], &b = points[closes ? 0 : i + 1];
            finer.push_back(a);
            TessVertex from = a, mid{.uvw = (a.uvw + b.uvw) * 0.5}, to = b;
            for (TessVertex* vertex : {&from, &mid, &to})
                EvaluateVertex(*vertex);
            mid.evaluated = false;
            if ((closes || !a.evaluated || !b.evaluated) && NeedsMidpoint(from, mid, to))
                finer.push_back(mid);
        }
        if (finer.size() == points.size())
            return;
        points = std::move(finer);
    }
}

NURBTesselator::CurveSample NURBTesselator::SampleAt(const Spline& spline, double t, const NURBPrim& surface) const
{
    const RtVector point = spline.Evaluate(t);
    CurveSample sample{t, {.uvw = {point.x, point.y, 0}}};
    EvaluateOn(surface, sample.vertex);
    return sample;
}

bool NURBTesselator::NeedsMidpoint(const TessVertex& a, const TessVertex& mid, const TessVertex& b) const
{
    const double bend = (mid.position - a.position).Normalized().Dot((b.position - mid.position).Normalized());
    const double degrees = std::clamp(m_surface.tesselation.angle, 0.0, 180.0);
    return threshold < MeasureEdge(a, mid, b) || bend < std::cos(degrees * kRadiansPerDegree);
}

} // namespace vextral
