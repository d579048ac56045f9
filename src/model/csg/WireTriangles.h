#pragma once

// Between the wires of objects and the triangle lists of CSG.

#include "foundation/mesh/MeshData.h"
#include "geometry/TriangleList.h"

namespace zelto {

/// The tag is the id of the object that a triangle came from, plus 2^32 times the place of its material there.
using SolidTriangles = TriangleList<CsgVertex, int64_t>;

/// The tag of what closes a solid where POV-Ray shows nothing of it.
constexpr int64_t kUnseen = -1;

/// What is too large for single precision becomes infinite.
CsgPoint ToCsgPoint(const Vector3& vector);

/// Appends the faces where the matrix places them, with the same side outwards; a corner without a normal gets its
/// triangle's. With `keepSources` a face that names its source keeps that. An unseen one always stays so.
void AppendTriangles(SolidTriangles& list, const MeshData& mesh, const Matrix4& placement = {}, int32_t source = 0,
                     bool keepSources = false);

/// A face for each triangle, with its source and material. The edges are only those at which the surface bends.
MeshData BuildMeshFromTriangles(const SolidTriangles& list);

} // namespace zelto
