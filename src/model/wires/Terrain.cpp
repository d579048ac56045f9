/*
 * Turns a height image into a grid of samples and builds meshes or lines from it. PixelX and
 * PixelY map a sample to its pixel, HeightAt reads it, and PointAt places it in the box and lifts
 * it to the water; the rest is built on PointAt. Samples are stored row by row from the bottom, so
 * one has the index `row * m_columns + column` in each mesh. Flooded samples keep their vertices,
 * and the indices depend on that.
 */
#include "model/wires/Terrain.h"

#include "imaging/HeightImage.h"
#include "model/wires/Shapes.h"

#include <algorithm>

namespace zelto {

namespace {

constexpr double kHighest = 65535.0;

/// Every step-th pixel, and always the last.
int CountSamples(int pixels, int step)
{
    // Of 10 pixels, step 4 takes 0, 4, 8 and 9, which is 8 / 4 + 2. Of 9 it takes 0, 4 and 8, as 7
    // / 4 + 2 doesn't count the last twice. The step must be at least 1.
    return (pixels - 2) / step + 2;
}

} // namespace

// Keeps only a reference, so the image must outlive the terrain. The counts use `m_step`, which
// therefore has to be declared before them.
Terrain::Terrain(const HeightImage& grid, int step, double waterLevel)
    : m_grid(grid), m_step(std::max(step, 1)), m_waterLevel(waterLevel), m_columns(CountSamples(grid.width, m_step)),
      m_rows(CountSamples(grid.height, m_step))
{
}

int64_t Terrain::CountFaces(const HeightImage& grid, int step)
{
    return int64_t{CountSamples(grid.width, step) - 1} * (CountSamples(grid.height, step) - 1);
}

int Terrain::PixelX(int column) const
{
    // Pulls the last sample onto the last pixel: at width 10 and step 4, column 3 gives 9 instead
    // of 12. NormalAt also relies on it for columns just outside the grid.
    return std::clamp(column * m_step, 0, m_grid.width - 1);
}

int Terrain::PixelY(int row) const
{
    return std::clamp(row * m_step, 0, m_grid.height - 1);
}

double Terrain::HeightAt(int column, int row) const
{
    const size_t fromTop = m_grid.height - 1 - PixelY(row);
    return m_grid.heights[fromTop * m_grid.width + PixelX(column)] / kHighest;
}

Vector3 Terrain::PointAt(int column, int row) const
{
    const Vector3 inUnitCube(PixelX(column) / (m_grid.width - 1.0), PixelY(row) / (m_grid.height - 1.0),
                             std::max(HeightAt(column, row), m_waterLevel));
    return inUnitCube * 2.0 - Vector3(1.0);
}

Vector3 Terrain::NormalAt(int column, int row) const
{
    // Slopes are taken across both neighbours. At the border the outer neighbour is clamped to the
    // sample itself, which leaves a one-sided slope.
    return CrossProduct(PointAt(column + 1, row) - PointAt(column - 1, row),
                        PointAt(column, row + 1) - PointAt(column, row - 1))
        .Normalized();
}

/// Of the quad that begins at the sample.
bool Terrain::IsFlooded(int column, int row) const
{
    // One corner at or above the water is enough to keep the quad.
    return std::max({HeightAt(column, row), HeightAt(column + 1, row), HeightAt(column, row + 1),
                     HeightAt(column + 1, row + 1)}) < m_waterLevel;
}

MeshData Terrain::MakeMesh(bool smooth) const
{
    MeshData mesh;
    for (int row = 0; row < m_rows; ++row) {
        for (int column = 0; column < m_columns; ++column) {
            mesh.vertices.push_back(PointAt(column, row));
            if (smooth)
                mesh.normals.push_back(NormalAt(column, row));
        }
    }
    for (int row = 0; row + 1 < m_rows; ++row) {
        for (int column = 0; column + 1 < m_columns; ++column) {
            if (IsFlooded(column, row))
                continue;
            const int first = row * m_columns + column;
            WireFace& face = mesh.AddFace(first, first + 1, first + m_columns + 1, first + m_columns);
            // With one normal for each vertex, in the same order, the indices are the same.
            face.normals = face.vertices;
            if (!smooth) {
                face.normals.fill(static_cast<int>(mesh.normals.size()));
                mesh.normals.push_back(mesh.GetFaceNormal(face));
            }
        }
    }
    AddBase(mesh);
    return mesh;
}

MeshData Terrain::MakeBlock(double bottom, bool smooth) const
{
    MeshData block = MakeMesh(smooth);
    for (int row = 0; row + 1 < m_rows; ++row) {
        for (int column = 0; column + 1 < m_columns; ++column) {
            const int first = row * m_columns + column;
            if (IsFlooded(column, row))
                block.AddFace(first, first + 1, first + m_columns + 1, first + m_columns);
        }
    }

    // Each side leaves its last corner to the next, so none comes twice: 3 x 3 samples give 0, 1,
    // 2, 5, 8, 7, 6, 3.
    std::vector<int> border; // counter-clockwise seen from above
    for (int column = 0; column + 1 < m_columns; ++column)
        border.push_back(column);
    for (int row = 0; row + 1 < m_rows; ++row)
        border.push_back((row + 1) * m_columns - 1);
    for (int column = m_columns - 1; column > 0; --column)
        border.push_back((m_rows - 1) * m_columns + column);
    for (int row = m_rows - 1; row > 0; --row)
        border.push_back(row * m_columns);

    // Must be read before the lower vertices are added: `below + i` lies under `border[i]`, and
    // `below + count` is the middle of the floor.
    const int below = static_cast<int>(block.vertices.size()), count = static_cast<int>(border.size());
    for (const int sample : border)
        block.vertices.push_back({block.vertices[sample].x, block.vertices[sample].y, bottom});
    block.vertices.push_back({0, 0, bottom});
    for (int i = 0; i < count; ++i) {
        const int next = (i + 1) % count;
        block.AddFace(border[i], below + i, below + next, border[next]);
        block.AddFace(below + next, below + i, below + count);
    }
    return block;
}

// Expects a mesh that holds the samples and nothing more, since the ring's edges name the four
// vertices that are added after them. The corners go round in order, or the ring would cross
// itself.
void Terrain::AddBase(MeshData& mesh) const
{
    const int samples = m_columns * m_rows;
    AddRingEdges(mesh, samples, 4);
    for (int corner : {0, m_columns - 1, samples - 1, samples - m_columns}) {
        mesh.edges.push_back({static_cast<int>(mesh.vertices.size()), corner});
        mesh.vertices.push_back({mesh.vertices[corner].x, mesh.vertices[corner].y, -1.0});
    }
}

void Terrain::DrawLines(const std::function<void(const Vector3&, const Vector3&)>& line) const
{
    // Each sample draws only to its right and upper neighbours, so no line comes twice: 3 x 3
    // samples give 12.
    for (int row = 0; row < m_rows; ++row) {
        for (int column = 0; column < m_columns; ++column) {
            const Vector3 point = PointAt(column, row);
            if (column + 1 < m_columns)
                line(point, PointAt(column + 1, row));
            if (row + 1 < m_rows)
                line(point, PointAt(column, row + 1));
        }
    }
}

} // namespace zelto
