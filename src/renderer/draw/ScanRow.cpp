#include "renderer/draw/ScanRow.h"

#include <utility>

namespace vextral {
namespace {

template <Shading shading>
SurfaceValues ValuesAt(const ScanSpan& span, int column)
{
    const double t = span.PlaceOf(column);
    const auto [left, right] = span.Ends<shading>();
    return Scaled(Mix<shading>(left, right, t), span.WAt(t));
}

} // namespace

ScanRow::ScanRow(const PolygonShader& shader, const VertexStore& vertices, Shading shading, int width, int layerCount)
    : m_shader(shader), m_vertices(&vertices), m_shading(shading), m_width(width), m_layerCount(layerCount)
{
}

bool ScanRow::Render(int row, std::span<const FiledSegment* const> segments, const PixelSink& sink)
{
    m_work = {};
    if (segments.empty())
        return false;
    m_samples.resize(size_t(m_width) * m_layerCount);
    m_sampleCounts.assign(m_width, 0);
    for (const FiledSegment* segment : segments)
        FillDepthLayers(*segment, row);

    RayContext& context = m_shader.Context();
    context.counters = {};
    for (LightState& light : context.lights)
        light.occluders = {};
    const bool stopped = m_shading == Shading::Flat      ? ResolveScanRow<Shading::Flat>(row, sink)
                         : m_shading == Shading::Gouraud ? ResolveScanRow<Shading::Gouraud>(row, sink)
                                                         : ResolveScanRow<Shading::Phong>(row, sink);
    m_work = context.counters;
    return stopped;
}

/// Of shapes in one place the one that is drawn last shows, as in the Z-buffer.
bool ScanRow::LiesBehind(const DepthSample& sample, double depth, const FiledSegment& segment)
{
    return sample.depth > depth || (sample.depth == depth && sample.segment->first_vertex < segment.first_vertex);
}

ScanSpan ScanRow::SpanOf(const FiledSegment& segment, int row) const
{
    const auto vertex = [&](int corner) { return &(*m_vertices)[segment.corners[corner]]; };
    return {{vertex(0), vertex(1)}, {vertex(2), vertex(3)}, row, m_width};
}

void ScanRow::FillDepthLayers(const FiledSegment& segment, int row)
{
    const ScanSpan span = SpanOf(segment, row);
    const bool isCut = segment.shape->is_cut && m_shading != Shading::Flat;
    for (int column = span.First(); column < span.End(); ++column) {
        const double t = span.PlaceOf(column), depth = span.DepthAt(t, span.WAt(t));
        DepthSample* const samples = &m_samples[size_t(column) * m_layerCount];
        int& count = m_sampleCounts[column];
        int layer = count;
        while (layer > 0 && LiesBehind(samples[layer - 1], depth, segment))
            --layer;
        if (layer == m_layerCount ||
            (isCut && segment.shape->Rejects(ValuesAt<Shading::Phong>(span, column).world_point)))
            continue;
        count = std::min(count + 1, m_layerCount);
        for (int i = count - 1; i > layer; --i)
            samples[i] = samples[i - 1];
        samples[layer] = {depth, &segment};
    }
}

template <Shading shading>
bool ScanRow::ResolveScanRow(int row, const PixelSink& sink)
{
    PixelRecord front, behind;
    for (int column = 0; column < m_width; ++column) {
        const int count = m_sampleCounts[column];
        if (count == 0)
            continue;
        m_shader.Context().light_random = Random::ForIndex(uint32_t(row) * uint32_t(m_width) + uint32_t(column));
        const DepthSample* const samples = &m_samples[size_t(column) * m_layerCount];
        ShadeLayerSample<shading>(samples[0], column, row, front);
        float covered = front.rgba[3];
        for (int layer = 1; layer < count && covered < Prim::kOpaqueAlpha; ++layer) {
            ShadeLayerSample<shading>(samples[layer], column, row, behind);
            for (int channel = 0; channel < 3; ++channel)
                front.rgba[channel] += (1 - covered) * behind.rgba[channel];
            covered += (1 - covered) * behind.rgba[3];
        }
        m_shader.ApplyFog(front);
        if (sink(column, front, shading == Shading::Phong ? front.distance : float(samples[0].depth)))
            return true;
    }
    return false;
}

template <Shading shading>
void ScanRow::ShadeLayerSample(const DepthSample& sample, int column, int row, PixelRecord& record)
{
    constexpr auto kTurn = PolygonShader::TextureTurn::AfterImage;
    const ShapeTraits* shape = sample.segment->shape;
    if constexpr (shading == Shading::Flat) {
        m_shader.ShadePixel<shading>(*shape, (*m_vertices)[sample.segment->first_vertex].values, sample.depth, kTurn,
                                     record);
    } else {
        const SurfaceValues values = ValuesAt<shading>(SpanOf(*sample.segment, row), column);
        const bool fromEye = shading == Shading::Phong || shape->is_member;
        m_shader.ShadePixel<shading>(
            *shape, values, fromEye ? m_shader.DistanceFromEye(values.world_point) : sample.depth, kTurn, record);
    }
}

} // namespace vextral
