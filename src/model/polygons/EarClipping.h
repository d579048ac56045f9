#pragma once

// Cuts a flat polygon, which may lie in any plane, into triangles.

#include "foundation/Maths.h"

#include <array>
#include <span>
#include <vector>

namespace zelto {

/// All triangles, as indices in the polygon's order. Where the polygon crosses itself some are missing.
std::vector<std::array<int, 3>> TriangulatePolygon(std::span<const Vector3> points);

// ---- Called by no program so far.

/// One step, from afresh: finds three consecutive corners whose triangle lies inside the polygon, gives their labels
/// in the polygon's order and removes the middle one from both vectors. False when there is no such ear.
bool ClipPolygonEar(std::vector<Vector3>& points, std::vector<int>& labels, int& a, int& b, int& c);
/// The same step on points alone.
bool TriangulateNextEar(std::vector<Vector3>& points, Vector3& a, Vector3& b, Vector3& c);

} // namespace zelto
