#pragma once

// What is done through marked points and edges. Like all operations on a control mesh, these leave its edge records
// and the selection in order, and its normals unless they only move points. Each needs what its comment or its test
// asks.

#include "editing/mesh/MeshSelection.h"

namespace zelto {

/// Joins two or more marked points in their middle.
void CollapsePoints(MeshData& mesh, MeshSelection& selection);

/// The three or more marked points in the order of the edge loop through them. Three or four that form none come in
/// their own order; of more, nothing comes.
std::vector<int> FindFaceLoop(const MeshData& mesh, const MeshSelection& selection);
/// Fills the loop with a quad or with triangles, wound like the faces beside it. The marks stay.
void CreateFaces(MeshData& mesh, MeshSelection& selection, std::span<const int> loop);

/// Exactly one edge is marked, and it has one or two faces.
bool CanSplitEdge(const MeshData& mesh, const MeshSelection& selection);
/// Cuts that edge in its middle, and its faces into triangles.
void SplitEdge(MeshData& mesh, MeshSelection& selection);

/// How many of the marked elements have a tag.
enum class TagState { None, All, Some };

/// Of the marked points, as corners of faces that are not hidden.
TagState GetCornerState(const MeshData& mesh, const MeshSelection& selection);
void SetCornerFlags(MeshData& mesh, const MeshSelection& selection, bool sharp);
/// Of the marked edges.
TagState GetCreaseState(const MeshData& mesh, const MeshSelection& selection);
void SetEdgeCrease(MeshData& mesh, MeshSelection& selection, bool creased);

} // namespace zelto
