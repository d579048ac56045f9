#pragma once

// Cuts a flat polygon, which may lie in any plane, into triangles, one at a time.

#include "foundation/Maths.h"

#include <vector>

namespace zelto {

/// Finds three consecutive corners whose triangle lies inside the polygon, gives their labels in the polygon's order
/// and removes the middle one from both vectors. False when fewer than three are left or there is no such ear.
bool ClipPolygonEar(std::vector<Vector3>& points, std::vector<int>& labels, int& a, int& b, int& c);

/// The same step on points alone.
bool TriangulateNextEar(std::vector<Vector3>& points, Vector3& a, Vector3& b, Vector3& c);

} // namespace zelto
