#include "model/curves/SweepSampling.h"

#include "model/objects/sweeps/Sweep.h"

#include <algorithm>

namespace zelto {

namespace {

/// Cutting a cap into triangles takes time with the square of this; it keeps the faces below any limit too.
constexpr int64_t kMaxOutlinePoints = 50'000;

} // namespace

SweepSampling SampleSweep(const Sweep& sweep, int64_t maxFaces)
{
    const SplineType type = sweep.GetSplineType();
    SweepSampling sampling{sweep.MakeCurve(), type, type == SplineType::Linear ? 1 : std::max(sweep.GetDivisions(), 1),
                           sweep.IsClosed() ? 1 : std::max(sweep.GetRotationalDivisions(), 1), sweep.GetSmoothing()};
    const int64_t limit = sweep.IsClosed() ? kMaxOutlinePoints : maxFaces;
    while (std::ssize(sampling.curve) * sampling.steps * sampling.rings > limit) {
        int& larger = sampling.steps > sampling.rings ? sampling.steps : sampling.rings;
        if (sampling.steps == 1 && sampling.rings == 1)
            break;
        larger /= 2;
    }
    return sampling;
}

std::vector<std::pair<double, double>> SplitAtApex(double bottom, double top)
{
    if (bottom * top < 0.0)
        return {{bottom, 0.0}, {0.0, top}};
    return {{bottom, top}};
}

} // namespace zelto
