/*
 * Holds the product name and build number as text constants.
 */
#pragma once

namespace zelto {

constexpr char kProductName[] = "Zelto for Windows";
constexpr char kBuildNumber[] = "9330";

} // namespace zelto
