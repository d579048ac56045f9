#pragma once

// Single triangles as text, for every writer of meshes. An empty texture name means none.

#include "foundation/Maths.h"

#include <array>
#include <string_view>

namespace zelto {

class PovText;

/// One vector for each corner.
using TriangleCorners = std::array<Vector3, 3>;

enum class TriangleFormat {
    Pov = 1,
    Raw = 5, ///< The bare numbers, in one line.
};

/// A number with so many decimals. A mesh has millions, and this is several times quicker than "{:.7f}".
class FixedNumber {
public:
    FixedNumber(double value, int decimals);
    /// Good while this lives.
    std::string_view Text() const { return {m_digits, m_length}; }

private:
    char m_digits[330]; // the largest number has 309 in front of its point
    size_t m_length;
};

/// The last line inside a mesh that has to know its inside: where POV-Ray looks for it. Without it a set operation
/// with the mesh comes out empty. The direction is an odd one, so as to meet few edges.
constexpr std::string_view kInsideVector = "inside_vector <0.17, 0.28, 0.95>";

/// It has next to no area.
bool IsDegenerate(const TriangleCorners& points);

/// False, with nothing written, for a degenerate one.
bool WriteTriangle(PovText& out, const TriangleCorners& points, std::string_view texture = {},
                   TriangleFormat format = TriangleFormat::Pov);
/// The same, and also false when a normal is zero.
bool WriteSmoothTriangle(PovText& out, const TriangleCorners& points, const TriangleCorners& normals,
                         std::string_view texture = {}, TriangleFormat format = TriangleFormat::Pov);

// These write whatever they are given.
void WriteSmoothTriangleRecord(PovText& out, const TriangleCorners& points, const TriangleCorners& normals,
                               std::string_view texture = {});
/// Of `uv`, x and y count.
void WriteUvTriangle(PovText& out, const TriangleCorners& points, const TriangleCorners& uv,
                     std::string_view texture = {});
void WriteSmoothUvTriangle(PovText& out, const TriangleCorners& points, const TriangleCorners& normals,
                           const TriangleCorners& uv);

} // namespace zelto
