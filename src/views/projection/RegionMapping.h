#pragma once

namespace zelto {

struct IntRect;
struct PaneProjection;
struct RenderRegion;

/// The render region in the pixels of a perspective pane; all 0 when it is the whole picture.
IntRect RegionToPixels(const RenderRegion& region, const PaneProjection& pane);
/// The region of a rectangle drawn in that pane. One that covers nothing of the picture gives the whole picture.
RenderRegion PixelsToRegion(const IntRect& rectangle, const PaneProjection& pane);

} // namespace zelto
