#pragma once

// What is done to the UV coordinates of the marked faces.

#include "editing/mesh/MeshSelection.h"

namespace zelto {

enum class UVMapping { XY, XZ, YZ, Spherical, Cylindrical, Box };

/// Gives each corner of the marked faces a coordinate of its own.
void DetachUVs(MeshData& mesh, MeshSelection& selection);
/// Joins two or more marked coordinates in their middle.
void CollapseUVs(MeshData& mesh, MeshSelection& selection);
/// The marked coordinates about their middle: axis 0 is u, 1 is v.
void MirrorUVs(MeshData& mesh, const MeshSelection& selection, int axis);

/// New coordinates for the marked faces, from the cube around them; with none marked for all, from the mesh's box.
void GenerateUVs(MeshData& mesh, MeshSelection& selection, UVMapping mapping);
/// Along an axis in which the box is flat, a point lies at 0. The normal of its face tells the side of
/// `UVMapping::Box`.
Vector3 ProjectUV(UVMapping mapping, const Vector3& point, const PointBounds& box, const Vector3& normal = {});

} // namespace zelto
