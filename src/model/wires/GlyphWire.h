#pragma once

#include "foundation/mesh/MeshData.h"

namespace zelto {

struct TtfGlyph;

/// The glyph's outlines, extruded from z = 0 to a depth of 0 or more. It faces outwards, whichever way the
/// font runs.
MeshData BuildGlyphMesh(const TtfGlyph& glyph, double depth);

} // namespace zelto
