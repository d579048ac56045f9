#pragma once

#include "imaging/PixelPacking.h"

#include <array>
#include <vector>

// Ordered dithering of values from 0 to 255 onto a few evenly spaced levels, of which there are at least two.

namespace zelto {

struct DitherTables {
    static constexpr int kMatrixSize = 16;

    std::array<int, 256> quotient{};  ///< For each value the level at or below it,
    std::array<int, 256> remainder{}; ///< and how far it lies above that level.
    std::array<std::array<int, kMatrixSize>, kMatrixSize> threshold{};
};

/// `step` is the distance between two levels.
DitherTables BuildDitherMatrix(double step);
/// Returns the grey that each level is shown in, and fills the tables.
std::vector<int> BuildGreyDitherMap(int levels, double gamma, DitherTables& tables);

/// x and y are not negative.
int DitherGreyLevel(int x, int y, int value, const DitherTables& tables);

// ---- Called by no program so far.

/// The same for each index that `DitherColorIndex` can give; red varies fastest.
std::vector<PixelRgb> BuildColorDitherMap(int levels, double gamma, DitherTables& tables);
int DitherColorIndex(int x, int y, const PixelRgb& color, int levels, const DitherTables& tables);

} // namespace zelto
