#pragma once

// The C records as Java sees them: arrays of their fields, in order.

#include "renderer/vextral2.h"

#include <array>
#include <bit>

namespace vextral::java {

constexpr int kRecordDoubles = 20;
constexpr int kSurfaceFloats = 38;

using RecordDoubles = std::array<double, kRecordDoubles>;

inline RecordDoubles ToDoubles(const TextureRecord& record)
{
    return std::bit_cast<RecordDoubles>(record);
}

inline TextureRecord ToRecord(const RecordDoubles& doubles)
{
    return std::bit_cast<TextureRecord>(doubles);
}

struct SurfaceValues {
    std::array<float, kSurfaceFloats> floats;
    int colorFlags;
};

inline SurfaceValues ToValues(const Surface& surface)
{
    return std::bit_cast<SurfaceValues>(surface);
}

inline Surface ToSurface(const SurfaceValues& values)
{
    return std::bit_cast<Surface>(values);
}

} // namespace vextral::java
