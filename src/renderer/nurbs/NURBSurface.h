#pragma once

#include "renderer/math/RtBoundingBox.h"
#include "renderer/meshes/GridMesh.h"
#include "renderer/nurbs/ControlPoint.h"
#include "renderer/nurbs/KnotVector.h"

namespace vextral {

/// The mathematics of an untrimmed NURBS surface.
class NURBSurface {
public:
    /// The points come in one row for each step in u.
    NURBSurface(KnotVector u, KnotVector v, std::vector<ControlPoint> points);

    const KnotVector& U() const { return m_u; }
    const KnotVector& V() const { return m_v; }
    size_t PointCount() const { return m_points.size(); }
    /// As many as before.
    void SetPoints(std::vector<ControlPoint> points);
    const BoundingBox& ControlBox() const { return m_controlBox; }

    /// (u, v, 0), brought into the domain.
    RtVector Clamp(double u, double v) const;

    /// At the clamped parameters. The normal is dS/dv x dS/du. `hints` are the interface's NURB_POLE_ bits: they name
    /// edges that shrink to a point, where that product vanishes.
    SurfaceSample Evaluate(double u, double v, int hints) const;
    /// That of the control net, of any length, between the point with these numbers along u and v and the next ones.
    RtVector NetNormal(int uIndex, int vIndex) const;

private:
    struct Derivatives {
        RtVector point, along_u, along_v;
    };

    Derivatives Differentiate(double u, double v) const;

    KnotVector m_u;
    KnotVector m_v;
    std::vector<ControlPoint> m_points;
    bool m_rational = false;
    BoundingBox m_controlBox;
};

} // namespace vextral
