#pragma once

#include "model/curves/PatchNet.h"

namespace zelto {

/// A cubic in t whose coefficients are points, the highest power first.
struct Cubic3 {
    std::array<Vector3, 4> coefficients;

    static Cubic3 FromBezier(const Vector3& p0, const Vector3& p1, const Vector3& p2, const Vector3& p3)
    {
        return {{p3 - p0 + (p1 - p2) * 3.0, (p0 + p2) * 3.0 - p1 * 6.0, (p1 - p0) * 3.0, p0}};
    }

    Vector3 At(double t) const
    {
        return ((coefficients[0] * t + coefficients[1]) * t + coefficients[2]) * t + coefficients[3];
    }
    Vector3 SlopeAt(double t) const
    {
        return (coefficients[0] * (3.0 * t) + coefficients[1] * 2.0) * t + coefficients[2];
    }
};

/// The polynomial of one sub-patch.
class BezierSurface {
public:
    BezierSurface(const SubPatch& subPatch, std::span<const PatchPoint> points)
    {
        for (int j = 0; j < SubPatch::kSide; ++j) {
            const auto at = [&](int i) { return points[subPatch.GetIndex(i, j)].position; };
            m_rows[j] = Cubic3::FromBezier(at(0), at(1), at(2), at(3));
        }
    }

    /// The points of the surface at that u, as a curve in v.
    Cubic3 PointsAt(double u) const { return Across(&Cubic3::At, u); }
    /// Its derivative by u there.
    Cubic3 SlopesAt(double u) const { return Across(&Cubic3::SlopeAt, u); }

private:
    Cubic3 Across(Vector3 (Cubic3::*value)(double) const, double u) const
    {
        const auto at = [&](int j) { return (m_rows[j].*value)(u); };
        return Cubic3::FromBezier(at(0), at(1), at(2), at(3));
    }

    std::array<Cubic3, SubPatch::kSide> m_rows;
};

} // namespace zelto
