#pragma once

#include <optional>

namespace zelto {

class CZeltoDoc;
struct PaneProjection;
struct ViewSettings;

enum class ClippingPlane { Near, Far };

/// Sets the plane, and keeps it a little on its own side of the other.
void SetClipping(ViewSettings& settings, ClippingPlane plane, double distance);

/// Where the plane leaves all objects in sight, with room to spare; nothing for an empty scene, a UV pane, or a
/// perspective pane without a camera.
std::optional<double> ClippingForScene(const CZeltoDoc& document, const PaneProjection& projection,
                                       ClippingPlane plane);

} // namespace zelto
