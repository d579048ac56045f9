#pragma once

#include "renderer/math/IndexTriple.h"
#include "renderer/math/RtVector.h"
#include "renderer/support/SharedArray.h"

namespace vextral {

/// Indexed triangles in object space. Normals and uv are optional; without triples of their own they go by `tris`.
struct MeshArrays {
    /// As the first of a triangle's uv indices: its uv go by the vertex indices, if there are enough.
    static constexpr int kNoUv = -1;

    SharedArray<RtVector> verts{};
    SharedArray<RtVector> norms{};
    SharedArray<RtVector> uvs{};
    SharedArray<IndexTriple> tris{};
    SharedArray<IndexTriple> norm_tris{};
    SharedArray<IndexTriple> uv_tris{};

    /// Whether every index lies within its array.
    bool IsValid() const;

    /// Only for a mesh with normals.
    const IndexTriple& NormalIndices(size_t triangle) const { return (norm_tris.empty() ? tris : norm_tris)[triangle]; }
    /// Null when the triangle has no uv.
    const IndexTriple* UvIndices(size_t triangle) const;

    /// (p1 - p0) x (p2 - p0)
    RtVector FaceNormal(size_t triangle) const;
};

/// Whether all three indices lie in an array of `count` elements.
bool IsWithin(const IndexTriple& indices, size_t count);

/// `count`, which must be small enough for its elements to have indices. Throws std::length_error otherwise.
size_t IndexableCount(size_t count);

} // namespace vextral
