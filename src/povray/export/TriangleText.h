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

} // namespace zelto
