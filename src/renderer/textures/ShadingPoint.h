#pragma once

#include "renderer/math/RtVector.h"
#include "renderer/vextral2.h"

#include <bit>

namespace vextral {

/// A point to be shaded: the caller's TextureRecord in our own types.
struct ShadingPoint {
    RtVector texture_point;
    RtVector normal;
    RtVector uv;
    RtVector world_point;
    RtVector ray; ///< direction of the arriving ray
    RtVector local_point;
    double depth = 0;  ///< of the recursion; 0 for an eye ray
    double weight = 1; ///< the ray's share in its pixel

    static ShadingPoint FromRecord(const TextureRecord& record) { return std::bit_cast<ShadingPoint>(record); }
    TextureRecord ToRecord() const { return std::bit_cast<TextureRecord>(*this); }
};

} // namespace vextral
