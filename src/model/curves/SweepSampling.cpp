#include "model/curves/SweepSampling.h"

#include "model/CZeltoDoc.h"
#include "model/objects/sweeps/TranslationalSweep.h"

#include <algorithm>

namespace zelto {

namespace {

/// Cutting a cap into triangles takes time with the square of this; it keeps the faces below any limit too.
constexpr int64_t kMaxOutlinePoints = 50'000;
/// In the wall, its bevels and both caps.
constexpr int64_t kFacesOfOutlinePoint = 5;

/// A straight side that tapers is two triangles, between which a picture would have a kink. In strips it is too small
/// to be seen.
int CountStraightSteps(const Sweep& sweep)
{
    constexpr int kStrips = 8, kMostStrips = 1000;
    if (sweep.GetType() != ObjectType::TaperingSweep || !sweep.UsesUVMapping())
        return 1;
    const auto& taper = static_cast<const TranslationalSweep&>(sweep);
    const bool hasApex = taper.GetBottomZ() * taper.GetTopZ() <= 0.0;
    return hasApex ? 1 : std::clamp(kMostStrips / std::max(sweep.GetNodeCount(), 1), 1, kStrips);
}

} // namespace

SweepSampling SampleSweep(const Sweep& sweep, std::optional<int64_t> maxFaces)
{
    const SplineType type = sweep.GetSplineType();
    const int steps = type == SplineType::Linear ? CountStraightSteps(sweep) : std::max(sweep.GetDivisions(), 1);
    SweepSampling sampling{sweep.MakeCurve(), type, steps,
                           sweep.IsClosed() ? 1 : std::max(sweep.GetRotationalDivisions(), 1), sweep.GetSmoothing()};
    const auto count = [&]() -> int64_t { return std::ssize(sampling.curve) * sampling.steps * sampling.rings; };
    const int64_t facesEach = sweep.IsClosed() ? kFacesOfOutlinePoint : 1;
    const int64_t wanted = sweep.IsClosed() ? std::min(count(), kMaxOutlinePoints) * facesEach : count();
    const int64_t withMostDivisions = std::ssize(sampling.curve) * kMostDivisions * kMostRotationalDivisions;
    const int64_t granted = maxFaces ? *maxFaces : sweep.GetDocument().GetFaceBudget().Grant(wanted, withMostDivisions);
    const int64_t limit = sweep.IsClosed() ? std::min(granted / facesEach, kMaxOutlinePoints) : granted;
    while (count() > limit) {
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
