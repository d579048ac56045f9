#include "renderer/api/Arrays.h"
#include "renderer/api/Handles.h"
#include "renderer/nurbs/NURBPrim.h"
#include "renderer/nurbs/Spline.h"

using namespace vextral;

namespace {

/// From four numbers each, or from three with the weight 1.
std::vector<ControlPoint> ControlPointsFrom(const double* numbers, size_t count, int stride)
{
    std::vector<ControlPoint> points(count);
    for (ControlPoint& point : points) {
        point = {{numbers[0], numbers[1], numbers[2]}, stride == 4 ? numbers[3] : 1};
        numbers += stride;
    }
    return points;
}

VxHandle NewSurface(VxHandle scene, int uOrder, int uCount, int vOrder, int vCount, const double* uKnots,
                    const double* vKnots, const double* points, int stride)
{
    if (!points || !KnotVector::IsValid(uOrder, uCount, uKnots) || !KnotVector::IsValid(vOrder, vCount, vKnots))
        return nullptr;
    return Guarded([&] {
        std::vector<ControlPoint> controls = ControlPointsFrom(points, size_t(uCount) * vCount, stride);
        return CreatePrim<NURBPrim>(
            scene, NURBSurface({uOrder, uCount, uKnots}, {vOrder, vCount, vKnots}, std::move(controls)));
    });
}

VxHandle NewBSpline(VxHandle scene, int order, int count, const double* knots, const double* points, int stride)
{
    if (!knots || !points || !KnotVector::IsValid(order, count, knots))
        return nullptr;
    return With<Scene>(scene, [&](Scene& s) {
        return ToHandle(s.splines.Add(
            std::make_unique<Spline>(KnotVector(order, count, knots), ControlPointsFrom(points, count, stride))));
    });
}

} // namespace

VxHandle CreateNURB(VxHandle scene, int u_order, int u_count, int v_order, int v_count, const double* u_knots,
                    const double* v_knots, const double* points4)
{
    return NewSurface(scene, u_order, u_count, v_order, v_count, u_knots, v_knots, points4, 4);
}

VxHandle CreateNURB2(VxHandle scene, int u_order, int u_count, int v_order, int v_count, const double* u_knots,
                     const double* v_knots, const double* points3)
{
    return NewSurface(scene, u_order, u_count, v_order, v_count, u_knots, v_knots, points3, 3);
}

void ModifyNURB2Vertices(VxHandle, VxHandle surface, const double* points3)
{
    if (points3)
        With<NURBPrim>(surface,
                       [&](NURBPrim& p) { p.SetPoints(ControlPointsFrom(points3, p.Surface().PointCount(), 3)); });
}

void AddTrimCurve(VxHandle, VxHandle surface, int n, const double* points3)
{
    if (!IsArray(points3, n))
        return;
    With<NURBPrim>(surface, [&](NURBPrim& p) {
        auto points = VectorsFrom(points3, n);
        for (RtVector& point : points)
            point.z = 0; // whatever the caller has there
        p.AddTrimContour(Contour(points));
    });
}

void AddNURBTrimCurve(VxHandle, VxHandle surface, VxHandle spline)
{
    if (Spline* trim = As<Spline>(spline))
        With<NURBPrim>(surface, [&](NURBPrim& p) { p.AddTrimSpline(*trim); });
}

void SetNURBHint(VxHandle, VxHandle prim, int bits)
{
    With<NURBPrim>(prim, [&](NURBPrim& p) { p.hints |= bits; });
}

void SetNURBTesselationAngle(VxHandle, VxHandle prim, double degrees)
{
    if (std::isfinite(degrees))
        With<NURBPrim>(prim, [&](NURBPrim& p) { p.tesselation.angle = degrees; });
}

void SetNURBMinTesselationDist(VxHandle, VxHandle prim, double d)
{
    With<NURBPrim>(prim, [&](NURBPrim& p) { p.tesselation.min_distance = d; });
}

void SetNURBTesselationTris(VxHandle, VxHandle prim, int n)
{
    With<NURBPrim>(prim, [&](NURBPrim& p) { p.tesselation.max_tris = n; });
}

void SetNURBTesselationStrategy(VxHandle, VxHandle prim, int n)
{
    With<NURBPrim>(prim, [&](NURBPrim& p) { p.tesselation.strategy = n; });
}

int TesselateNURB(VxHandle, VxHandle prim)
{
    Reshape<NURBPrim>(prim, [](NURBPrim& p) { p.TesselateTrimmed(); });
    return 0;
}

void TesselateNURBUniform(VxHandle, VxHandle prim)
{
    Reshape<NURBPrim>(prim, [](NURBPrim& p) { p.TesselateUniform(); });
}

void EvaluateNURBPoint(VxHandle, VxHandle prim, double u, double v, double* point3, double* normal3)
{
    const SurfaceSample sample = With<NURBPrim>(prim, [&](NURBPrim& p) { return p.Evaluate(u, v); });
    GiveTriple(point3, sample.point);
    GiveTriple(normal3, sample.normal);
}

VxHandle CreateSpline(VxHandle scene, int kind, int n, const double* points4)
{
    if (kind < 0 || kind >= ChordCurve::kKindCount || !IsArray(points4, n))
        return nullptr;
    return With<Scene>(scene, [&](Scene& s) {
        return ToHandle(s.splines.Add(std::make_unique<Spline>(kind, ControlPointsFrom(points4, n, 4))));
    });
}

VxHandle CreateNURBSpline(VxHandle scene, int order, int n, const double* knots, const double* points4)
{
    return NewBSpline(scene, order, n, knots, points4, 4);
}

VxHandle CreateNURBSpline2(VxHandle scene, int order, int n, const double* knots, const double* points3)
{
    return NewBSpline(scene, order, n, knots, points3, 3);
}

void SetSplineDomain(VxHandle, VxHandle spline, double start, double end)
{
    With<Spline>(spline, [&](Spline& s) { s.SetDomain(start, end); });
}

void GetSplineDomain(VxHandle, VxHandle spline, double* start, double* end)
{
    Give(start, With<Spline>(spline, [](Spline& s) { return s.DomainStart(); }));
    Give(end, With<Spline>(spline, [](Spline& s) { return s.DomainEnd(); }));
}

void LimitSplineDomain(VxHandle, VxHandle spline, double low, double high)
{
    With<Spline>(spline, [&](Spline& s) { s.LimitDomain(low, high); });
}

void SetSplineMate(VxHandle, VxHandle spline, VxHandle other)
{
    if (!other || As<Spline>(other))
        With<Spline>(spline, [&](Spline& s) { s.SetMate(As<Spline>(other)); });
}

void SetSplineNURB(VxHandle, VxHandle spline, VxHandle surface)
{
    if (!surface || As<NURBPrim>(surface))
        With<Spline>(spline, [&](Spline& s) { s.SetSurface(As<NURBPrim>(surface)); });
}

int DeleteSpline(VxHandle scene, VxHandle spline)
{
    return With<Scene>(scene, [&](Scene& s) { return s.splines.Unlist(spline); });
}

void DeleteAllSplines(VxHandle scene)
{
    With<Scene>(scene, [](Scene& s) { s.splines.UnlistAll(); });
}

void UntesselateAllSplines(VxHandle scene)
{
    With<Scene>(scene, [](Scene& s) { s.splines.Untesselate(); });
}
