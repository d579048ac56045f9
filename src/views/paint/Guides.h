#pragma once

// The lines that help to find one's way in a scene and are no part of it.
namespace zelto {

struct Matrix4;
struct PaintList;
struct PaneColors;
struct PaneProjection;
struct Vector3;

/// The perspective view's grid of unit squares on the ground, fading towards its border.
void AddGroundGrid(PaintList& list, double halfSize, const PaneColors& colors);
/// The world's three positive axes with their letters.
void AddWorldAxes(PaintList& list, const PaneColors& colors);
/// The unit arrows of an object's frame; with letters where the pane has room for them.
void AddLocalAxes(PaintList& list, const Matrix4& frame, const PaneProjection& pane, const PaneColors& colors);
/// A link of an inverse-kinematics chain, from a point of the frame to the frame's origin.
void AddBone(PaintList& list, const Vector3& start, const Matrix4& frame, const PaneColors& colors);

} // namespace zelto
