/*
 * Converts a render region between shares of the camera's picture and pixels of the pane. Both
 * directions use the same picture frame from the pane, and both flip the vertical axis, as regions
 * count upwards and pixels downwards. A default region and an empty rectangle stand for each
 * other.
 */
#include "views/projection/RegionMapping.h"

#include "model/CZeltoDoc.h"
#include "views/projection/PaneProjection.h"

#include <algorithm>

namespace zelto {
namespace {

constexpr int kWhole = RenderRegion::kFull;

} // namespace

IntRect RegionToPixels(const RenderRegion& region, const PaneProjection& pane)
{
    if (region == RenderRegion{})
        return {};
    const IntRect frame = pane.GetCameraPictureExtent();
    const auto x = [&](int share) { return frame.left + share * (frame.right - frame.left) / kWhole; };
    const auto y = [&](int share) { return frame.top + (kWhole - share) * (frame.bottom - frame.top) / kWhole; };
    return {x(region.left), y(region.top), x(region.right), y(region.bottom)};
}

RenderRegion PixelsToRegion(const IntRect& rectangle, const PaneProjection& pane)
{
    const auto share = [](int pixel, int from, int to) {
        // Parts outside the picture are cut off. The lower bound of 1 avoids a division by 0 for
        // an empty frame.
        return (std::clamp(pixel, from, to) - from) * kWhole / std::max(to - from, 1);
    };
    const IntRect frame = pane.GetCameraPictureExtent();
    RenderRegion region;
    region.left = share(rectangle.left, frame.left, frame.right);
    region.right = share(rectangle.right, frame.left, frame.right);
    region.top = kWhole - share(rectangle.top, frame.top, frame.bottom);
    region.bottom = kWhole - share(rectangle.bottom, frame.top, frame.bottom);
    // A rectangle wholly outside the frame collapses to equal shares and so ends as the default
    // region.
    return region.left < region.right && region.bottom < region.top ? region : RenderRegion{};
}

} // namespace zelto
