#pragma once

#include "renderer/draw/ScanRow.h"
#include "renderer/draw/ScreenTarget.h"

namespace vextral {

/// Keeps all polygons, and then draws the picture row by row.
class ScanlineTarget final : public ScreenTarget {
public:
    ScanlineTarget(Scene& scene, Viewpoint& view, const RenderCallbacks& callbacks);

    /// Shades on all cores, unless the scene calls back. Pixels are reported in reading order, on this thread.
    void ScanlineRender();

private:
    bool Rasterize(const ShapeTraits& shape, ScreenPolygon polygon) override;

    /// For each row the segments that cross it.
    std::vector<std::vector<const FiledSegment*>> ActiveSegmentsByRow() const;
    /// True to stop.
    bool Deliver(int column, int row, const PixelRecord& record, float depth);
    /// The vertex's number. Polygons that share a vertex share its place.
    uint32_t Keep(const ShapeTraits& shape, const ScreenVertex& vertex);

    const bool m_callsBack;
    ScanBuffers& m_buffers;
    std::vector<uint32_t> m_numbers; ///< of the polygon at hand
};

} // namespace vextral
