#pragma once

// The meshes of the primitives. `n` is the number of segments; solids are closed and wound outwards.

#include "foundation/mesh/MeshData.h"

namespace zelto {

/// Point `index` of `count` on the unit circle in the x-y plane, counter-clockwise from +x; exact on the axes.
Vector3 CirclePoint(int index, int count);

/// The corners and edges of the box from -1 to 1.
MeshData MakeBoxOutline();
MeshData MakeCube();
MeshData MakeSphere(int n);
MeshData MakeSuperQuad(int n, double northSouth, double eastWest);
/// All points within `radius` of the line between the two ends; a sphere when they are the same.
MeshData MakeCapsule(int n, const Vector3& start, const Vector3& end, double radius);
MeshData MakeCone(int n, double lowerRadius, double upperRadius);
MeshData MakeTorus(int n, double majorRadius, double minorRadius);
MeshData MakePlane();
MeshData MakeDisc(int n, double holeRadius);

/// Widens the box by all points within `thickness` of a circle about the z axis, where the matrix places them. The
/// corners of a round wire lie on its shape, which bulges out between them.
void WidenByRing(Vector3& min, Vector3& max, const Matrix4& placement, double height, double radius,
                 double thickness = 0.0);

/// Adds a line between two new vertices.
void AddLine(MeshData& mesh, const Vector3& from, const Vector3& to);
/// Adds the edges that join `count` vertices from `first` on to a ring.
void AddRingEdges(MeshData& mesh, int first, int count);

} // namespace zelto
