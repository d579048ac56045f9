#pragma once

#include "model/polygons/TriangleTable.h"

#include <string>

namespace zelto {

class Progress;

/// Reads a text with one triangle a line: nine numbers, three for each corner. Other lines are passed over. The
/// triangles are stored with their winding reversed. Nothing when the file cannot be read or leaves no triangle.
std::optional<TriangleTable> ReadRawFile(const std::string& path, Progress& progress);

} // namespace zelto
