#pragma once

#include <vector>

namespace zelto {

/// A point of a glyph, in em.
struct TtfPoint {
    double x = 0.0;
    double y = 0.0;
    bool onCurve = true; ///< Else the control point of a parabola.
};

/// Closed: the last point leads back to the first.
using TtfContour = std::vector<TtfPoint>;

/// The outline of one glyph of a font.
struct TtfGlyph {
    int index = 0;
    int metricsGlyph = 0; ///< Whose advance and side bearing it has: itself, or one of its components.
    int xMin = 0;         ///< In font units. As in POV-Ray, never above 0 for a composite glyph.
    std::vector<TtfContour> contours;
};

} // namespace zelto
