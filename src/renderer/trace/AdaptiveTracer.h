#pragma once

#include "renderer/trace/ImagePlane.h"
#include "renderer/trace/RowTracer.h"

#include <condition_variable>
#include <mutex>
#include <vector>

namespace vextral {

/// Anti-aliasing: samples the corners of the pixels, and more where they differ.
///
/// Row r traces corner row r, which it reports as a preview of pixel row r, and then finishes pixel row r - 1.
class AdaptiveTracer final : public RowTracer {
public:
    explicit AdaptiveTracer(const Viewpoint& view) : m_view(view), m_plane(view) {}

    int RowCount() const override;
    void ExpectRowsAtOnce(int count) override;
    void TraceRow(RayContext& context, int row, ReportSink& sink) override;
    void GiveUp() override;

private:
    struct CornerRow {
        std::vector<RtColor> colors;
        int done = -1; ///< the row whose colors these are, once it has ended
    };

    struct Square {
        double column, row, side;
        RtColor topLeft, topRight, bottomLeft, bottomRight;
    };

    CornerRow& Corners(int row) { return m_corners[size_t(row) % m_corners.size()]; }
    bool TraceCorners(RayContext& context, int row, ReportSink& sink);
    void FinishPixels(RayContext& context, int row, ReportSink& sink);
    RtColor SubdividePixel(RayContext& context, const Square& square, int depth) const;
    void Publish(int row);
    /// False when the picture was given up.
    bool WaitForCorners(int row);

    const Viewpoint& m_view;
    ImagePlane m_plane;
    std::vector<CornerRow> m_corners;
    std::mutex m_mutex; ///< guards each row's `done`, and m_givenUp
    std::condition_variable m_published;
    bool m_givenUp = false;
};

} // namespace vextral
