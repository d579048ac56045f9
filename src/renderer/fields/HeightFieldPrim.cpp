#include "renderer/fields/HeightFieldPrim.h"

#include <algorithm>
#include <utility>

namespace vextral {

HeightFieldPrim::HeightFieldPrim(HeightSamples samples) : HeightFieldPrim(std::move(samples), Unmeasured{})
{
    MeasureForNow();
}

HeightFieldPrim::HeightFieldPrim(HeightSamples samples, Unmeasured)
    : Prim(kShapeFlags), m_samples(*this, std::move(samples))
{
    u_steps = Samples().GetWidth();
    v_steps = Samples().GetLength();
}

HeightFieldPrim::HeightFieldPrim(const HeightFieldPrim& other) : Prim(other), m_samples(*this, other.m_samples) {}

void HeightFieldPrim::MeasureForNow()
{
    UpdateBounds();
    SharedDataChanged();
}

void HeightFieldPrim::SharedDataChanged()
{
    m_boundsValid = false;
    m_levels.reset();
}

void HeightFieldPrim::SetChunkSize(int cells)
{
    if (cells >= 2 && cells != m_chunk) {
        m_chunk = cells;
        SetBlockBounds({});
    }
}

void HeightFieldPrim::SetBlockBounds(const BlockGrids& grids)
{
    const int blockRows = std::max(Samples().GetLength() - 2, 0) / m_chunk + 1;
    const auto isGrid = [&](const float* const* rows) {
        return rows && std::count(rows, rows + blockRows, nullptr) == 0;
    };
    m_givenGrids = !Samples().IsEmpty() && isGrid(grids.min_rows) && isGrid(grids.max_rows) ? grids : BlockGrids{};
    SharedDataChanged();
}

void HeightFieldPrim::UpdateBounds()
{
    if (!m_boundsValid && !Samples().IsEmpty())
        m_localBox = Measure();
    m_boundsValid = true;
    SetLocalBounds(m_localBox);
}

BoundingBox HeightFieldPrim::Measure()
{
    const auto [low, high] = m_levels.emplace(Samples(), m_chunk, m_givenGrids).Range();
    if (!(low <= high))
        return BoundingBox::Nowhere();
    return BoundingBox::Between({0, low - EPSILON, 0},
                                {Samples().GetWidth() - 1.0, high + EPSILON, Samples().GetLength() - 1.0});
}

RtVector HeightFieldPrim::SurfacePoint(GridPoint point) const
{
    return {double(point.column), Samples().Sample(point.row, point.column), double(point.row)};
}

RtVector HeightFieldPrim::TriangleNormal(GridPoint a, GridPoint b, GridPoint c) const
{
    const RtVector origin = SurfacePoint(a);
    return (SurfacePoint(b) - origin).Cross(SurfacePoint(c) - origin).Normalized();
}

void HeightFieldPrim::Smooth()
{
    const int width = Samples().GetWidth(), length = Samples().GetLength();
    std::vector<RtVectorF> normals;
    normals.reserve(size_t(width) * length);
    std::vector<RtVector> sums(width), nextSums(width);
    for (int row = 0; row < length; ++row) {
        for (int column = 0; row + 1 < length && column + 1 < width; ++column) {
            // The cell is split along the other diagonal here than for rays and polygons.
            const GridPoint near{column, row}, far{column + 1, row + 1};
            RtVector left = TriangleNormal(near, {column, row + 1}, far);
            RtVector right = TriangleNormal(near, far, {column + 1, row});
            for (RtVector* normal : {&left, &right})
                if (!normal->IsFinite())
                    *normal = {};
            sums[column] += left + right;
            sums[column + 1] += right;
            nextSums[column] += left;
            nextSums[column + 1] += left + right;
        }
        for (RtVector& sum : sums)
            normals.push_back(RtVectorF::Rounded(std::exchange(sum, {}).Normalized()));
        sums.swap(nextSums);
    }
    m_normals = std::move(normals);
}

RtVector HeightFieldPrim::VertexNormal(GridPoint point) const
{
    return m_normals[size_t(point.row) * Samples().GetWidth() + point.column];
}

} // namespace vextral
