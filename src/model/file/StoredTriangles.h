#pragma once

// Triangles that no RAW file holds follow the fields of their mesh's record, where other readers pass over them.

#include "model/polygons/TriangleTable.h"

#include <string>
#include <string_view>

namespace zelto {

/// Empty for a table without triangles.
std::string StoreTriangles(const TriangleTable& triangles);
/// Nothing for damaged bytes; an empty table for bytes that `StoreTriangles` did not begin.
std::optional<TriangleTable> RestoreTriangles(std::string_view bytes);

} // namespace zelto
