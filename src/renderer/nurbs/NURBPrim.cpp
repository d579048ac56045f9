#include "renderer/nurbs/NURBPrim.h"

#include "renderer/nurbs/NURBTesselator.h"
#include "renderer/nurbs/Spline.h"

namespace vextral {

NURBPrim::NURBPrim(NURBSurface surface)
    : MeshPrim(surface.U().Count(), surface.V().Count()), m_surface(*this, std::move(surface))
{
    UpdateBounds();
}

NURBPrim::NURBPrim(const NURBPrim& other)
    : MeshPrim(other), hints(other.hints), tesselation(other.tesselation), m_surface(*this, other.m_surface),
      m_trimSplines(other.m_trimSplines)
{
    DropMesh();
}

void NURBPrim::SetPoints(std::vector<ControlPoint> points)
{
    m_surface.Edit([&](NURBSurface& surface) { surface.SetPoints(std::move(points)); });
}

void NURBPrim::AddTrimSpline(Spline& spline)
{
    m_trimSplines.emplace_back(&spline);
}

void NURBPrim::TesselateTrimmed()
{
    SetMesh(BuildMesh());
}

SurfaceVertex NURBPrim::EvaluatePoint(double u, double v) const
{
    const SurfaceSample sample = Evaluate(u, v);
    return MakeVertex(sample.point, sample.normal, sample.uv.x, sample.uv.y);
}

MeshArrays NURBPrim::BuildMesh()
{
    std::vector<Spline*> splines;
    for (const Link<Spline>& spline : m_trimSplines)
        if (spline) // it may have belonged to a scene that is gone
            splines.push_back(spline.Get());
    if (splines.empty() && m_trimContours.empty())
        return UniformMesh();
    MeshArrays mesh = NURBTesselator(*this).TesselateWithin(m_trimContours, splines);
    // Once used, a trim keeps its points as the surface has read them.
    for (Contour& contour : m_trimContours)
        for (TessVertex& point : contour.points)
            if (point.uvw.IsFinite())
                point.uvw = m_surface->Clamp(point.uvw.x, point.uvw.y);
    return mesh;
}

MeshArrays NURBPrim::UniformMesh() const
{
    const KnotVector &u = m_surface->U(), &v = m_surface->V();
    return GridMesh({1, u_steps, v_steps, true}, [&](size_t, double s, double t) {
        return Evaluate(std::lerp(u.Start(), u.End(), s), std::lerp(v.Start(), v.End(), t));
    });
}

} // namespace vextral
