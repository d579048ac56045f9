#include "views/paint/PaneArea.h"

#include "foundation/IntRect.h"
#include "views/paint/PaintList.h"
#include "views/paint/WireGeometry.h"
#include "views/projection/PaneProjection.h"

#include <cmath>

namespace zelto {
namespace {

/// Lines and points have a width.
constexpr double kMargin = 8.0;
/// Several steps of rounding to 24 bits.
constexpr double kBlur = 1e-6;

Vector3 Absolute(const Vector3& v)
{
    return {std::abs(v.x), std::abs(v.y), std::abs(v.z)};
}

} // namespace

PaneArea::PaneArea(const PaneProjection& pane, const IntRect& pixels)
{
    const Matrix4 worldToClip = pane.GetWorldToClip();
    // Inside, the clip coordinate x lies between the edges times w, and likewise y.
    const auto makeSide = [&](int axis, double direction, double edge) {
        const auto coefficient = [&](int row) {
            return direction * (worldToClip[row][axis] - edge * worldToClip[row][3]);
        };
        const auto blur = [&](int row) {
            return kBlur * (std::abs(worldToClip[row][axis]) + std::abs(edge * worldToClip[row][3]));
        };
        return Side{
            {coefficient(0), coefficient(1), coefficient(2)}, coefficient(3), {blur(0), blur(1), blur(2)}, blur(3)};
    };
    const auto across = [&](double pixel) { return 2.0 * pixel / pane.width - 1.0; };
    const auto upwards = [&](double pixel) { return 1.0 - 2.0 * pixel / pane.height; };
    m_sides = {makeSide(0, 1.0, across(pixels.left - kMargin)), makeSide(0, -1.0, across(pixels.right + kMargin)),
               makeSide(1, 1.0, upwards(pixels.bottom + kMargin)), makeSide(1, -1.0, upwards(pixels.top - kMargin))};
}

bool PaneArea::Misses(const PaintItem& item) const
{
    if (item.shape == PaintShape::Normals) // which reach out of the box
        return false;
    // Half the size of the box, and how large the numbers are that its corners are computed from.
    Vector3 centre, half, size;
    for (int axis = 0; axis < 3; ++axis) {
        const auto& column = item.instance.columns[axis];
        centre[axis] = column[3];
        size[axis] = std::abs(column[3]);
        for (int row = 0; row < 3; ++row) {
            const double low = item.geometry->min[row], high = item.geometry->max[row];
            centre[axis] += column[row] * (low + high) / 2.0;
            half[axis] += std::abs(column[row]) * (high - low) / 2.0;
            size[axis] += std::abs(column[row]) * std::max(std::abs(low), std::abs(high));
        }
    }
    // With a boundless box these are no numbers, and it is not left out.
    return std::ranges::any_of(m_sides, [&](const Side& side) {
        return side.offset + DotProduct(side.inwards, centre) + DotProduct(Absolute(side.inwards), half) +
                   DotProduct(side.blur, size) + side.leastBlur <
               0.0;
    });
}

} // namespace zelto
