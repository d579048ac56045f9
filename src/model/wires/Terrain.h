#pragma once

#include "foundation/mesh/MeshData.h"

#include <cstdint>
#include <functional>

namespace zelto {

struct HeightImage;

/// An image of at least 2 x 2 heights as a wire shows it: sampled every `step` pixels, in the box from -1 to 1, not
/// below the water.
class Terrain {
public:
    Terrain(const HeightImage& grid, int step, double waterLevel);
    /// Of the whole terrain, before the water hides some.
    static int64_t CountFaces(const HeightImage& grid, int step);

    MeshData MakeMesh(bool smooth) const;
    /// The solid below the terrain, down to that height: the faces of `MakeMesh`, then those that close it.
    MeshData MakeBlock(double bottom, bool smooth) const;

    // ---- Called by no program so far.

    /// Every line between two neighbouring samples.
    void DrawLines(const std::function<void(const Vector3&, const Vector3&)>& line) const;

private:
    int PixelX(int column) const;
    int PixelY(int row) const;
    /// From 0 to 1. Rows count from the bottom.
    double HeightAt(int column, int row) const;
    Vector3 PointAt(int column, int row) const;
    Vector3 NormalAt(int column, int row) const;
    bool IsFlooded(int column, int row) const;
    void AddBase(MeshData& mesh) const;

    const HeightImage& m_grid;
    int m_step;
    double m_waterLevel;
    int m_columns;
    int m_rows;
};

} // namespace zelto
