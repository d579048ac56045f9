#pragma once

#include "renderer/math/RtMatrix.h"

namespace vextral {

/// An affine map together with its inverse. Starts as the identity.
class Transform {
public:
    Transform() = default;
    /// A singular matrix gets the identity as its inverse.
    explicit Transform(const RtMatrix& matrix);

    static Transform MakeScale(const RtVector& factors);
    static Transform MakeTranslation(const RtVector& offset);
    /// About x, then y, then z.
    static Transform MakeRotation(const RtVector& radians);
    static Transform MakeAxisRotation(const RtVector& axis, double radians);
    static Transform MakeShear(double xy, double xz, double yx, double yz, double zx, double zy);
    /// The perspective step of a view: w becomes z, and z becomes (z + kNear) / (1 + kNear). Only its forward matrix
    /// has a meaning.
    static Transform MakePerspective();
    static constexpr double kNear = 0.001f, kDepthOfEye = kNear / (1 + kNear);
    /// Moves by `offset`, turns the unit `axis` onto +z, then shrinks `radius` and `length` to 1.
    static Transform Align(const RtVector& offset, const RtVector& axis, double radius, double length);

    const RtMatrix& Matrix() const { return m_matrix; }
    const RtMatrix& Inverse() const { return m_inverse; }
    /// False when the map flattens.
    bool HasInverse() const;
    bool IsFinite() const;
    /// Whether the map mirrors. It decides the winding of polygons, never the side that is lit.
    bool IsFlipped() const;

    /// Appends `next`: it acts after what this transform already does.
    void Compose(const Transform& next);
    /// This transform followed by `next`.
    Transform operator*(const Transform& next) const;
    void Invert() { *this = Transform(m_inverse); }

    RtVector TransformPoint(const RtVector& p) const { return m_matrix.MapPoint(p); }
    RtVector InverseTransformPoint(const RtVector& p) const { return m_inverse.MapPoint(p); }
    RtVector TransformVector(const RtVector& v) const { return m_matrix.MapVector(v); }
    RtVector InverseTransformVector(const RtVector& v) const { return m_inverse.MapVector(v); }
    /// The result is not normalised.
    RtVector TransformNormal(const RtVector& n) const
    {
        const RtVector normal = m_inverse.MapTransposed(n);
        return normal.IsFinite() ? normal : FlattenedNormal(n);
    }
    RtVector InverseTransformNormal(const RtVector& n) const { return m_matrix.MapTransposed(n); }

    // ---- Called by no program so far.

    /// Moves a point along `q` by tan(degrees) times its distance along `p`.
    static Transform MakeAngleShear(double degrees, const RtVector& p, const RtVector& q);

private:
    Transform(const RtMatrix& matrix, const RtMatrix& inverse) : m_matrix(matrix), m_inverse(inverse) {}
    RtVector FlattenedNormal(const RtVector& n) const;

    RtMatrix m_matrix;
    RtMatrix m_inverse;
};

} // namespace vextral
