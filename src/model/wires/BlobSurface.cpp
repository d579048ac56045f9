/*
 * Turns a blob into a triangle mesh. Each component adds to a density field, which is sampled at
 * the corners of a grid of cubic cells; where the field crosses the threshold, the cells are cut
 * into triangles. `MakeBlobSurface` chooses the box and the cell size, and `Polygonizer` fills the
 * whole field before it looks at a cell. Cells share the vertices on their common edges, so the
 * mesh is joined up rather than a heap of loose triangles.
 */
#include "model/wires/BlobSurface.h"

#include "model/wires/CellTriangles.h"

#include <algorithm>
#include <unordered_map>

namespace zelto {

namespace {

// Added on each side as a part of the box's size. The outermost grid points then lie outside the
// components of positive strength, and for a threshold of 0 or more the surface closes within the
// grid.
constexpr double kMargin = 0.02;
constexpr int kFewestCells = 10;
constexpr int kMostCells = 70;

using GridPoint = std::array<int, 3>;

/// From the nearest point of the component's centre or axis to the point.
Vector3 OffsetFrom(const BlobComponent& component, const Vector3& point)
{
    const Vector3 axis = component.end - component.start;
    const Vector3 offset = point - component.start;
    const double lengthSquared = axis.LengthSquared();
    // Start and end coincide for a sphere, which has no axis to divide by.
    if (lengthSquared == 0.0)
        return offset;
    // The clamp rounds off the ends. With an axis from (0, 0, 0) to (0, 0, 2), the point (1, 0, 3)
    // gives 6 / 4, cut to 1, and so the offset (1, 0, 1) from the end.
    return offset - axis * std::clamp(DotProduct(offset, axis) / lengthSquared, 0.0, 1.0);
}

/// 1 at the centre, 0 at the radius and beyond.
double Nearness(const BlobComponent& component, const Vector3& offset)
{
    return std::max(0.0, 1.0 - offset.LengthSquared() / Square(component.radius));
}

Vector3 LowCorner(const BlobComponent& component)
{
    return ComponentMin(component.start, component.end) - Vector3(component.radius);
}

Vector3 HighCorner(const BlobComponent& component)
{
    return ComponentMax(component.start, component.end) + Vector3(component.radius);
}

class Polygonizer {
public:
    Polygonizer(const std::vector<BlobComponent>& components, double threshold, const Vector3& origin,
                const Vector3& size, double cellSize)
        : m_components(components), m_threshold(threshold), m_origin(origin), m_cellSize(cellSize)
    {
        for (int axis = 0; axis < 3; ++axis)
            m_cells[axis] = std::max(1, static_cast<int>(std::ceil(size[axis] / cellSize - 1e-9)));
        // There is one more corner than cells along each axis, so `m_cells` is also the last
        // corner. For 2, 3 and 4 cells its index is 59, and the field gets 3 * 4 * 5 = 60 values.
        m_field.resize(IndexOf(m_cells) + 1);
    }

    MeshData Run()
    {
        for (const BlobComponent& component : m_components)
            AddField(component);
        ForPoints({0, 0, 0}, {m_cells[0] - 1, m_cells[1] - 1, m_cells[2] - 1},
                  [this](const GridPoint& cell) { AddCell(cell); });
        m_mesh.BuildEdges();
        // Moves the mesh out, so a polygonizer is good for one run.
        return std::move(m_mesh);
    }

private:
    template <class Function>
    static void ForPoints(const GridPoint& first, const GridPoint& last, Function function)
    {
        for (int z = first[2]; z <= last[2]; ++z) {
            for (int y = first[1]; y <= last[1]; ++y) {
                for (int x = first[0]; x <= last[0]; ++x)
                    function(GridPoint{x, y, z});
            }
        }
    }

    static GridPoint CornerOf(const GridPoint& cell, int corner)
    {
        // The bits of the corner number are the steps along x, y and z: corner 5 is one step along
        // x and one along z.
        return {cell[0] + (corner & 1), cell[1] + (corner >> 1 & 1), cell[2] + (corner >> 2)};
    }

    int IndexOf(const GridPoint& point) const
    {
        return (point[2] * (m_cells[1] + 1) + point[1]) * (m_cells[0] + 1) + point[0];
    }

    Vector3 PlaceOf(const GridPoint& point) const
    {
        return m_origin + Vector3(point[0], point[1], point[2]) * m_cellSize;
    }

    GridPoint GridPointBelow(const Vector3& place) const
    {
        GridPoint point;
        // Clamping keeps components that reach out of the box, as those of negative strength may,
        // within the field's indices. It also leaves nothing negative, so the cast rounds down.
        for (int axis = 0; axis < 3; ++axis)
            point[axis] = static_cast<int>(std::clamp<double>((place - m_origin)[axis] / m_cellSize, 0, m_cells[axis]));
        return point;
    }

