#pragma once

#include <string>

namespace zelto {

/// Which picture stands behind a pane's scene, and where.
struct BackdropSettings {
    std::string fileName = {}; ///< empty: none
    bool fixedInView = false;  ///< in a flat view it fills the pane instead of lying in the world
    bool keepAspect = true;    ///< in the perspective view it covers only the camera's picture
    double halfWidth = 1.0;    ///< in the world, about the origin
    double halfHeight = 1.0;

    bool operator==(const BackdropSettings&) const = default;
};

} // namespace zelto
