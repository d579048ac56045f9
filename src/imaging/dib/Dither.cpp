/*
 * Builds lookup tables that split a value into a level and a remainder, and then picks the level
 * for a pixel by comparing the remainder with a threshold that depends on its place. The tables
 * must come from the same number of levels that the color index is computed with.
 */
#include "imaging/dib/Dither.h"

#include <cmath>

namespace zelto {

namespace {

constexpr int kWhite = 255;
constexpr int kPattern[4][4] = {{0, 14, 3, 13}, {11, 5, 8, 6}, {12, 2, 15, 1}, {7, 9, 4, 10}};

} // namespace

DitherTables BuildDitherMatrix(double step)
{
    DitherTables tables;
    // White is left out so that its remainder stays 0 and cannot lift it above the top level.
    for (int value = 0; value < kWhite; ++value) {
        tables.quotient[value] = int(value / step);
        tables.remainder[value] = value - int(step * tables.quotient[value]);
    }
    // For some steps the division falls just short of the top level.
    tables.quotient[kWhite] = int(kWhite / step + 1e-9);

    const double unit = (step - 1) / 16;
    // The pattern is nested in itself, the outer one adding sixteenths. With a step of 51 the
    // thresholds run from 0 to 50.
    for (int x = 0; x < DitherTables::kMatrixSize; ++x)
        for (int y = 0; y < DitherTables::kMatrixSize; ++y)
            tables.threshold[x][y] = int(0.5 + kPattern[x % 4][y % 4] * unit + kPattern[x / 4][y / 4] / 16.0 * unit);
    return tables;
}

std::vector<int> BuildGreyDitherMap(int levels, double gamma, DitherTables& tables)
{
    const double step = double(kWhite) / (levels - 1);
    tables = BuildDitherMatrix(step);
    std::vector<int> greys;
    for (int level = 0; level < levels; ++level)
        greys.push_back(int(0.5 + kWhite * std::pow(int(0.5 + level * step) / double(kWhite), 1 / gamma)));
    return greys;
}

std::vector<PixelRgb> BuildColorDitherMap(int levels, double gamma, DitherTables& tables)
{
    const std::vector<int> greys = BuildGreyDitherMap(levels, gamma, tables);
    std::vector<PixelRgb> colors;
    for (const int blue : greys)
        for (const int green : greys)
            for (const int red : greys)
                colors.push_back({red, green, blue});
    return colors;
}

int DitherGreyLevel(int x, int y, int value, const DitherTables& tables)
{
    const int threshold = tables.threshold[x % DitherTables::kMatrixSize][y % DitherTables::kMatrixSize];
    // With a step of 51, 120 is level 2 with remainder 18, and becomes 3 where the threshold is
    // below 18.
    return tables.quotient[value] + (tables.remainder[value] > threshold ? 1 : 0);
}

int DitherColorIndex(int x, int y, const PixelRgb& color, int levels, const DitherTables& tables)
{
    const auto level = [&](int value) { return DitherGreyLevel(x, y, value, tables); };
    return level(color.red) + levels * (level(color.green) + levels * level(color.blue));
}

} // namespace zelto
