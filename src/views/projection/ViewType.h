#pragma once

namespace zelto {

/// What a pane looks at. Scene files store these numbers.
enum class ViewType {
    Top = 0,         ///< x to the right, y up
    Front = 1,       ///< x to the right, z up
    Side = 2,        ///< y to the left, z up
    Perspective = 3, ///< through a camera
    UV = 4,          ///< texture space: u as x, v as y
};

} // namespace zelto
