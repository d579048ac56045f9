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

    /// For each row the segments that cross it. Of two at one depth, the earlier stays in front.
    std::vector<std::vector<const FiledSegment*>> ActiveSegmentsByRow() const;
    /// True to stop.
    bool Deliver(int column, int row, const PixelRecord& record, float depth);
    /// Room for vertices that never moves.
    const ScreenVertex* Keep(ScreenPolygon polygon);

    const bool m_callsBack;
    std::vector<std::vector<ScreenVertex>> m_vertexBlocks;
    std::vector<std::vector<FiledSegment>> m_segmentBuckets; ///< by the row in which they start
};

} // namespace vextral
