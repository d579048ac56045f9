#pragma once

#include "renderer/math/Random.h"
#include "renderer/math/RtMatrix.h"
#include "renderer/scene/DepthBuffer.h"
#include "renderer/scene/PictureFrame.h"
#include "renderer/scene/RenderSettings.h"
#include "renderer/scene/TraceCounters.h"
#include "renderer/support/Item.h"
#include "renderer/vextral2.h"

#include <memory>

namespace vextral {

struct PolygonSetup;
struct ScanBuffers;

enum class RenderMode { Outline, ZBuffer, ScanLine, RayTrace };

/// With any of these, shading sends further rays.
constexpr int kFlagsWithRays = RENDER_SHADOWS | RENDER_REFLECT | RENDER_REFRACT;

/// A camera with the picture that it takes. What is derived from the settings follows at the next SetupView.
class Viewpoint final : public Item {
public:
    Viewpoint();
    Viewpoint(const Viewpoint&) = delete;
    ~Viewpoint() override;

    /// Readies the view for a render. False when its settings describe no picture.
    bool SetupView(const RenderSettings& sceneSettings, RenderMode renderMode, int renderFlags);
    /// For collecting polygons, whatever the settings describe. The last picture, with its depths, stays as it is.
    void SetupCollecting();

    bool IsPerspective() const { return view_type == VIEW_PERSPECTIVE; }
    /// Half the height of the image plane, which lies one unit before the eye in a perspective view.
    double HalfHeight() const { return IsPerspective() ? std::tan(angle) : scale; }

    const RtVector& Right() const { return m_frame.right; }
    const RtVector& Direction() const { return m_frame.direction; }

    // Set by the caller.
    int view_type = VIEW_PERSPECTIVE;
    RtVector location{0, 0, -1};
    RtVector interest;
    RtVector up{0, 1, 0};   ///< SetupView makes it a unit vector at right angles to the direction
    double angle = kPi / 4; ///< half the vertical field
    double aspect = 1;
    double scale = 10;
    double hither = 0.0001f;
    double yon = kFarAway;
    double aperture = 0;
    double focal_distance = 1; ///< SetupView makes it the distance to the interest
    int blur_samples = 4;
    int width = 256;
    int height = 256;
    int scanline_depth = 5;
    float volume_resolution = 1;
    int volume_min_steps = 3;
    int volume_max_steps = 50;

    // Of the last SetupView and the render after it.
    RenderSettings settings;
    RenderMode mode = RenderMode::ZBuffer;
    int flags = RENDER_SMOOTH | RENDER_PHONG;
    PictureFrame picture;
    DepthBuffer zbuffer;
    std::unique_ptr<PolygonSetup> setup;       ///< until the clean-up or the next set-up
    std::unique_ptr<ScanBuffers> scan_buffers; ///< null until the first use
    TraceCounters counters;
    Random point_random; ///< jitters area lights from one ShadePoint call to the next

private:
    struct Frame {
        RtVector sight, direction, right, up;
    };

    void UpdateFrame();
    ViewProjection MakeProjection() const;
    /// See PictureFrame.
    bool KeepsDistances() const;
    bool DescribesPicture() const;

    Frame m_frame;
};

} // namespace vextral
