#pragma once

#include "foundation/mesh/MeshData.h"

#include <functional>
#include <memory>
#include <string>

namespace zelto {

/// The heights of an image, from 0 to 65535.
struct HeightGrid {
    int width = 0;
    int height = 0;
    std::vector<uint16_t> heights; ///< Row by row, from the bottom.

    /// Null when the file is no readable image of at least 2 x 2 pixels.
    static std::shared_ptr<const HeightGrid> Load(const std::string& path);
};

/// A height grid as a wire shows it: sampled every `step` pixels, in the box from -1 to 1, not below the water.
class Terrain {
public:
    Terrain(const HeightGrid& grid, int step, double waterLevel);

    MeshData MakeMesh(bool smooth) const;
    /// Every line between two neighbouring samples.
    void DrawLines(const std::function<void(const Vector3&, const Vector3&)>& line) const;

private:
    int PixelX(int column) const;
    int PixelY(int row) const;
    /// From 0 to 1.
    double HeightAt(int column, int row) const;
    Vector3 PointAt(int column, int row) const;
    Vector3 NormalAt(int column, int row) const;
    bool IsFlooded(int column, int row) const;
    void AddBase(MeshData& mesh) const;

    const HeightGrid& m_grid;
    int m_step;
    double m_waterLevel;
    int m_columns;
    int m_rows;
};

} // namespace zelto
