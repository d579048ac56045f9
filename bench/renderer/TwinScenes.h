#pragma once

#include "renderer/vextral2.h"

#include <functional>
#include <ostream>
#include <string>
#include <vector>

namespace vextral::bench {

/// A scene that is built for Vextral2 and for POV-Ray alike.
struct TwinScene {
    std::string name;
    double goal; ///< the greatest share of POV-Ray's trace time
    /// Fills the scene, writes POV-Ray's file, and returns a view with the sides 4 : 3. Further files go into the
    /// working directory.
    std::function<VxHandle(VxHandle scene, std::ostream& pov)> build;
};

std::vector<TwinScene> TwinScenes();

} // namespace vextral::bench
