#pragma once

#include <cstdint>

namespace vextral {

/// The work done by the ray tracer.
template <class Count>
struct BasicTraceCounters {
    Count rays = 0; ///< of every kind; an eye ray counts twice
    Count eye = 0;
    Count shadow = 0;
    Count reflected = 0;
    Count transmitted = 0;
    Count boxes = 0;
    Count pops = 0;
    Count tests = 0;
    Count hits = 0;
    Count volume = 0;

    template <class Other>
    void operator+=(const BasicTraceCounters<Other>& more)
    {
        rays += more.rays;
        eye += more.eye;
        shadow += more.shadow;
        reflected += more.reflected;
        transmitted += more.transmitted;
        boxes += more.boxes;
        pops += more.pops;
        tests += more.tests;
        hits += more.hits;
        volume += more.volume;
    }
};

/// Of a render.
using TraceCounters = BasicTraceCounters<uint64_t>;
/// Of one pixel.
using PixelCounters = BasicTraceCounters<uint32_t>;

} // namespace vextral
