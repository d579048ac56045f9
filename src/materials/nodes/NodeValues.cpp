/*
 * Reads, writes and compares the value structs of the nodes from one description of each.
 * `FieldsOf` lists a struct's members in record order, together with the versions whose records
 * hold them. `ReadValues` walks that list and takes what the stream's version holds, while
 * `WriteValues` and `AreEqual` go through `ForEachMember`, which passes over legacy fields. The
 * order in these lists is thus the file format: moving an entry makes existing records read
 * wrongly.
 */
#include "materials/nodes/NodeValues.h"

#include "materials/nodes/RecordFields.h"
#include "materials/tree/TreeRecord.h"

#include <algorithm>
#include <tuple>

namespace zelto {

namespace {

template <class Member>
struct Field {
    Member member;
    /// The first version whose records hold it.
    int since;
};

/// A field that only the records up to a version hold.
struct LegacyField {
    // The version in `until` still holds the field, just as the one in `Field::since` already
    // does.
    InteriorValues FinishValues::*member;
    int until;
};

template <class... Members>
constexpr auto Since(int version, Members... members)
{
    // Expands to one `Field` for each member, all with the same version.
    return std::tuple(Field<Members>{members, version}...);
}

template <class... Members>
constexpr auto Always(Members... members)
{
    // Version 0 lets each later version through. A field that is new to a record belongs under
    // `Since` with a new version, or older records would be read out of step.
    return Since(0, members...);
}

// The fields of each struct, in the order of its record.

constexpr auto FieldsOf(const InteriorValues&)
{
    using V = InteriorValues;
    // The argument of each `FieldsOf` only selects the overload; its values are not read.
    return std::tuple_cat(Always(&V::ior, &V::causticsOn, &V::caustics, &V::fadeOn, &V::fadeDistance, &V::fadePower),
                          Since(67, &V::dispersionOn, &V::dispersion, &V::dispersionSamples));
}

constexpr auto FieldsOf(const FinishValues&)
{
    using V = FinishValues;
    // The legacy block stands in the middle because old records hold it there. A version 50 record
    // has it between `reflectionMaximum` and `iridescenceOn` and ends with `crand`; a version 66
    // record lacks it and goes on to `reflectionMetallic`.
    return std::tuple_cat(Always(&V::ambient, &V::diffuse, &V::brilliance, &V::phong, &V::phongSize, &V::specular,
                                 &V::roughness, &V::metallicOn, &V::metallicAmount, &V::reflectionOn,
                                 &V::reflectionMaximum),
                          std::tuple(LegacyField{&V::legacyInterior, 50}),
                          Always(&V::iridescenceOn, &V::iridescenceAmount, &V::iridescenceThickness,
                                 &V::iridescenceTurbulence, &V::crand),
                          Since(66, &V::reflectionMinimum, &V::conserveEnergy, &V::fresnel, &V::reflectionFalloff,
                                &V::reflectionExponent, &V::reflectionMetallic));
}

constexpr auto FieldsOf(const MediaValues&)
{
    using V = MediaValues;
    return Always(&V::intervals, &V::samplesMinimum, &V::samplesMaximum, &V::confidence, &V::variance, &V::ratio,
                  &V::scatteringOn, &V::scatteringType, &V::eccentricity, &V::extinctionOn, &V::extinction);
}

constexpr auto FieldsOf(const HaloValues&)
{
    using V = HaloValues;
    return Always(&V::haloType, &V::densityFunction, &V::maxValue, &V::exponent, &V::mapping, &V::dustType,
                  &V::eccentricity, &V::samples, &V::aaLevel, &V::aaThreshold, &V::jitter);
}

constexpr auto FieldsOf(const PatternValues&)
{
    using V = PatternValues;
    // Later fields stand between older ones, so the groups can't be merged by version. A version
    // 60 record goes from `iterations` straight to `control0`, and ends with `df3Interpolate`.
    return std::tuple_cat(Always(&V::type, &V::agateTurb, &V::gradient, &V::iterations),
                          Since(65, &V::fractalKind, &V::juliaParam, &V::magnet, &V::exponent, &V::exteriorType,
                                &V::exteriorFactor, &V::interiorType, &V::interiorFactor),
                          Always(&V::control0, &V::control1, &V::arms, &V::bumpAmount),
                          Since(51, &V::df3File, &V::df3Interpolate),
                          Since(63, &V::crackleOption, &V::crackleForm, &V::crackleMetric, &V::crackleOffset),
                          Since(65, &V::facetsCoords, &V::facetsSize, &V::facetsMetric, &V::slopeDirection,
                                &V::slopeLow, &V::slopeHigh, &V::altitude, &V::altitudeLow, &V::altitudeHigh));
}

constexpr auto FieldsOf(const BlockValues&)
{
    using V = BlockValues;
    return Always(&V::blockType, &V::brickSizeIsVector, &V::brickSize, &V::brickSizeVector, &V::mortar);
}

constexpr auto FieldsOf(const BitmapIndexValue&)
{
    return Always(&BitmapIndexValue::index, &BitmapIndexValue::value);
}

constexpr auto FieldsOf(const BitmapValues&)
{
    using V = BitmapValues;
    // `filters` and `transmits` are lists, each stored as a count and then its entries, whose own
    // fields come from the overload for `BitmapIndexValue`.
    return Always(&V::fileName, &V::fileType, &V::mapType, &V::once, &V::interpolateOn, &V::interpolation,
                  &V::filterAllOn, &V::filterAll, &V::filters, &V::transmitAllOn, &V::transmitAll, &V::transmits,
                  &V::useIndex);
}

constexpr auto FieldsOf(const MapEntryValues&)
{
    return Always(&MapEntryValues::value);
}

constexpr auto FieldsOf(const BumpSizeValues&)
{
    return Always(&BumpSizeValues::bumpSize);
}

constexpr auto FieldsOf(const SlopemapEntry&)
{
    return Always(&SlopemapEntry::value, &SlopemapEntry::point);
}

constexpr auto FieldsOf(const SlopemapValues&)
{
    return Always(&SlopemapValues::entries);
}

constexpr auto FieldsOf(const NoiseModifierValues&)
{
    using V = NoiseModifierValues;
    // A record before version 57 ends with `waveType`, and `polyExponent` then keeps the value it
    // had before the read.
    return std::tuple_cat(Always(&V::turbulenceIsVector, &V::turbulence, &V::turbulenceVector, &V::octaves, &V::omega,
                                 &V::lambda, &V::frequency, &V::phase, &V::waveType),
                          Since(57, &V::polyExponent));
}

constexpr auto FieldsOf(const WarpValues&)
{
    using V = WarpValues;
    // The record has the same fields for each `warpType`, so its length does not depend on the
    // type.
    return Always(&V::warpType, &V::center, &V::radius, &V::falloff, &V::strength, &V::repeatVector,
                  &V::turbulenceVector, &V::inverse, &V::repeatDirection, &V::offset, &V::flip, &V::warpTurbulence,
                  &V::octaves, &V::omega, &V::lambda);
}

constexpr auto FieldsOf(const TrafoValues&)
{
    return Always(&TrafoValues::scale, &TrafoValues::rotate, &TrafoValues::translate);
}

template <class Entry>
void ReadField(Stream& stream, std::vector<Entry>& entries)
{
    // Reading replaces the list, so a count of zero leaves it empty.
    entries.clear();
    // A stream that fails ends the loop, whatever the count says. The entry being read at that
    // moment stays in the list, perhaps half filled.
    for (int count = ReadTreeCount(stream); count > 0 && stream.IsOK(); --count)
        ReadValues(stream, entries.emplace_back());
}

template <class Entry>
void WriteField(Stream& stream, const std::vector<Entry>& entries)
{
    WriteTreeCount(stream, entries.size());
    for (const Entry& entry : entries)
        WriteValues(stream, entry);
}

using zelto::ReadField, zelto::WriteField;

template <class Value>
bool IsSame(const Value& a, const Value& b)
{
    // Doubles and vectors match within a tolerance, other types exactly. Because of the tolerance,
    // a can match b and b match c without a matching c.
    if constexpr (std::is_same_v<Value, double>)
        return NearlyEqual(a, b);
    else if constexpr (std::is_same_v<Value, Vector3>)
        return a.NearlyEquals(b);
    else
        return a == b;
}

template <class Entry>
bool IsSame(const std::vector<Entry>& a, const std::vector<Entry>& b)
{
    // Lists of different lengths are unequal, and the same entries in another order are too.
    return std::ranges::equal(a, b, AreEqual<Entry>);
}

template <class Values, class Member>
void ReadMember(Stream& stream, Values& values, const Field<Member>& field)
{
    // A member that the record lacks is left as it is, so the caller's struct must already hold a
    // fitting default.
    if (stream.GetVersion() >= field.since)
        ReadField(stream, values.*field.member);
}

void ReadMember(Stream& stream, FinishValues& values, const LegacyField& field)
{
    InteriorValues& old = values.*field.member;
    // The old block starts with a flag that has no member here. It must still be read, or each
    // value after it would be taken from the wrong place.
    bool unused = false;
    if (stream.GetVersion() <= field.until)
        ReadFields(stream, unused, old.ior, old.causticsOn, old.caustics, old.fadeOn, old.fadeDistance, old.fadePower);
}

/// Calls `visit` with each member that today's records hold.
template <class Values, class Visit>
void ForEachMember(const Values& values, Visit visit)
{
    const auto visitCurrent = [&]<class AnyField>(const AnyField& field) {
        // Leaving out the legacy field keeps it from being written or compared: two finishes that
        // differ only in `legacyInterior` are equal.
        if constexpr (!std::is_same_v<AnyField, LegacyField>)
            visit(field.member);
    };
    // A fold over the comma runs from left to right, which is what keeps the visits in record
    // order.
    std::apply([&](const auto&... fields) { (visitCurrent(fields), ...); }, FieldsOf(values));
}

} // namespace

template <class Values>
void ReadValues(Stream& stream, Values& values)
{
    std::apply([&](const auto&... fields) { (ReadMember(stream, values, fields), ...); }, FieldsOf(values));
}

template <class Values>
void WriteValues(Stream& stream, const Values& values)
{
    // The version is not consulted: the whole current record is written. It reads back in step
    // only from a stream of version 67 or later, the highest that a field above asks for.
    ForEachMember(values, [&](auto member) { WriteField(stream, values.*member); });
}

// `std::type_identity_t` keeps `b` out of the deduction, so `Values` follows from `a` alone and
// `b` may be of a type that converts to it.
template <class Values>
bool AreEqual(const Values& a, const std::type_identity_t<Values>& b)
{
    bool equal = true;
    // After the first difference the remaining members are still visited but no longer compared.
    ForEachMember(a, [&](auto member) { equal = equal && IsSame(a.*member, b.*member); });
    return equal;
}

// The templates are defined in this source file, so a struct that other files read, write or
// compare needs a line below, or the program won't link. Entry structs such as `SlopemapEntry` are
// instantiated by the list functions above.
#define ZELTO_NODE_VALUES(Values)                                                                                      \
    template void ReadValues(Stream&, Values&);                                                                        \
    template void WriteValues(Stream&, const Values&);                                                                 \
    template bool AreEqual<Values>(const Values&, const Values&)

ZELTO_NODE_VALUES(InteriorValues);
ZELTO_NODE_VALUES(FinishValues);
ZELTO_NODE_VALUES(MediaValues);
ZELTO_NODE_VALUES(HaloValues);
ZELTO_NODE_VALUES(PatternValues);
ZELTO_NODE_VALUES(BlockValues);
ZELTO_NODE_VALUES(BitmapValues);
ZELTO_NODE_VALUES(MapEntryValues);
ZELTO_NODE_VALUES(BumpSizeValues);
ZELTO_NODE_VALUES(SlopemapValues);
ZELTO_NODE_VALUES(NoiseModifierValues);
ZELTO_NODE_VALUES(WarpValues);
ZELTO_NODE_VALUES(TrafoValues);

} // namespace zelto
