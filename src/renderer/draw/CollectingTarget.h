#pragma once

#include "renderer/draw/SurfacePolygon.h"
#include "renderer/scene/RenderCallbacks.h"

#include <cmath>

namespace vextral {

/// Hands polygons to the caller as they are.
class CollectingTarget final : public PolygonTarget {
public:
    CollectingTarget(bool polygonCSG, TesselationCallback sink, const RenderCallbacks& callbacks)
        : PolygonTarget({}, polygonCSG), m_sink(sink), m_callbacks(callbacks)
    {
    }

    bool ScanPolygon(const Prim* prim, const SurfacePolygon& polygon) override;
    std::optional<double> MostCells() const override { return HUGE_VAL; }

private:
    TesselationCallback m_sink;
    RenderCallbacks m_callbacks;
};

} // namespace vextral
