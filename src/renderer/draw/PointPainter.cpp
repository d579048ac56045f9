#include "renderer/draw/PointPainter.h"

#include "renderer/scene/Viewpoint.h"

#include <algorithm>
#include <cstring>

namespace vextral {
namespace {

/// A dot's place along one axis, to an eighth of a pixel.
struct DotPlace {
    int pixel;
    double center; ///< within that pixel

    explicit DotPlace(double coordinate) : pixel(int(std::floor(coordinate)))
    {
        const double fraction = coordinate - pixel;
        const auto snap = [](double share) { return (std::trunc(8 * share) + 0.5) / 8; };
        center = fraction > 0.5 ? 1 - snap(1 - fraction) : snap(fraction);
    }
};

/// How much of the unit square from (left, top) a disc around the origin covers, 0 to 255.
int Coverage(double left, double top, double radius)
{
    constexpr int kSlices = 64;
    double area = 0;
    for (int slice = 0; slice < kSlices; ++slice) {
        const double x = left + (slice + 0.5) / kSlices;
        if (std::fabs(x) >= radius)
            continue;
        const double halfChord = std::sqrt(radius * radius - x * x);
        area += std::max(0.0, std::min(top + 1, halfChord) - std::max(top, -halfChord));
    }
    return int(std::lround(255 * area / kSlices));
}

} // namespace

PixelRecord OverlayRecord(const RtColor& color, double depth)
{
    PixelRecord record;
    std::memset(&record, 0, sizeof record);
    color.ToArray(record.rgba);
    record.distance = float(depth);
    record.kind = PIXEL_BACKGROUND;
    return record;
}

std::optional<RtVector> PointPainter::Project(const RtVector& point) const
{
    const RtMatrix& projection = m_view.picture.projection.matrix;
    const double w = HomogeneousW(projection, point);
    const RtVector mapped = projection.MapPoint(point);
    const RtVector place{mapped.x / w, mapped.y / w, mapped.z};
    if (w > 0 && place.z >= 0 && std::fabs(place.x) < kFarAway && std::fabs(place.y) < kFarAway)
        return place;
    return std::nullopt;
}

void PointPainter::Plot(int column, int row, double depth, const RtColor& color) const
{
    if (!m_pixel || !m_view.zbuffer.Contains(column, row))
        return;
    depth = m_view.picture.StoredDepth(column, row, depth);
    if (m_view.zbuffer.At(column, row) <= depth)
        return;
    const PixelRecord record = OverlayRecord(color, depth);
    m_pixel(column, row, &record, m_userData);
}

void PointPainter::DrawPoint(const RtVector& point, const RtColor& color) const
{
    if (const auto place = Project(point))
        Plot(int(place->x), int(place->y), place->z, color);
}

void PointPainter::DrawFatPoint(const RtVector& point, double size, const RtColor& color) const
{
    const auto place = Project(point);
    if (!place)
        return;
    const int reach = size > 1 ? int(std::ceil(std::min(size, kLargestSize))) : 1;
    const double radius = (2 * reach + 1) / 4.0;
    const DotPlace x(place->x), y(place->y);
    for (int j = -reach; j <= reach; ++j)
        for (int i = -reach; i <= reach; ++i)
            if (const int coverage = Coverage(i - x.center, j - y.center, radius))
                Plot(x.pixel + i, y.pixel + j, place->z, {color.r, color.g, color.b, color.a * float(coverage) / 255});
}

} // namespace vextral
