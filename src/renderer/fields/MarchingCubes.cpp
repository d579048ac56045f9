#include "renderer/fields/MarchingCubes.h"

#include <algorithm>
#include <cstdint>
#include <string_view>
#include <vector>

namespace vextral {
namespace {

// Bits 1, 2 and 4 of a corner's number choose the far side of the cell in x, y and z. A cell's case has one bit for
// each corner whose value is below the threshold.

/// One case for all that a rotation turns it into. A triangle is three edges, an edge the digits of its two corners.
constexpr struct {
    unsigned corners_below;
    std::string_view triangles;
} kClasses[] = {
    {0, ""},
    {1, "02 01 04"},
    {3, "02 15 04  02 13 15"},
    {9, "02 01 04  13 23 37"},
    {129, "02 01 04  37 67 57"},
    {7, "04 26 15  26 23 15  15 23 13"},
    {67, "26 46 67  04 02 15  02 13 15"},
    {41, "02 01 04  15 57 45  23 37 13"},
    {15, "04 26 15  15 26 37"},
    {23, "26 45 46  26 15 45  26 23 15  23 13 15"},
    {39, "04 26 45  26 57 45  26 23 57  23 13 57"},
    {71, "04 13 15  04 23 13  04 46 23  46 67 23"},
    {135, "04 26 15  26 23 15  15 23 13  37 67 57"},
    {105, "01 04 02  15 57 45  13 23 37  26 46 67"},
    {165, "01 26 23  01 04 26  15 67 45  15 37 67"},
    {31, "46 26 45  26 15 45  15 26 37"},
    {151, "15 23 13  15 26 23  15 45 26  26 45 46  37 67 57"},
    {103, "13 57 45  13 45 04  04 23 13  04 46 23  23 46 67"},
    {63, "46 26 37  46 37 57"},
    {111, "04 57 45  04 37 57  04 67 37  04 46 67"},
    {231, "04 46 45  13 37 23"},
    {127, "37 57 67"},
    {255, ""},
};

/// Where each rotation of the cube takes the corners 0 to 7.
constexpr std::string_view kRotations[] = {"01234567", "45016723", "67452301", "23670145", "20316475", "32107654",
                                           "13025746", "15370426", "54761032", "40625173", "10543276", "26043715",
                                           "46570213", "73516240", "75643120", "76325410", "04152637", "02461357",
                                           "31752064", "51407362", "64207531", "37261504", "62734051", "57134602"};

/// The cases that do not take the first rotation that fits.
constexpr struct {
    unsigned corners_below;
    size_t rotation;
} kChosenRotations[] = {{6, 6}, {150, 3}, {159, 6}};

/// For each case the corners of its edges, two by two, and these three by three.
using CaseTable = std::array<std::vector<uint8_t>, 256>;

CaseTable MakeCaseTable()
{
    CaseTable table;
    for (size_t rotation = 0; rotation < std::size(kRotations); ++rotation) {
        const auto image = [&](int corner) { return uint8_t(kRotations[rotation][corner] - '0'); };
        for (const auto& [corners_below, triangles] : kClasses) {
            unsigned turned = 0;
            for (int corner = 0; corner < 8; ++corner)
                turned |= (corners_below >> corner & 1) << image(corner);
            bool isTaken = !table[turned].empty();
            for (const auto& chosen : kChosenRotations)
                isTaken |= chosen.corners_below == turned && chosen.rotation != rotation;
            for (const char digit : triangles)
                if (!isTaken && digit != ' ')
                    table[turned].push_back(image(digit - '0'));
        }
    }
    return table;
}

struct Sample {
    RtVector point;
    double value;
};

void PolygoniseCell(const std::array<const Sample*, 8>& corners, double threshold, const FieldCallbacks& callbacks)
{
    static const CaseTable table = MakeCaseTable();
    unsigned below = 0;
    for (int corner = 0; corner < 8; ++corner)
        below |= unsigned(corners[corner]->value < threshold) << corner;

    const std::vector<uint8_t>& ends = table[below];
    for (size_t next = 0; next < ends.size();) {
        TriangleRecord triangle;
        auto& [points, normals, uvs] = triangle;
        for (RtVector& point : points) {
            // Always from the lower end, so that all cells at an edge find the very same point.
            const Sample *low = corners[ends[next]], *high = corners[ends[next + 1]];
            next += 2;
            if (!(low->value < threshold))
                std::swap(low, high);
            const double t = (threshold - low->value) / (high->value - low->value);
            point = high->point * t + low->point * (1 - t);
        }
        if (callbacks.normal)
            std::ranges::transform(points, normals.begin(), callbacks.normal);
        else
            normals.fill((points[2] - points[0]).Cross(points[1] - points[0]).Normalized());
        callbacks.triangle(triangle);
    }
}

} // namespace

int MarchingCubes(int nx, int ny, int nz, const BoundingBox& box, double threshold, const FieldCallbacks& callbacks)
{
    if (nx <= 0 || ny <= 0 || nz <= 0)
        return std::max(nx, 0);
    const size_t row = size_t(nz) + 1;
    std::vector<Sample> behind(row * (size_t(ny) + 1)), ahead(behind.size());
    for (int i = 0; i <= nx; ++i) {
        behind.swap(ahead);
        for (int j = 0; j <= ny; ++j) {
            for (int k = 0; k <= nz; ++k) {
                const RtVector point =
                    box.corner + RtVector{box.size.x * i / nx, box.size.y * j / ny, box.size.z * k / nz};
                ahead[j * row + k] = {point, callbacks.value(point)};
            }
        }
        for (int j = 0; i > 0 && j < ny; ++j) {
            for (int k = 0; k < nz; ++k) {
                const Sample *near = &behind[j * row + k], *far = &ahead[j * row + k];
                PolygoniseCell({near, far, near + row, far + row, near + 1, far + 1, near + row + 1, far + row + 1},
                               threshold, callbacks);
            }
        }
    }
    return nx;
}

} // namespace vextral
