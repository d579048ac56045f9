/*
 * Turns the number of an enumeration value into its name by using it as an index into a list. Each
 * list must follow its enumeration in order and without gaps, as a name put in the middle shifts
 * all those after it.
 */
#pragma once

// The names of the enumerations in NodeValues.h, by their numbers.

#include "materials/nodes/NodeValues.h"

#include <span>
#include <string_view>

namespace zelto {

using KeywordList = std::span<const std::string_view>;

inline constexpr std::string_view kPatternNames[] = {
    "agate",     "bozo",         "crackle",  "gradient", "granite", "leopard", "fractal",     "marble",
    "onion",     "radial",       "spiral1",  "spiral2",  "spotted", "wood",    "bumps",       "ripples",
    "dents",     "waves",        "wrinkles", "quilted",  "average", "boxed",   "cylindrical", "planar",
    "spherical", "density_file", "cells",    "facets",   "slope"};
inline constexpr std::string_view kFractalNames[] = {"mandel", "julia"};
inline constexpr std::string_view kCrackleNames[] = {"form", "metric", "offset", "solid"};
inline constexpr std::string_view kBlockNames[] = {"checker", "hexagon", "brick"};
inline constexpr std::string_view kWaveNames[] = {"ramp", "triangle", "sine", "scallop", "cubic", "poly"};
inline constexpr std::string_view kImageTypeNames[] = {"gif", "tga", "iff", "ppm", "pgm", "png", "sys", "jpeg"};
inline constexpr std::string_view kScatteringNames[] = {"not used",  "isotropic", "mie hazy",
                                                        "mie murky", "rayleigh",  "henyey greenstein"};
inline constexpr std::string_view kHaloTypeNames[] = {"attenuating", "emitting", "glowing", "dust"};
// The same word can have another number in another list: "cubic" is 2 here but 4 among the wave
// names, so one list can't stand in for the other.
inline constexpr std::string_view kHaloFunctionNames[] = {"constant", "linear", "cubic", "poly"};
inline constexpr std::string_view kHaloMappingNames[] = {"planar", "spherical", "cylindrical", "box"};

/// Empty for a number outside the list.
template <class Enum>
constexpr std::string_view KeywordOf(KeywordList names, Enum value)
{
    // The cast turns a negative number into a huge one, so this one test covers both ends. Of the
    // 29 pattern names, 28 gives "slope" and 29 gives the empty view.
    return size_t(value) < names.size() ? names[size_t(value)] : std::string_view();
}

} // namespace zelto
