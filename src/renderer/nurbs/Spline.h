#pragma once

#include "renderer/nurbs/ChordCurve.h"
#include "renderer/nurbs/ControlPoint.h"
#include "renderer/nurbs/KnotVector.h"
#include "renderer/nurbs/TessVertex.h"
#include "renderer/support/Item.h"

#include <optional>

namespace vextral {

class NURBPrim;

/// A curve in the parameter plane of a NURBS surface, which it trims.
class Spline final : public Item {
public:
    /// Through the points; see ChordCurve for the kinds.
    Spline(int kind, const std::vector<ControlPoint>& points);
    Spline(KnotVector knots, std::vector<ControlPoint> points);
    Spline(const Spline&) = delete;
    ~Spline() override;

    /// `tangent`, if given, receives the derivative of a B-spline; for the other kinds it is (1, 0, 0).
    RtVector Evaluate(double t, RtVector* tangent = nullptr) const;

    /// Of a B-spline; 0 for the other kinds.
    int Order() const { return m_knots ? m_knots->Order() : 0; }
    /// Sampling adds no more once it has so many.
    size_t SampleLimit() const { return 10 * m_points.size(); }
    /// The ends of the domain, and between them the parameters at which the curve's pieces meet.
    std::vector<double> Joints() const;

    double DomainStart() const { return m_start; }
    double DomainEnd() const { return m_end; }
    /// Both empty the polyline. The second never widens the domain.
    void SetDomain(double start, double end);
    void LimitDomain(double low, double high);

    /// The same edge on a neighbouring surface. The other spline's own mate stays as it is.
    Spline* Mate() const { return m_mate.Get(); }
    void SetMate(Spline* mate);
    /// Whether it has a mate or is one.
    bool IsMated() const { return m_mate || m_timesMate > 0; }

    /// The surface in whose plane it lies, as far as the caller has told.
    NURBPrim* Surface() const;
    void SetSurface(NURBPrim* surface);

    std::vector<TessVertex> polyline; ///< empty until a tesselation samples the curve; positions are in the world

private:
    std::vector<ControlPoint> m_points;
    std::optional<ChordCurve> m_chords; ///< there is either this
    std::optional<KnotVector> m_knots;  ///< or this
    bool m_rational = false;
    double m_start = 0;
    double m_end = 1;
    Link<Spline> m_mate;
    int m_timesMate = 0;
    Link<NURBPrim> m_surface;
};

} // namespace vextral
