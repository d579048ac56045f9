#include "renderer/math/TrigTables.h"

#include "renderer/math/Constants.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <mutex>
#include <vector>

namespace vextral {
namespace {

struct Entry {
    double sin, cos, halfSin, halfCos;
};

struct Row {
    std::once_flag filled;
    std::vector<Entry> entries;
};

const Entry& Lookup(int steps, int i)
{
    static std::array<Row, kMaxTrigSteps + 1> rows;
    steps = std::clamp(steps, 1, kMaxTrigSteps);
    Row& row = rows[steps];
    std::call_once(row.filled, [&] {
        row.entries.reserve(steps + 1);
        for (int k = 0; k <= steps; ++k) {
            const double turn = 2 * kPi * k / steps, half = (turn - kPi) / 2;
            row.entries.push_back({std::sin(turn), std::cos(turn), std::sin(half), std::cos(half)});
        }
    });
    return row.entries[std::clamp(i, 0, steps)];
}

} // namespace

double SinTable(int steps, int i)
{
    return Lookup(steps, i).sin;
}

double CosTable(int steps, int i)
{
    return Lookup(steps, i).cos;
}

double SinHalfTable(int steps, int i)
{
    return Lookup(steps, i).halfSin;
}

double CosHalfTable(int steps, int i)
{
    return Lookup(steps, i).halfCos;
}

CirclePoint OnUnitCircle(double turns)
{
    const double quarters = std::round(turns * 0x1p38) * 0x1p-36;
    const double whole = std::floor(quarters), angle = (quarters - whole) * (kPi / 2);
    const double cos = std::cos(angle), sin = std::sin(angle), quarter = whole - 4 * std::floor(whole / 4);
    return quarter == 0   ? CirclePoint{cos, sin}
           : quarter == 1 ? CirclePoint{-sin, cos}
           : quarter == 2 ? CirclePoint{-cos, -sin}
                          : CirclePoint{sin, -cos};
}

} // namespace vextral
