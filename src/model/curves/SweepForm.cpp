#include "model/curves/SweepForm.h"

#include "foundation/Numbers.h"
#include "model/objects/TranslationalSweep.h"

#include <algorithm>
#include <set>

namespace zelto {

namespace {

constexpr int kWrittenDecimals = 6;

/// POV-Ray takes a repeated point for the end of an outline.
bool HasRepeatedNode(const Sweep& sweep)
{
    const auto written = [](double value) {
        return FormatNumber(std::abs(value) <= 5e-7 ? 0.0 : value, kWrittenDecimals);
    };
    std::set<std::pair<std::string, std::string>> places;
    return !std::ranges::all_of(sweep.GetNodeList(), [&](const SweepNode& node) {
        return places.emplace(written(node.x), written(node.y)).second;
    });
}

} // namespace

bool IsExportedAsPrimitive(const Sweep& sweep)
{
    if (sweep.GetSplineType() == SplineType::Glyph)
        return false;
    if (!sweep.IsClosed())
        return sweep.GetSmoothing() &&
               std::ranges::none_of(sweep.GetNodeList(), [](const SweepNode& node) { return node.x < 0.0; });
    if (sweep.GetSplineType() != SplineType::Linear && HasRepeatedNode(sweep))
        return false;

    const auto& prism = static_cast<const TranslationalSweep&>(sweep);
    if (sweep.GetType() == ObjectType::TaperingSweep)
        return sweep.GetSmoothing() && prism.GetBottomZ() >= 0.0 && prism.GetTopZ() >= 0.0;
    return prism.GetBevelWidth() <= 0.0;
}

} // namespace zelto
