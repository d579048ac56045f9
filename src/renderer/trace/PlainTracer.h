#pragma once

#include "renderer/trace/ImagePlane.h"
#include "renderer/trace/RowTracer.h"

namespace vextral {

/// One sample for each pixel, at its top left corner.
class PlainTracer final : public RowTracer {
public:
    explicit PlainTracer(const Viewpoint& view) : m_view(view), m_plane(view) {}

    int RowCount() const override;
    void TraceRow(RayContext& context, int row, ReportSink& sink) override;

private:
    const Viewpoint& m_view;
    ImagePlane m_plane;
};

} // namespace vextral
