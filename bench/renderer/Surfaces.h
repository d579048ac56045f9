#pragma once

// The large mesh and the large terrain of the benches.

#include "renderer/math/Constants.h"
#include "renderer/math/RtVector.h"
#include "renderer/vextral2.h"

#include <utility>
#include <vector>

namespace vextral::bench {

/// A closed ring with bumps, about 10 in radius, that floats above y = 0.
struct BumpyRing {
    explicit BumpyRing(int triangles)
    {
        const int across = int(std::sqrt(triangles / 5.0) + 0.5), around = triangles / 2 / across;
        for (int i = 0; i < around; ++i) {
            for (int j = 0; j < across; ++j) {
                const double u = 2 * kPi * i / around, v = 2 * kPi * j / across;
                vertices.push_back(At(u, v));
                normals.push_back((At(u, v + 1e-6) - At(u, v)).Cross(At(u + 1e-6, v) - At(u, v)).Normalized());
                const auto index = [&](int di, int dj) { return (i + di) % around * across + (j + dj) % across; };
                faces.insert(faces.end(),
                             {index(0, 0), index(0, 1), index(1, 0), index(1, 0), index(0, 1), index(1, 1)});
            }
        }
    }

    static RtVector At(double u, double v)
    {
        const double tube = 2.6 + 0.35 * std::sin(14 * u) * std::sin(6 * v), reach = 7.5 + tube * std::cos(v);
        return {reach * std::cos(u), 3.5 + tube * std::sin(v), reach * std::sin(u)};
    }

    int Triangles() const { return int(faces.size() / 3); }

    VxHandle Create(VxHandle scene, bool smooth = true)
    {
        return CreateTriBag(scene, int(vertices.size()), &vertices[0].x, smooth ? &normals[0].x : nullptr, Triangles(),
                            faces.data(), 1);
    }

    std::vector<RtVector> vertices, normals;
    std::vector<int> faces;
};

/// A square of 16-bit samples: hills, with finer and finer roughness.
struct Hills {
    explicit Hills(int side) : samples(size_t(side) * side)
    {
        for (int row = 0; row < side; ++row) {
            rows.push_back(&samples[size_t(row) * side]);
            for (int column = 0; column < side; ++column) {
                double height = 0.5, x = 9.0 * column / side, z = 9.0 * row / side;
                for (double amount = 0.24; amount > 0.003; amount *= 0.45) {
                    height += amount * std::sin(x + 1) * std::cos(z);
                    x = 1.7 * std::exchange(z, 1.3 * z - 1.7 * x) + 1.3 * x;
                }
                rows[row][column] = static_cast<unsigned short>(height * 65535);
            }
        }
    }

    VxHandle Create(VxHandle scene) { return CreateHeight16(scene, int(rows.size()), int(rows.size()), rows.data()); }

    std::vector<unsigned short> samples;
    std::vector<unsigned short*> rows;
};

} // namespace vextral::bench
