/*
 * Wraps a grid of heights round a centre as triangles, and answers for their bounds, normals and
 * texture coordinates. The angle tables give each row and column its direction, which
 * SurfacePoint() scales by the sample's radius. Setting a range replaces a table and then reports
 * the change, because the boxes of sunken cells are built from such points. A hit carries its
 * column, row and triangle half, from which NormalAt() rebuilds the triangle.
 */
#include "renderer/fields/SphericalHeightFieldPrim.h"

#include "renderer/math/PolarCoordinates.h"
#include "renderer/meshes/TriBagTriangle.h"
#include "renderer/tree/BoxTree.h"

namespace vextral {
namespace {

double Clamped(double angle, double low, double high)
{
    return std::fmin(std::fmax(angle, low), high);
}

} // namespace

// Both ends are among the points: 5 of them over a full turn lie at 0, 90, 180, 270 and again 0
// degrees.
AngleSteps::AngleSteps(double from, double to, int count) : first(from), step((to - from) / (count - 1))
{
    points.reserve(count);
    for (int i = 0; i < count; ++i) {
        // A full turn ends exactly where it began, so that the seam closes.
        const double angle = i < count - 1 ? first + i * step : to - from == 2 * kPi ? from : to;
        points.push_back({std::cos(angle), std::sin(angle)});
    }
}

SphericalHeightFieldPrim::SphericalHeightFieldPrim(HeightSamples samples, double baseRadius, double radiusScale)
    : HeightFieldPrim(std::move(samples), Unmeasured{}), m_baseRadius(baseRadius), m_radiusScale(radiusScale),
      m_latitudes(-kPi / 2, kPi / 2, Samples().GetLength()), m_longitudes(0, 2 * kPi, Samples().GetWidth())
{
    // Measure() is virtual and reads the members above, so it has to wait until they are
    // initialised.
    MeasureForNow();
}

void SphericalHeightFieldPrim::SetLatitudeRange(double low, double high)
{
    constexpr double kLowest = -kPi / 2 + 1e-8;
    m_latitudes = {Clamped(low, kLowest, kPi / 2), Clamped(high, kLowest, kPi / 2), Samples().GetLength()};
    SharedDataChanged();
}

void SphericalHeightFieldPrim::SetLongitudeRange(double low, double high)
{
    m_longitudes = {Clamped(low, 0, 2 * kPi), Clamped(high, 0, 2 * kPi), Samples().GetWidth()};
    SharedDataChanged();
}

BoundingBox SphericalHeightFieldPrim::Measure()
{
    const HeightRange heights = RangeOfCells(Samples(), {0, Samples().GetWidth() - 1, 0, Samples().GetLength() - 1});
    const double first = RadiusOf(heights.low), last = RadiusOf(heights.high);
    // A negative scale swaps the ends: with base 10 and scale -2, heights 0 to 3 give radii 10 and
    // 4, kept as 4 to 10. Radii that are not finite leave the range empty.
    m_radii = std::isfinite(first + last) ? HeightRange{std::min(first, last), std::max(first, last)} : HeightRange{};
    m_sunkenCells = m_radii.low < 0 ? FindSunkenCells() : nullptr;
    return m_radii.IsEmpty() ? BoundingBox::Nowhere() : BoundingBox::Cube({}, std::max(-m_radii.low, m_radii.high));
}

HeightRange SphericalHeightFieldPrim::RadiiOfCell(GridPoint cell) const
{
    HeightRange radii;
    for (int corner = 0; corner < 4; ++corner) {
        const double radius = RadiusOf(Samples().Sample(cell.row + corner / 2, cell.column + corner % 2));
        radii.Add({radius, radius});
    }
    return radii;
}

std::shared_ptr<const BoxTree> SphericalHeightFieldPrim::FindSunkenCells() const
{
    std::vector<TreeLeaf> leaves;
    for (int row = 0; row + 1 < Samples().GetLength(); ++row) {
        for (int column = 0; column + 1 < Samples().GetWidth(); ++column) {
            // The pyramid walk takes only cells whose lowest radius is not negative, so this test
            // must stay its exact opposite, or cells are missed or tried twice.
            if (RadiiOfCell({column, row}).low >= 0)
                continue;
            BoundingBox box = BoundingBox::Nowhere();
            for (int corner = 0; corner < 4; ++corner)
                box = UniteBoxes(box, {SurfacePoint({column + corner % 2, row + corner / 2}), {}});
            // The search unpacks the cell number again: with width 5, row 2 and column 3 make 13,
            // and 13 / 5 and 13 % 5 give them back.
            if (FloatBox::CanHold(box))
                leaves.push_back({FloatBox::Around(box.Widened(2 * TriBagTriangle::kOverlap * box.size.Length())),
                                  uint32_t(row) * uint32_t(Samples().GetWidth()) + uint32_t(column)});
        }
    }
    return std::make_shared<const BoxTree>(std::move(leaves));
}

RtVector SphericalHeightFieldPrim::SurfacePoint(GridPoint point) const
{
    const CirclePoint &latitude = m_latitudes.points[point.row], &longitude = m_longitudes.points[point.column];
    return RtVector{latitude.cos * longitude.cos, latitude.sin, latitude.cos * longitude.sin} *
           RadiusOf(Samples().Sample(point.row, point.column));
}

RtVector SphericalHeightFieldPrim::TriangleNormal(GridPoint a, GridPoint b, GridPoint c) const
{
    const RtVector origin = SurfacePoint(a);
    return (SurfacePoint(b) - origin).Cross(SurfacePoint(c) - origin);
}

std::array<HeightFieldPrim::GridPoint, 3> SphericalHeightFieldPrim::CellTriangle(GridPoint cell, int half)
{
    // The halves share the diagonal from the next column to the next row. With rising angles and
    // positive radii, this order of corners turns both normals away from the centre.
    return {{{cell.column + half, cell.row}, {cell.column, cell.row + 1}, {cell.column + 1, cell.row + half}}};
}

RtVector SphericalHeightFieldPrim::NormalAt(const HitRecord& hit) const
{
    const auto [a, b, c] = CellTriangle({int(hit.detail.u), int(hit.detail.v)}, hit.detail.index);
    const RtVector face = TriangleNormal(a, b, c).Normalized();
    if (!IsSmooth())
        return ToWorldNormal(face);
    // A ray from the hit point along the face normal meets the triangle at that very point, which
    // yields the weights for the blend.
    TriangleHit place{};
    TriBagTriangle(SurfacePoint(a), SurfacePoint(b), SurfacePoint(c), 0).Intersect({hit.local_point, face}, 0, place);
    return ToWorldNormal(place.Blend(VertexNormal(a), VertexNormal(b), VertexNormal(c)).Normalized());
}

RtVector SphericalHeightFieldPrim::UvAt(const HitRecord& hit) const
{
    const RtVector spherical = CartesianToSpherical(ToWorldPoint(hit.local_point));
    // A longitude of -90 degrees gives -0.25, which becomes 0.75.
    const double u = spherical.x / (2 * kPi);
    return {u < 0 ? u + 1 : u, spherical.y / kPi + 0.5, 0};
}

bool SphericalHeightFieldPrim::Tesselate(PolygonTarget& target, int) const
{
    return EmitWhole(target);
}

} // namespace vextral
