#pragma once

#include <QSize>

#include <string>

namespace zelto {

/// Which picture stands behind a pane's scene, and where.
struct BackdropSettings {
    std::string fileName = {}; ///< empty: none
    bool fixedInView = false;  ///< in a flat view it fills the pane instead of lying in the world
    bool keepAspect = true;    ///< in the perspective view it covers only the camera's picture
    double halfWidth = 1.0;    ///< in the world, about the origin
    double halfHeight = 1.0;

    /// With `keepAspect`, gives the backdrop the proportions of that picture.
    void FitHeightTo(QSize picture)
    {
        if (keepAspect && !picture.isEmpty())
            halfHeight = halfWidth / picture.width() * picture.height();
    }

    bool operator==(const BackdropSettings&) const = default;
};

} // namespace zelto
