#pragma once

#include "foundation/settings/GlobalState.h"

// Which members of `GlobalState` are kept in the settings store, in what form, and what values they may have.

namespace zelto {

inline constexpr int kFewestWireDivs = 8;
inline constexpr int kMostWireDivs = 1024;

/// A missing value leaves its member as it is.
void ReadRegistry(GlobalState& state);
/// Writes the values that differ from `before`; all when there is none.
void WriteRegistry(const GlobalState& state, const GlobalState* before = nullptr);
/// Brings every value into its range.
void LimitOptions(GlobalState& state);

} // namespace zelto
