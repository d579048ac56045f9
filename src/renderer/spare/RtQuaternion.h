#pragma once

#include "renderer/math/RtMatrix.h"

namespace vextral {

/// An orientation, for animation. `w` is the scalar part. Results land in the receiver, which may be an operand too.
struct RtQuaternion {
    double x = 0, y = 0, z = 0, w = 0;

    void Set(double newX, double newY, double newZ, double newW) { *this = {newX, newY, newZ, newW}; }
    void SetVectorScalar(const RtVector& v, double scalar) { Set(v.x, v.y, v.z, scalar); }
    RtVector Vector() const { return {x, y, z}; }
    double Dot(const RtQuaternion& q) const { return x * q.x + y * q.y + z * q.z + w * q.w; }

    bool operator==(const RtQuaternion&) const = default;
    RtQuaternion& operator+=(const RtQuaternion& q) { return *this = {x + q.x, y + q.y, z + q.z, w + q.w}; }
    RtQuaternion& operator-=(const RtQuaternion& q) { return *this = {x - q.x, y - q.y, z - q.z, w - q.w}; }
    RtQuaternion& operator*=(double s) { return *this = {x * s, y * s, z * s, w * s}; }
    /// The Hamilton product, with the receiver on the left.
    RtQuaternion& operator*=(const RtQuaternion& q);

    /// Zero becomes (1, 0, 0, 0).
    void Invert();
    void Conjugate() { AssignConjugate(*this); }
    void AssignConjugate(const RtQuaternion& q) { SetVectorScalar(-q.Vector(), q.w); }
    /// Of the vector part alone.
    void Exp() { AssignExp(Vector()); }
    void AssignExp(const RtVector& v);
    /// Of a unit quaternion.
    void Log() { AssignLog(*this); }
    void AssignLog(const RtQuaternion& q);

    /// Reads the upper left 3 x 3. The inverse of ToMatrix for unit quaternions.
    void FromMatrix(const RtMatrix& m);
    void FromEulerDegrees(const RtVector& degrees);
    void FromEulerArray(const double* degrees) { FromEulerDegrees({degrees[0], degrees[1], degrees[2]}); }
    RtMatrix ToMatrix() const;
    RtVector ToEulerDegrees() const;

    /// From `a` at t = 0 to `b` at t = 1, the short way round. Between opposites it leads to one at right angles.
    void Slerp(const RtQuaternion& a, const RtQuaternion& b, double t);
    /// A smooth curve from `a` to `d`, steered by `b` and `c`.
    void Squad(double t, const RtQuaternion& a, const RtQuaternion& b, const RtQuaternion& c, const RtQuaternion& d);
};

/// The two steering quaternions that Squad needs at `q1`, between its neighbours `q0` and `q2`.
void SquadControls(const RtQuaternion& q0, const RtQuaternion& q1, const RtQuaternion& q2, RtQuaternion& a,
                   RtQuaternion& b);

struct AxisAngle {
    RtVector axis;
    double radians;
};

/// The one turn that does the same as turning about x, then y, then z.
AxisAngle EulerToAxisAngle(const RtVector& radians);

} // namespace vextral