    void AddField(const BlobComponent& component)
    {
        ForPoints(GridPointBelow(LowCorner(component)), GridPointBelow(HighCorner(component)),
                  [&](const GridPoint& point) {
                      const double nearness = Nearness(component, OffsetFrom(component, PlaceOf(point)));
                      // Half a radius away the nearness is 1 - 0.25 = 0.75, so a strength of 1
                      // adds 0.5625. Negative strengths take away.
                      m_field[IndexOf(point)] += component.strength * Square(nearness);
                  });
    }

    void AddCell(const GridPoint& cell)
    {
        unsigned insideCorners = 0;
        // A corner exactly at the threshold counts as outside.
        for (int corner = 0; corner < 8; ++corner)
            insideCorners |= unsigned{m_field[IndexOf(CornerOf(cell, corner))] > m_threshold} << corner;
        for (const CellTriangle& triangle : GetCellTriangles(insideCorners)) {
            const int a = VertexOn(cell, triangle[0]);
            const int b = VertexOn(cell, triangle[1]);
            const int c = VertexOn(cell, triangle[2]);
            WireFace& face = m_mesh.AddFace(a, b, c);
            // Vertices and normals are added in pairs, so one index serves for both.
            face.normals = face.vertices;
        }
    }

    int VertexOn(const GridPoint& cell, const CellEdge& edge)
    {
        const GridPoint from = CornerOf(cell, edge.corner);
        // The key is the edge's first corner and its axis, three keys to a corner. A neighbouring
        // cell that names the same grid edge gets the same key, and with it the vertex already
        // made.
        const auto [entry, isNew] =
            m_vertices.try_emplace(IndexOf(from) * 3 + edge.axis, static_cast<int>(m_mesh.vertices.size()));
        if (isNew) {
            const GridPoint to = CornerOf(from, 1 << edge.axis);
            const double rise = m_field[IndexOf(to)] - m_field[IndexOf(from)];
            const Vector3 along = PlaceOf(to) - PlaceOf(from);
            // The field is taken as linear along the edge: from 0.2 to 0.8 with a threshold of
            // 0.5, the vertex lies halfway. The two ends must be on different sides of the
            // threshold, or `rise` could be 0.
            const Vector3 place = PlaceOf(from) + along * ((m_threshold - m_field[IndexOf(from)]) / rise);
            const Vector3 downhill = DownhillAt(place);
            m_mesh.vertices.push_back(place);
            // Where the components' slopes cancel out, the normal follows the edge towards its
            // lower end.
            m_mesh.normals.push_back((downhill == Vector3() ? along * -Sign(rise) : downhill).Normalized());
        }
        return entry->second;
    }

    /// Against the gradient of the field.
    Vector3 DownhillAt(const Vector3& place) const
    {
        Vector3 sum;
        for (const BlobComponent& component : m_components) {
            const Vector3 offset = OffsetFrom(component, place);
            // The derivative of the squared nearness, without its constant factor of 4, which
            // normalizing makes irrelevant.
            sum += offset * (component.strength * Nearness(component, offset) / Square(component.radius));
        }
        return sum;
    }

    const std::vector<BlobComponent>& m_components;
    double m_threshold;
    Vector3 m_origin;
    double m_cellSize;
    GridPoint m_cells;
    std::vector<double> m_field;             // at the corners of the cells
    std::unordered_map<int, int> m_vertices; // by the grid edge they lie on
    MeshData m_mesh;
};

} // namespace

MeshData MakeBlobSurface(const std::vector<BlobComponent>& components, double threshold, int resolution)
{
    Vector3 min, max;
    ResetBounds(min, max);
    for (const BlobComponent& component : components) {
        // Components of negative strength only take away, so there is no surface beyond the
        // others' reach.
        if (component.strength > 0.0) {
            min = ComponentMin(min, LowCorner(component));
            max = ComponentMax(max, HighCorner(component));
        }
    }
    const Vector3 margin = (max - min) * kMargin;
    const Vector3 size = max - min + margin * 2.0;
    // The resolution is the number of cells along the longest side, within the limits. A longest
    // side of 1 becomes 1.04 with its margins, and at resolution 52 the cells measure 0.02.
    const double cellSize = std::max({size.x, size.y, size.z}) / std::clamp(resolution, kFewestCells, kMostCells);
    // Catches a box that is empty, flat or not finite, as when no component has a positive
    // strength, before the grid's size is worked out from it.
    if (!std::isnormal(cellSize) || std::min({size.x, size.y, size.z}) <= 0.0)
        return {};
    return Polygonizer(components, threshold, min - margin, size, cellSize).Run();
}

} // namespace zelto
