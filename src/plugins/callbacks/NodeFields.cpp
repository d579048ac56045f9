/*
 * Carries the values of a material node between a plugin's record and the host's parameters, with
 * the same code for both directions. ExchangeNodeFields picks the fields by the kind of the node
 * and hands each pair to the FieldExchange, whose direction decides which side is written and
 * which notes whether a value changed or was out of range. Choice adds a test for fields that take
 * only certain numbers. Since one pass serves reading and writing, code here must not take either
 * side for the source without asking the direction.
 */
#include "plugins/callbacks/NodeFields.h"

#include "materials/NodeKind.h"
#include "materials/nodes/Keywords.h"
#include "materials/nodes/PluginParamRecord.h"
#include "materials/nodes/patterns/tdNoisePattern.h"
#include "plugins/callbacks/FieldExchange.h"

#include <algorithm>
#include <initializer_list>

namespace zelto {

namespace {

/// For an enumeration whose numbers all have a name.
auto Named(KeywordList names)
{
    // KeywordOf answers an empty text for a number without a name, so the table of keywords is
    // also the list of valid numbers.
    return [names](auto value) { return !KeywordOf(names, value).empty(); };
}

/// For one whose numbers are these.
template <class Value>
auto OneOf(std::initializer_list<Value> values)
{
    // Copied into a vector, because the array behind an initializer list does not outlive the
    // expression it is written in.
    return [offered = std::vector(values)](Value value) { return std::ranges::count(offered, value) > 0; };
}

void ExchangeValues(FieldExchange& exchange, ZeltoFinishParams& record, FinishValues& values, int version)
{
    exchange(record.ambient, values.ambient);
    exchange(record.diffuse, values.diffuse);
    exchange(record.brilliance, values.brilliance);
    exchange(record.phong, values.phong);
    exchange(record.phongSize, values.phongSize);
    exchange(record.specular, values.specular);
    exchange(record.roughness, values.roughness);
    exchange(record.metallicOn, values.metallicOn);
    exchange(record.metallicAmount, values.metallicAmount);
    exchange(record.reflectionOn, values.reflectionOn);
    exchange(record.reflectionMaximum, values.reflectionMaximum);
    exchange(record.iridescenceOn, values.iridescenceOn);
    exchange(record.iridescenceAmount, values.iridescenceAmount);
    exchange(record.iridescenceThickness, values.iridescenceThickness);
    exchange(record.iridescenceTurbulence, values.iridescenceTurbulence);
    exchange(record.crand, values.crand);
    // The fields below exist only from the extended version on. When an older record is read, they
    // keep the values that the parameters already had from the node.
    if (version < PluginParamRecord::kExtendedVersion)
        return;
    exchange(record.reflectionMinimum, values.reflectionMinimum);
    exchange(record.conserveEnergy, values.conserveEnergy);
    exchange(record.fresnel, values.fresnel);
    exchange(record.reflectionFalloff, values.reflectionFalloff);
    exchange(record.reflectionExponent, values.reflectionExponent);
    exchange(record.reflectionMetallic, values.reflectionMetallic);
}

void ExchangeValues(FieldExchange& exchange, ZeltoInteriorParams& record, InteriorValues& values)
{
    exchange(record.ior, values.ior);
    // Switch and value cross separately, here and for fading and dispersion, so a value is kept
    // while its switch is off.
    exchange(record.causticsOn, values.causticsOn);
    exchange(record.caustics, values.caustics);
    exchange(record.fadeOn, values.fadeOn);
    exchange(record.fadeDistance, values.fadeDistance);
    exchange(record.fadePower, values.fadePower);
    exchange(record.dispersionOn, values.dispersionOn);
    exchange(record.dispersion, values.dispersion);
    exchange(record.dispersionSamples, values.dispersionSamples);
}

void ExchangeValues(FieldExchange& exchange, ZeltoMediaParams& record, MediaValues& values)
{
    exchange(record.intervals, values.intervals);
    exchange(record.samplesMinimum, values.samplesMinimum);
    exchange(record.samplesMaximum, values.samplesMaximum);
    exchange(record.confidence, values.confidence);
    exchange(record.variance, values.variance);
    exchange(record.ratio, values.ratio);
    exchange(record.scatteringOn, values.scatteringOn);
    // Only numbers with a name among the scattering types pass; the other media fields have no
    // such list.
    exchange.Choice(record.scatteringType, values.scatteringType, Named(kScatteringNames));
    exchange(record.eccentricity, values.eccentricity);
    exchange(record.extinctionOn, values.extinctionOn);
    exchange(record.extinction, values.extinction);
}

void ExchangeValues(FieldExchange& exchange, ZeltoPatternParams& record, PatternValues& values, int version,
                    NodeKind kind)
{
    // A pattern needs a name and must also be offered for this kind of node, so a type that is
    // valid in one kind may be out of range in another. OffersPattern is asked only about types
    // that have a name.
    exchange.Choice(record.type, values.type, [kind](PatternType type) {
        return Named(kPatternNames)(type) && tdNoisePattern(kind).OffersPattern(type);
    });
    exchange(record.agateTurb, values.agateTurb);
    exchange(record.gradient, values.gradient);
    exchange(record.iterations, values.iterations);
    exchange(record.control0, values.control0);
    exchange(record.control1, values.control1);
    exchange(record.arms, values.arms);
    exchange(record.bumpAmount, values.bumpAmount);
    exchange(record.df3File, values.df3File);
    // Goes through Choice because it is a number rather than a switch, and only 0 and 1 are
    // allowed.
    exchange.Choice(record.df3Interpolate, values.df3Interpolate, OneOf({0, 1}));
    // As with the finish, an older record ends its part here, and the fractal, crackle, facets,
    // slope and altitude values stay as they were.
    if (version < PluginParamRecord::kExtendedVersion)
        return;
    exchange.Choice(record.fractalKind, values.fractalKind, Named(kFractalNames));
    exchange(record.juliaParam, values.juliaParam);
    exchange(record.magnet, values.magnet);
    exchange(record.exponent, values.exponent);
    exchange(record.exteriorType, values.exteriorType);
    exchange(record.exteriorFactor, values.exteriorFactor);
    exchange(record.interiorType, values.interiorType);
    exchange(record.interiorFactor, values.interiorFactor);
    exchange.Choice(record.crackleOption, values.crackleOption, Named(kCrackleNames));
    exchange(record.crackleForm, values.crackleForm);
    exchange(record.crackleMetric, values.crackleMetric);
    exchange(record.crackleOffset, values.crackleOffset);
    exchange(record.facetsCoords, values.facetsCoords);
    exchange(record.facetsSize, values.facetsSize);
    exchange(record.facetsMetric, values.facetsMetric);
    exchange(record.slopeDirection, values.slopeDirection);
    exchange(record.slopeLow, values.slopeLow);
    exchange(record.slopeHigh, values.slopeHigh);
    exchange(record.altitude, values.altitude);
    exchange(record.altitudeLow, values.altitudeLow);
    exchange(record.altitudeHigh, values.altitudeHigh);
}

void ExchangeValues(FieldExchange& exchange, ZeltoBlockPatternParams& record, BlockValues& values)
{
    exchange.Choice(record.blockType, values.blockType, Named(kBlockNames));
    // Both forms of the size cross whatever the switch says, so turning it over does not lose the
    // other one.
    exchange(record.brickSizeIsVector, values.brickSizeIsVector);
    exchange(record.brickSize, values.brickSize);
    exchange(record.brickSizeVector, values.brickSizeVector);
    exchange(record.mortar, values.mortar);
}

void ExchangeValues(FieldExchange& exchange, ZeltoNoiseParams& record, NoiseModifierValues& values)
{
    // The single number and the vector both cross here too; the switch only tells which of them
    // counts.
    exchange(record.turbulenceIsVector, values.turbulenceIsVector);
    exchange(record.turbulence, values.turbulence);
    exchange(record.turbulenceVector, values.turbulenceVector);
    exchange(record.octaves, values.octaves);
    exchange(record.omega, values.omega);
    exchange(record.lambda, values.lambda);
    exchange(record.frequency, values.frequency);
    exchange(record.phase, values.phase);
    exchange.Choice(record.waveType, values.waveType, Named(kWaveNames));
    exchange(record.polyExponent, values.polyExponent);
}

void ExchangeValues(FieldExchange& exchange, ZeltoWarpParams& record, WarpValues& values)
{
    // Only these three warps are accepted, so a new type has to be added here before a plugin can
    // set it.
    exchange.Choice(record.warpType, values.warpType,
                    OneOf({WarpType::BlackHole, WarpType::Repeat, WarpType::Turbulence}));
    exchange(record.center, values.center);
    exchange(record.radius, values.radius);
    exchange(record.falloff, values.falloff);
    exchange(record.strength, values.strength);
    exchange(record.repeatVector, values.repeatVector);
    exchange(record.turbulenceVector, values.turbulenceVector);
    // The plugin's number is first reduced to 0 or 1, so that -1 and 3 both count as on. Otherwise
    // a record with 3 would differ from a node that holds 1 and pass for a change.
    int32_t inverse = std::abs(record.inverse) >= 1;
    exchange(inverse, values.inverse);
    // Written back only when the record is the target; when it is the source, the plugin keeps the
    // number it gave.
    if (exchange.GetDirection() == FieldExchange::Direction::ToRecord)
        record.inverse = inverse;
    exchange(record.repeatDirection, values.repeatDirection);
    exchange(record.offset, values.offset);
    exchange(record.flip, values.flip);
    exchange(record.warpTurbulence, values.warpTurbulence);
    exchange(record.octaves, values.octaves);
    exchange(record.omega, values.omega);
    exchange(record.lambda, values.lambda);
}

void ExchangeValues(FieldExchange& exchange, ZeltoTransformationParams& record, TrafoValues& values)
{
    exchange(record.scale, values.scale);
    exchange(record.rotate, values.rotate);
    exchange(record.translate, values.translate);
}

void ExchangeValues(FieldExchange& exchange, ZeltoHaloParams& record, HaloValues& values)
{
    exchange(record.haloType, values.haloType);
    exchange(record.densityFunction, values.densityFunction);
    exchange(record.maxValue, values.maxValue);
    exchange(record.exponent, values.exponent);
    exchange(record.mapping, values.mapping);
    exchange(record.dustType, values.dustType);
    exchange(record.eccentricity, values.eccentricity);
    exchange(record.samples, values.samples);
    exchange(record.aaLevel, values.aaLevel);
    exchange(record.aaThreshold, values.aaThreshold);
    exchange(record.jitter, values.jitter);
}

void ExchangePalette(FieldExchange& exchange, int32_t& count, double* fields, std::vector<BitmapIndexValue>& entries)
{
    // The count is only ever told to the plugin. Coming from the record it is not read, since the
    // slots themselves show which entries there are.
    if (exchange.GetDirection() == FieldExchange::Direction::ToRecord)
        count = static_cast<int32_t>(entries.size());
    // The list of entries is spread over a fixed row of slots, each slot is exchanged, and the row
    // is gathered into a list again. The array of the record must therefore have room for every
    // slot, not just for the entries in use.
    PaletteSlots amounts = ToPaletteSlots(entries);
    for (size_t index = 0; index < amounts.size(); ++index)
        exchange(fields[index], amounts[index]);
    entries = FromPaletteSlots(amounts);
}

void ExchangeValues(FieldExchange& exchange, ZeltoBitmapParams& record, BitmapValues& values)
{
    exchange(record.fileName, values.fileName);
    exchange.Choice(record.fileType, values.fileType, Named(kImageTypeNames));
    // The map types are listed one by one, so a number outside these five is not accepted.
    exchange.Choice(
        record.mapType, values.mapType,
        OneOf({MapType::Planar, MapType::Spherical, MapType::Cylindrical, MapType::Toroidal, MapType::Parametric}));
    exchange(record.once, values.once);
    exchange(record.interpolateOn, values.interpolateOn);
    // The allowed numbers have gaps: 2 and 4 pass, while 1 and 3 do not.
    exchange.Choice(record.interpolation, values.interpolation, OneOf({0, 2, 4}));
    exchange(record.filterAllOn, values.filterAllOn);
    exchange(record.filterAll, values.filterAll);
    // The amounts for single palette entries cross alongside the one for the whole picture, whose
    // switch does not affect them here.
    ExchangePalette(exchange, record.filterCount, record.filters, values.filters);
    exchange(record.transmitAllOn, values.transmitAllOn);
    exchange(record.transmitAll, values.transmitAll);
    ExchangePalette(exchange, record.transmitCount, record.transmits, values.transmits);
    exchange(record.useIndex, values.useIndex);
}

void ExchangeValues(FieldExchange& exchange, ZeltoSlopeMapParams& record, SlopemapValues& values)
{
    // Starts as the number of entries in the node. Towards the record it goes out as it is; from
    // the record it is replaced, and the list then grows or shrinks to match.
    int count = static_cast<int>(values.entries.size());
    // Must not be negative, because resize takes an unsigned size and would turn -1 into a huge
    // one.
    exchange(record.count, count, FieldExchange::kNotNegative);
    // Capped at the room in the record, so the loop below stays within its array. Entries that are
    // new here start out empty and are filled by the loop.
    values.entries.resize(std::min<int>(count, ZELTO_MAX_SLOPE_MAP_ENTRIES));
    for (size_t index = 0; index < values.entries.size(); ++index) {
        exchange(record.entries[index].value, values.entries[index].value);
        // The point holds the height in x and the slope in y.
        exchange(record.entries[index].height, values.entries[index].point.x);
        exchange(record.entries[index].slope, values.entries[index].point.y);
    }
}

void ExchangeColorMap(FieldExchange& exchange, ZeltoColorMap& record, PluginParamRecord& params)
{
    exchange(record.count, params.colorMapCount, FieldExchange::kAny); // the node tells what is wrong with it
    // The count may be anything, so the loop guards itself: -2 copies nothing, and a count above
    // the maximum copies only as many entries as there is room for, while the count itself crosses
    // unchanged.
    for (int index = 0; index < std::min<int>(params.colorMapCount, ZELTO_MAX_COLOR_MAP_ENTRIES); ++index) {
        exchange(record.entries[index].position, params.colorMap[index].position);
        exchange.Rgbft(record.entries[index].color, params.colorMap[index].color);
    }
}

} // namespace

// The kind must be that of the node the parameters were read from, as it alone decides which part
// of the record is used. Parts that belong to other kinds are neither read nor written.
void ExchangeNodeFields(FieldExchange& exchange, NodeKind kind, ZeltoPluginParamRecord& record,
                        PluginParamRecord& params)
{
    using enum NodeKind;
    switch (kind) {
    case Material: return exchange(record.mesh2, params.mesh2);
    // The next kind uses the same field of the record for its bump size, so the number has no
    // meaning without the kind.
    case MapEntry: return exchange(record.value, params.mapEntry.value);
    case NormalBumpSize: return exchange(record.value, params.bumpSize.bumpSize);
    case Finish: return ExchangeValues(exchange, record.finish, params.finish, record.version);
    case Interior: return ExchangeValues(exchange, record.interior, params.interior);
    case Media: return ExchangeValues(exchange, record.media, params.media);
    case Slopemap: return ExchangeValues(exchange, record.slopeMap, params.slopemap);
    case NoiseModifiers: return ExchangeValues(exchange, record.noise, params.noiseModifiers);
    case Warp: return ExchangeValues(exchange, record.warp, params.warp);
    case Trafo: return ExchangeValues(exchange, record.transformation, params.trafo);
    // The colour map lies within the pattern part of the record, but the pattern's other fields do
    // not apply to this kind and are left alone.
    case ColormapPigmentPattern: return ExchangeColorMap(exchange, record.pattern.colorMap, params);

    case Halo:
        // A halo can be read but not set. Coming from the record nothing is exchanged, so the call
        // neither changes the node nor finds a value out of range.
        if (exchange.GetDirection() != FieldExchange::Direction::ToRecord)
            return;
        ExchangeValues(exchange, record.halo, params.halo);
        return ExchangeColorMap(exchange, record.halo.colorMap, params);

    case DirectCode: return exchange(record.text, params.text);
    case Comment:
    // The exchange takes the room for the text from the type of the array, and the cast sets it to
    // ZELTO_TEXT_SIZE for these two kinds. DirectCode goes by the declared size of the field.
    case VextralDef: return exchange(reinterpret_cast<char(&)[ZELTO_TEXT_SIZE]>(record.text), params.text);

    case SolidColor:
    case AmbientColor:
    case ReflectionColor:
    case QuickColor:
    case AbsorptionColor:
    case EmissionColor:
    case ScatteringColor:
    // All these kinds share the one colour field of the record.
    case FadeColor: return exchange.Rgbft(record.color, params.color);

    case BlockPatternTexture:
    case BlockPatternSolidColor:
    case BlockPatternPigment:
    case BlockPatternNormal:
    case BlockPatternDensity: return ExchangeValues(exchange, record.blocks, params.block);

    // A node with a colour map has the map exchanged first and then falls through to the pattern
    // fields that it shares with the kinds below.
    case ColormapNoisePattern: ExchangeColorMap(exchange, record.pattern.colorMap, params); [[fallthrough]];
    case TexturemapNoisePattern:
    case PigmentmapNoisePattern:
    case NormalmapNoisePattern:
    case NormalNoisePattern:
    case DensityNoisePattern:
    // The kind goes along because it decides which pattern types are allowed.
    case DensitymapNoisePattern: return ExchangeValues(exchange, record.pattern, params.pattern, record.version, kind);

    // The same order as for the patterns: first the colour map, here from the bitmap part of the
    // record, then the fields common to all picture kinds.
    case ColormapImagePattern: ExchangeColorMap(exchange, record.bitmap.colorMap, params); [[fallthrough]];
    case PigmentmapImagePattern:
    case NormalmapImagePattern:
    case TexturemapImagePattern:
    case Materialmap:
    case Imagemap:
    case Bumpmap:
    case BitmapModifiers: return ExchangeValues(exchange, record.bitmap, params.picture);

    // Other kinds have no fields to exchange, which is no error: GetMaterialItemInfo still reports
    // their name, kind and child count.
    default: return;
    }
}

} // namespace zelto
