#pragma once

#include "renderer/math/Ray.h"
#include "renderer/math/RtColor.h"
#include "renderer/prims/HitRecord.h"

#include <cstdint>

namespace vextral {

class Random;
class Viewpoint;
struct RayContext;

/// What the eye sees at one place of the picture.
struct EyeSample {
    RtColor color;
    double depth;  ///< for the depth buffer: the nearest of the lens samples
    HitRecord hit; ///< of the first lens sample
};

/// Turns places in the picture into eye rays. Place (column, row) is the top left corner of that pixel.
class ImagePlane {
public:
    /// The view must be set up.
    explicit ImagePlane(const Viewpoint& view);

    /// Traces one eye ray, or several through an open lens: the fewer, the higher the anti-aliasing `level`.
    EyeSample TracePrimaryRay(RayContext& context, double column, double row, int level) const;
    /// The same for the color alone.
    RtColor TraceColor(RayContext& context, double column, double row, int level) const;

    /// How many numbers one sample of level 0 draws from the context's lens generator.
    uint64_t LensDrawsPerSample() const { return HasLens() ? 2 * uint64_t(LensSamples(0)) : 0; }

private:
    bool HasLens() const;
    int64_t LensSamples(int level) const;
    Ray RayThrough(double column, double row) const;
    Ray JitterLensRay(const Ray& ray, Random& random) const;

    const Viewpoint& m_view;
    double m_left;
    double m_top;
    double m_columnStep;
    double m_rowStep;
};

} // namespace vextral
