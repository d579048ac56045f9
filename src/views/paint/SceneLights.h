#pragma once

#include "foundation/Maths.h"

#include <vector>

namespace zelto {

struct SceneView;

/// The lights that shade a pane's faces.
struct SceneLights {
    static constexpr int kMaxLights = 8;

    struct Lamp {
        Vector3 position;
        Vector3 diffuse; ///< red, green, blue
        double specular;

        bool operator==(const Lamp&) const = default;
    };

    /// The scene's first lights, dimmed or raised so that all of them together are as bright as one white light;
    /// without any, or when the pane does not use them, one at the pane's camera.
    explicit SceneLights(const SceneView& view);
    bool operator==(const SceneLights&) const = default;

    std::vector<Lamp> lamps;
    double lightScale = 1.0;
};

} // namespace zelto
