/*
 * Stores gradients in a stream, compares them and mixes colors. Load follows the stream's version,
 * while Save writes one form: doubles, transmit and the four bounds. Each entry carries its RGB
 * and its HLS values, so the hue of a grey outlives the file. ReadEntry must take the values in
 * the order in which Save writes them.
 */
#include "imaging/color/ColorMap.h"

#include "foundation/Maths.h"
#include "foundation/files/Stream.h"
#include "foundation/text/Numbers.h"

#include <algorithm>
#include <cmath>
#include <limits>

namespace zelto {

namespace {

/// Earlier entries are floats, without transmit.
constexpr int kDoublesVersion = 46;
// From this version on the four bounds follow the entries.
constexpr int kBoundsVersion = 56;

ColorMapEntry ReadEntry(Stream& stream)
{
    const bool doubles = stream.GetVersion() >= kDoublesVersion;
    // Each call moves the stream on by one value, so the order of the calls below is the file's
    // layout.
    const auto next = [&] {
        double wide = 0;
        float narrow = 0;
        doubles ? stream.ReadDouble(wide) : stream.ReadFloat(narrow);
        // A float turned into a double shows digits that nobody entered: 0.1 becomes
        // 0.100000001490116.
        return doubles ? wide : RoundSignificant(narrow);
    };

    ColorMapEntry entry({}, next());
    // Without an update the stored HLS values below are taken as they are, not computed from RGB.
    entry.SetRed(next(), false);
    entry.SetGreen(next(), false);
    entry.SetBlue(next(), false);
    entry.SetFilter(next());
    // `next` must not run for an old entry, or it would swallow the hue.
    entry.SetTransmit(doubles ? next() : 0);
    entry.SetHue(next(), false);
    entry.SetLightness(next(), false);
    entry.SetSaturation(next(), false);
    return entry;
}

} // namespace

bool ColorMapEntry::IsEqual(const ColorMapEntry& other) const
{
    // The HLS values are left out: two greys that differ in their remembered hue count as equal.
    return GetColor().IsEqual(other.GetColor()) && NearlyEqual(m_position, other.m_position);
}

bool ColorMap::IsEqual(const ColorMap& other) const
{
    return std::ranges::equal(entries, other.entries, &ColorMapEntry::IsEqual);
}

bool ColorMap::Load(Stream& stream)
{
    // The old entries go first, so after a failure the map holds those read up to then.
    entries.clear();
    int count = 0;
    stream.ReadInt16(count);
    if (count < 0)
        return stream.SetError(StreamError::InvalidData);
    for (int i = 0; i < count; ++i) {
        const ColorMapEntry entry = ReadEntry(stream);
        if (stream.HasError())
            return false;
        entries.push_back(entry);
    }
    // With an older stream the bounds keep the values they had before the call.
    if (stream.IsOK() && stream.GetVersion() >= kBoundsVersion)
        for (double* bound : {&maxRGB, &minRGB, &maxFilterTransmit, &minFilterTransmit})
            stream.ReadDouble(*bound);
    return stream.IsOK();
}

bool ColorMap::Save(Stream& stream) const
{
    // The count is written in 16 bits, so more than 32767 entries mark the stream as failed before
    // anything is written.
    if (GetCount() > std::numeric_limits<int16_t>::max())
        stream.SetError(StreamError::InvalidData);
    stream.WriteInt16(GetCount());
    for (const ColorMapEntry& entry : entries)
        for (const double value :
             {entry.GetPosition(), entry.GetRed(), entry.GetGreen(), entry.GetBlue(), entry.GetFilter(),
              entry.GetTransmit(), entry.GetHue(), entry.GetLightness(), entry.GetSaturation()})
            stream.WriteDouble(value);
    for (const double bound : {maxRGB, minRGB, maxFilterTransmit, minFilterTransmit})
        stream.WriteDouble(bound);
    return stream.IsOK();
}

RgbftColor MixColors(const RgbftColor& from, const RgbftColor& to, double share)
{
    // The mix runs through RGB, not around the color circle. A share outside 0 to 1 goes beyond
    // the two colors.
    const auto mix = [&](double RgbftColor::*part) { return std::lerp(from.*part, to.*part, share); };
    return {mix(&RgbftColor::red), mix(&RgbftColor::green), mix(&RgbftColor::blue), mix(&RgbftColor::filter),
            mix(&RgbftColor::transmit)};
}

} // namespace zelto
