/*
 * Looks up and checks the indices by which triangles reach their vertices, normals and uv. The
 * lookups rely on what IsValid has checked.
 */
#include "renderer/meshes/MeshArrays.h"

#include <algorithm>
#include <limits>
#include <stdexcept>

namespace vextral {

bool MeshArrays::IsValid() const
{
    // Without triples of their own, normals and uv are read by vertex index, so each array needs
    // an element for every vertex: 3 normals for 4 vertices fail.
    if ((!norms.empty() && norm_tris.empty() && norms.size() < verts.size()) ||
        (!uvs.empty() && uv_tris.empty() && uvs.size() < verts.size()))
        return false;
    return std::ranges::all_of(tris, [&](const IndexTriple& t) { return IsWithin(t, verts.size()); }) &&
           std::ranges::all_of(norm_tris, [&](const IndexTriple& t) { return IsWithin(t, norms.size()); }) &&
           std::ranges::all_of(uv_tris, [&](const IndexTriple& t) { return t[0] == kNoUv || IsWithin(t, uvs.size()); });
}

const IndexTriple* MeshArrays::UvIndices(size_t triangle) const
{
    if (!uv_tris.empty() && uv_tris[triangle][0] != kNoUv)
        return &uv_tris[triangle];
    // Also reached with no uv at all: no index lies within a count of 0, so the answer is null.
    return IsWithin(tris[triangle], uvs.size()) ? &tris[triangle] : nullptr;
}

RtVector MeshArrays::FaceNormal(size_t triangle) const
{
    const auto [a, b, c] = tris[triangle];
    return (verts[b] - verts[a]).Cross(verts[c] - verts[a]);
}

bool IsWithin(const IndexTriple& indices, size_t count)
{
    // The cast makes a negative index huge, so one comparison rejects both ends.
    return size_t(indices[0]) < count && size_t(indices[1]) < count && size_t(indices[2]) < count;
}

size_t IndexableCount(size_t count)
{
    if (count > size_t(std::numeric_limits<int>::max()))
        throw std::length_error("too many elements for a mesh");
    return count;
}

} // namespace vextral
