/*
 * Carries color maps and palette amounts between the nodes' vectors and the fixed arrays that
 * plugins work with. A color map on its way out is cut to the array's size. On its way back its
 * count and ends are checked before the node's map is touched, and its positions one by one while
 * the map is refilled.
 */
#include "materials/nodes/PluginParamRecord.h"

#include "imaging/color/ColorMap.h"

#include <algorithm>
#include <span>

namespace zelto {

namespace {

// The counts are tested first, because a count of 0 or 26 would make the last test read outside
// the 25 entries.
ParamError CheckEnds(const PluginParamRecord& record)
{
    if (record.colorMapCount < 2)
        return ParamError::TooFewEntries;
    if (record.colorMapCount > PluginParamRecord::kMaxColorMapEntries)
        return ParamError::TooManyEntries;
    if (!NearlyEqual(record.colorMap.front().position, 0))
        return ParamError::FirstNotAtZero;
    if (!NearlyEqual(record.colorMap[record.colorMapCount - 1].position, 1))
        return ParamError::LastNotAtOne;
    return ParamError::None;
}

} // namespace

PaletteSlots ToPaletteSlots(const std::vector<BitmapIndexValue>& entries)
{
    PaletteSlots amounts;
    amounts.fill(kNoPaletteEntry);
    // A negative index turns into a huge unsigned number, so this one test drops it along with 256
    // and above.
    for (const auto& [index, value] : entries)
        if (size_t(index) < amounts.size())
            amounts[index] = value;
    return amounts;
}

// The entries come out in ascending order of index, whatever order they had before.
std::vector<BitmapIndexValue> FromPaletteSlots(const PaletteSlots& amounts)
{
    std::vector<BitmapIndexValue> entries;
    for (int index = 0; index < std::ssize(amounts); ++index)
        if (amounts[index] != kNoPaletteEntry)
            entries.push_back({index, amounts[index]});
    return entries;
}

void ColorMapToParams(const ColorMap& map, PluginParamRecord& record)
{
    // A map of 30 entries gives a count of 30 with 25 filled in; handed back like that, it is
    // refused as `TooManyEntries`.
    record.colorMapCount = map.GetCount();
    for (int i = 0; i < std::min(map.GetCount(), PluginParamRecord::kMaxColorMapEntries); ++i)
        record.colorMap[i] = {map.entries[i].GetPosition(), map.entries[i].GetColor()};
}

void ParamsToColorMap(ColorMap& map, PluginParamRecord& record)
{
    record.error = CheckEnds(record);
    if (record.error != ParamError::None)
        return;

    map.entries.clear();
    for (const auto& [position, color] : std::span(record.colorMap).first(record.colorMapCount)) {
        // Put as a negation so that a NaN is refused too. Equal neighbors pass the next test,
        // which allows a hard step between two colors.
        if (!(position >= 0 && position <= 1))
            record.error = ParamError::PositionOutOfRange;
        else if (!map.entries.empty() && position < map.entries.back().GetPosition())
            record.error = ParamError::PositionsNotAscending;
        if (record.error != ParamError::None) {
            map.entries = ColorMap().entries;
            return;
        }
        map.entries.emplace_back(color, position);
    }
}

} // namespace zelto
