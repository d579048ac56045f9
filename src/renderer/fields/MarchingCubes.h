#pragma once

#include "renderer/math/RtBoundingBox.h"

#include <array>
#include <functional>

namespace vextral {

/// A loose triangle.
struct TriangleRecord {
    std::array<RtVector, 3> points, normals, uvs;
};

struct FieldCallbacks {
    std::function<double(const RtVector& point)> value;
    /// May be empty: then all three normals are the unit vector along (p2 - p0) x (p1 - p0).
    std::function<RtVector(const RtVector& point)> normal;
    /// (p1 - p0) x (p2 - p0) points to where the field is lower. The uv are all 0.
    std::function<void(const TriangleRecord& triangle)> triangle;
};

/// Samples a field at the corners of nx x ny x nz cells, once each, and hands over the triangles of the surface where
/// it crosses the threshold. Returns the number of layers along x that it did.
int MarchingCubes(int nx, int ny, int nz, const BoundingBox& box, double threshold, const FieldCallbacks& callbacks);

} // namespace vextral
