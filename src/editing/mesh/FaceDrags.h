#pragma once

// What the four drags of marked faces do to the mesh. Amounts are lengths in the mesh's own frame.

#include "editing/mesh/MeshSelection.h"

namespace zelto {

enum class FaceDragOperation { MoveAlongNormal, Extrude, Scale, Inset };

/// False when no face is marked, or when they are kept together and have no border.
bool CanExtrude(const MeshData& mesh, const MeshSelection& selection, bool keepTogether);
/// Puts walls of no height around the marked faces, or around each. The walls come last, and are not marked.
void ExtrudeFaces(MeshData& mesh, MeshSelection& selection, bool keepTogether);

/// The mean of the marked faces' normals; shorter than 1 where they differ.
Vector3 GetMeanNormal(const MeshData& mesh, const MeshSelection& selection);
/// Moves the marked faces on from where they are: all along the mean normal, or each along its own.
void MoveFacesAlongNormal(MeshData& mesh, const MeshSelection& selection, double step, bool keepTogether);

/// Moves each side of the marked faces so far inwards.
void InsetFaces(MeshData& mesh, const MeshSelection& selection, double amount);

} // namespace zelto
