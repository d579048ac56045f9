#pragma once

#include "views/opengl/PixelFormat.h"

#include <vector>

namespace zelto {

/// The pixel formats of the application's display; none when that is not an X display.
std::vector<PixelFormat> ListDisplayFormats();

} // namespace zelto
