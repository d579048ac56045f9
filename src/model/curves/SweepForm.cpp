#include "model/curves/SweepForm.h"

#include "foundation/text/Numbers.h"
#include "model/objects/sweeps/TranslationalSweep.h"

#include <algorithm>
#include <map>

namespace zelto {

namespace {

constexpr int kWrittenDecimals = 6;

/// POV-Ray takes a repeated point for the end of an outline, and begins another.
bool IsOutlineCutShort(const Sweep& sweep)
{
    const auto written = [](const SweepNode& node) {
        const auto text = [](double value) {
            return FormatNumber(std::abs(value) <= 5e-7 ? 0.0 : value, kWrittenDecimals);
        };
        return std::pair(text(node.x), text(node.y));
    };
    std::map<std::pair<std::string, std::string>, int> visits;
    for (const SweepNode& node : sweep.GetNodeList())
        ++visits[written(node)];
    const auto repeats = sweep.GetNodeCount() - std::ssize(visits);
    // Straight lines end only where they began, and the first such end does no harm: the rest closes there too.
    if (sweep.GetSplineType() == SplineType::Linear)
        return repeats > 1 && visits[written(sweep.GetNodeList().front())] > 1;
    return repeats > 0;
}

/// POV-Ray looks for a piece of a lathe no farther from the axis than its largest x. On the other side of the axis the
/// curve can go beyond that, although no node lies there.
bool IsLatheTorn(const Sweep& sweep)
{
    constexpr int kProbes = 20;
    return std::ranges::any_of(sweep.MakeCurve(), [](const CurvePiece& piece) {
        double least = 0.0, largest = 0.0;
        for (int probe = 0; probe <= kProbes; ++probe) {
            const double x = piece.PointAt(static_cast<double>(probe) / kProbes).x;
            least = std::min(least, x);
            largest = std::max(largest, x);
        }
        return -least > largest + 1e-6;
    });
}

} // namespace

bool IsExportedAsPrimitive(const Sweep& sweep)
{
    if (sweep.GetSplineType() == SplineType::Glyph)
        return false;
    if (!sweep.IsClosed())
        return sweep.GetSmoothing() && !IsLatheTorn(sweep) &&
               std::ranges::none_of(sweep.GetNodeList(), [](const SweepNode& node) { return node.x < 0.0; });
    if (IsOutlineCutShort(sweep))
        return false;

    const auto& prism = static_cast<const TranslationalSweep&>(sweep);
    if (sweep.GetType() == ObjectType::TaperingSweep)
        return sweep.GetSmoothing() && !sweep.UsesUVMapping() && prism.GetBottomZ() >= 0.0 && prism.GetTopZ() >= 0.0;
    return prism.GetBevelWidth() <= 0.0;
}

} // namespace zelto
