/*
 * Computes gradient noise and two sums of its octaves. Noise3 splits each coordinate into a
 * lattice cell and an offset, finds a gradient for each of the cell's eight corners through the
 * permutation, and blends the dot products. The tables are built once and then only read; their
 * content depends on the exact order of the random draws.
 */
#include "renderer/textures/Noise.h"

#include "renderer/math/Random.h"

#include <algorithm>
#include <cstdint>
#include <numeric>
#include <utility>

namespace vextral {
namespace {

constexpr int kPeriod = NoiseTables::kPeriod;
// The mask works as a remainder because the period is a power of two: 513 & 511 is 1.
constexpr int kMask = kPeriod - 1;
/// More would only cost time.
constexpr int kMostOctaves = 1000;

NoiseTables InitNoise()
{
    NoiseTables tables;
    Random random;
    for (RtVector& gradient : tables.gradients) {
        // Vectors longer than 1 are drawn again, so that the directions do not crowd toward the
        // corners of the cube.
        do {
            for (int axis = 0; axis < 3; ++axis)
                gradient[axis] = double(random.Next() % (2 * kPeriod) - kPeriod) / kPeriod;
        } while (gradient.Length() > 1);
        gradient.Normalize();
    }

    // The shuffle begins one past the end, where a 0 stands: so 0 occurs twice and one number is lost.
    auto& permutation = tables.permutation;
    std::iota(permutation.begin(), permutation.end(), 0);
    permutation[random.Next() % kPeriod] = 0;
    // Only the even places from 510 down to 2 start a swap; an odd one moves only when it is drawn
    // as the partner.
    for (int i = kPeriod - 2; i > 0; i -= 2)
        std::swap(permutation[i], permutation[random.Next() % kPeriod]);
    return tables;
}

/// One coordinate's place in the lattice.
struct LatticePlace {
    int cell = 0;
    double offset = 0;

    explicit LatticePlace(double coordinate)
    {
        // The shift makes ordinary negative coordinates positive, where cutting off the fraction
        // rounds down. Without it, -0.25 would get cell 0 and offset -0.25.
        const double shifted = coordinate + 10000000.023157213;
        // Keeps the conversion to int64_t in range. Larger values, infinities and NaN stay at cell
        // 0 with offset 0.
        if (std::fabs(shifted) < 1e18) {
            const auto whole = int64_t(shifted);
            cell = int(whole & kMask);
            offset = shifted - double(whole);
        }
    }

    // The curve is flat at both ends, so neighboring cells join without a crease. An offset of
    // 0.25 gives a share of 0.0625 * 2.5 = 0.15625.
    double Blend(double from, double to) const { return from + offset * offset * (3 - 2 * offset) * (to - from); }
};

} // namespace

const NoiseTables& NoiseTables::Get()
{
    static const NoiseTables tables = InitNoise();
    return tables;
}

double Noise3(const RtVector& point)
{
    const NoiseTables& tables = NoiseTables::Get();
    const LatticePlace x(point.x), y(point.y), z(point.z);
    const auto corner = [&](int i, int j, int k) {
        const int column = tables.permutation[(tables.permutation[(x.cell + i) & kMask] + y.cell + j) & kMask];
        return tables.gradients[(column + z.cell + k) & kMask].Dot({x.offset - i, y.offset - j, z.offset - k});
    };
    const auto plane = [&](int k) {
        return y.Blend(x.Blend(corner(0, 0, k), corner(1, 0, k)), x.Blend(corner(0, 1, k), corner(1, 1, k)));
    };
    // A blend of 0 becomes 0.5, and one of 2/3 becomes 1.
    return (z.Blend(plane(0), plane(1)) * 1.5 + 1) * 0.5;
}

double FractalNoise(RtVector point, double scale, double weight, int octaves)
{
    double share = 1, sum = 0, total = 0;
    for (int octave = 0; octave < std::min(octaves, kMostOctaves); ++octave, point *= scale, share *= weight) {
        sum += std::fabs(Noise3(point) - 0.5) * share;
        total += share;
    }
    // The noise strays from 0.5 by about 0.5 at most, hence half the total: three octaves of
    // weight 0.5 have shares 1, 0.5 and 0.25 and are divided by 0.875.
    return total == 0 ? 0 : sum / (total * 0.5);
}

RtVector VectorNoise(const RtVector& point, double scale, double weight, int octaves)
{
    RtVector result;
    for (int axis = 0; axis < 3; ++axis) {
        // The three axes read the same noise at different places: axis 1 takes y, z, x.
        RtVector rotated{point[axis], point[(axis + 1) % 3], point[(axis + 2) % 3]};
        double share = weight, total = 0;
        for (int octave = 0; octave < std::min(octaves, kMostOctaves); ++octave, rotated *= scale, share *= weight) {
            result[axis] += Noise3(rotated) * share;
            total += share;
        }
        if (total == 0)
            return {};
        result[axis] /= total * 0.5;
    }
    return result.Normalized();
}

} // namespace vextral
