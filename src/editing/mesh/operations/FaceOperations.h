#pragma once

// What is done to the marked faces, hidden ones too, and to the whole mesh.

#include "editing/mesh/MeshSelection.h"

namespace zelto {

/// How many vertices no face will use after `DeleteFaces`.
int CountOrphansAfterDelete(const MeshData& mesh, const MeshSelection& selection);
void DeleteFaces(MeshData& mesh, MeshSelection& selection, bool removeOrphans);

void FlipFaces(MeshData& mesh, MeshSelection& selection);
/// Onto their mean plane. Where their normals cancel out, nothing changes.
void FlattenFaces(MeshData& mesh, const MeshSelection& selection);
/// Along an axis (0 to 2) of the frame that `toFrame` leads into: about its origin, or about their own middle.
void MirrorFaces(MeshData& mesh, MeshSelection& selection, int axis, const Matrix4& toFrame, bool aboutOrigin);

/// Exactly two faces are marked, and both are triangles.
bool CanMerge(const MeshData& mesh, const MeshSelection& selection);
/// The quad that those two make; none unless they share an edge.
std::optional<WireFace> FindMergedQuad(const MeshData& mesh, const MeshSelection& selection);
/// Puts that quad in their place, as the last face, and picks it.
void MergeTriangles(MeshData& mesh, MeshSelection& selection, const WireFace& quad);

/// They lose their marks. Whether any was not hidden before.
bool HideMarkedFaces(MeshData& mesh, MeshSelection& selection);
void ShowAllFaces(MeshData& mesh, MeshSelection& selection);

/// A material is a place in the mesh's list of names.
void SetMaterialOfMarked(MeshData& mesh, const MeshSelection& selection, int material);
/// Picks the faces that have it and are not hidden. Only in face mode.
void SelectByMaterial(const MeshData& mesh, MeshSelection& selection, int material);

void InvertMesh(MeshData& mesh, MeshSelection& selection);
/// Winds all faces like the first.
void UnifyMesh(MeshData& mesh, MeshSelection& selection);

} // namespace zelto
