#pragma once

#include "renderer/curves/Contour.h"
#include "renderer/math/Transform.h"
#include "renderer/meshes/MeshArrays.h"
#include "renderer/nurbs/Tesselator.h"

namespace vextral {

class NURBPrim;
class Spline;

/// Builds the mesh of a trimmed surface. It measures in the world, where mated splines meet. With mates all borders are
/// made as fine as needed first, since refining the mesh then leaves them in place.
class NURBTesselator final : Tesselator {
public:
    explicit NURBTesselator(const NURBPrim& surface);

    /// The mesh in object space. Fills the empty polylines of the splines and of their mates.
    MeshArrays TesselateWithin(std::vector<Contour> trims, std::span<Spline* const> splines);

private:
    struct CurveSample {
        double t;
        TessVertex vertex;
    };

    TessMetric MeasureEdge(const TessVertex& a, const TessVertex& mid, const TessVertex& b) const override;
    TessMetric TriangleKey(const IndexTriple& vertices, const IndexTriple& edges) const override;
    void EvaluateVertex(TessVertex& vertex) const override { EvaluateOn(m_surface, vertex); }
    void EvaluateOn(const NURBPrim& surface, TessVertex& vertex) const;

    TessMetric MakeMetric(const TessVertex& a, const TessVertex& b, double cosine) const;
    /// The least cosine between the normals at the ends of an edge and those between them. It asks once for each
    /// control point passed.
    double CosineAlong(const TessVertex& a, const TessVertex& b) const;
    /// The same between the corners of a triangle and all that lies within; 1 where the control points lie flat.
    double CosineWithin(const IndexTriple& vertices) const;
    /// For `scale`: triangles follow the surface best when they are longer where it bends less.
    RtVector MeasureScale(std::span<const TessVertex> corners) const;
    Contour ContourOf(Spline& spline) const;
    void SampleSpline(Spline& spline) const;
    int MateDirection(const Spline& spline) const;
    void RefineOutline(Contour& contour) const;
    CurveSample SampleAt(const Spline& spline, double t, const NURBPrim& surface) const;
    bool NeedsMidpoint(const TessVertex& a, const TessVertex& mid, const TessVertex& b) const;

    const NURBPrim& m_surface;
    Transform m_toWorld;
};

} // namespace vextral
