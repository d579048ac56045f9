#pragma once

#include "renderer/curves/Contour.h"
#include "renderer/meshes/MeshPrim.h"
#include "renderer/nurbs/NURBSurface.h"
#include "renderer/prims/SharedEdits.h"

namespace vextral {

class Spline;

/// How finely a trimmed surface is cut.
struct NURBTesselation {
    double angle = 20;       ///< in degrees: a triangle is split while the normals on it differ by more
    double min_distance = 0; ///< an edge whose squared length is less counts as flat
    int max_tris = 1024;
    int strategy = 0;
};

/// A NURBS surface with its trims. It has no inside. The mesh, once built, stays until the control points change or
/// a tesselation is asked for.
class NURBPrim final : public MeshPrim {
public:
    explicit NURBPrim(NURBSurface surface);
    /// Shares the control points and the trim splines, but has neither the trim contours nor the mesh.
    NURBPrim(const NURBPrim& other);

    const NURBSurface& Surface() const { return *m_surface; }
    SurfaceSample Evaluate(double u, double v) const { return m_surface->Evaluate(u, v, hints); }
    /// As many as before. The clones get them too.
    void SetPoints(std::vector<ControlPoint> points);

    void AddTrimContour(Contour contour) { m_trimContours.push_back(std::move(contour)); }
    void AddTrimSpline(Spline& spline);

    /// Builds the mesh anew: within the trims, or else on the grid.
    void TesselateTrimmed();
    /// Builds it on the grid of the u and v steps, whatever the trims are.
    void TesselateUniform() { SetMesh(UniformMesh()); }

    /// The first surface to sample a spline decides for all that share it, and for its mate.
    bool PreparesInTurn() const override { return !m_trimSplines.empty(); }
    bool Inside(const RtVector&) const override { return false; }
    SurfaceVertex EvaluatePoint(double u, double v) const override;
    std::unique_ptr<Prim> Clone() const override { return std::make_unique<NURBPrim>(*this); }

    void SharedDataChanged() { DropMesh(); }

    int hints = 0; ///< see NURBSurface::Evaluate
    NURBTesselation tesselation;

private:
    MeshArrays BuildMesh() override;
    BoundingBox ControlBox() const override { return m_surface->ControlBox(); }
    MeshArrays UniformMesh() const;

    SharedEdits<NURBSurface, NURBPrim> m_surface;
    std::vector<Link<Spline>> m_trimSplines;
    std::vector<Contour> m_trimContours;
};

} // namespace vextral
