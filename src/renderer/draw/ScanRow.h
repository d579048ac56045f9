#pragma once

#include "renderer/draw/PolygonShader.h"
#include "renderer/draw/ScanBuffers.h"

#include <functional>

namespace vextral {

/// Renders rows for the scan-line renderer: keeps the nearest few surfaces of each pixel, and lays them over each
/// other. What a row gives depends on nothing but its number and its segments.
class ScanRow {
public:
    /// `depth` is for the depth buffer. Answers true to stop.
    using PixelSink = std::function<bool(int column, const PixelRecord& record, float depth)>;

    ScanRow(const PolygonShader& shader, const VertexStore& vertices, Shading shading, int width, int layerCount);

    /// True when the sink stopped it.
    bool Render(int row, std::span<const FiledSegment* const> segments, const PixelSink& sink);
    /// The rays of the last row.
    const PixelCounters& Work() const { return m_work; }

private:
    struct DepthSample {
        double depth;
        const FiledSegment* segment;
    };

    static bool LiesBehind(const DepthSample& sample, double depth, const FiledSegment& segment);
    ScanSpan SpanOf(const FiledSegment& segment, int row) const;
    void FillDepthLayers(const FiledSegment& segment, int row);
    template <Shading shading>
    bool ResolveScanRow(int row, const PixelSink& sink);
    template <Shading shading>
    void ShadeLayerSample(const DepthSample& sample, int column, int row, PixelRecord& record);

    PolygonShader m_shader;
    const VertexStore* m_vertices;
    Shading m_shading;
    int m_width, m_layerCount;
    std::vector<DepthSample> m_samples; ///< m_layerCount for each pixel, the nearest first
    std::vector<int> m_sampleCounts;
    PixelCounters m_work;
};

} // namespace vextral
