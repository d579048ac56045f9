#pragma once

#include "renderer/math/RtColor.h"

namespace vextral {

/// The settings of a scene. Each set-up copies them into the view, and a render reads that copy.
struct RenderSettings {
    RtColor ambient = kBlack;
    RtColor background = kBlack;
    RtColor foreground = kWhite;
    double fog_exponent = 0;
    double fog_start = 0;
    double fog_total = 0;
    int max_depth = 5;
    double min_weight = 0.001f;
    double alias_threshold = 0.01;
    int alias_depth = 2;
    double ray_epsilon = 0.0001f;
};

} // namespace vextral
