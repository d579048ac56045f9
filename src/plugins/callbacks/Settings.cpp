// The settings of the scene and of its render.

#include "model/CZeltoDoc.h"
#include "plugins/HostCall.h"
#include "plugins/PluginHandles.h"
#include "plugins/PluginHost.h"
#include "plugins/callbacks/FieldExchange.h"
#include "plugins/callbacks/SceneCallbacks.h"
#include "povray/export/StartFiles.h"

namespace zelto {

namespace {

// Moves scene settings between the document and a plugin's record, and hands out the render
// settings. One set of exchange functions serves both directions, so a field is listed once, and
// the FieldExchange carries the direction and whether the values were valid. Reading fills the
// record from a copy of the settings. Writing lays the record over such a copy, collects the fogs
// through the plugin's own function, and installs the result in a single edit, so a refusal on the
// way leaves the document unchanged. The record's version decides which later fields are read.
constexpr int kSettingsWithDensity = 101;
constexpr int kSettingsWithPhotons = 104;
// An upper limit on the count that a plugin may claim, tested before its fog function is called
// even once.
constexpr int kMaxFogs = INT16_MAX;
// The range for counts: a negative one from a plugin makes the exchange invalid.
constexpr auto kCount = FieldExchange::kNotNegative;

void ExchangeGlobals(FieldExchange& exchange, ZeltoSceneSettingsRecord& record, SceneSettings& settings)
{
    exchange(record.background, settings.backgroundColor);
    exchange(record.ambientLight, settings.ambientLight);
    exchange(record.adcBailout, settings.adcBailout);
    exchange(record.assumedGamma, settings.assumedGamma);
    exchange(record.iridWavelength, settings.iridWavelength);
    exchange(record.maxIntersections, settings.maxIntersections, kCount);
    exchange(record.maxTraceLevel, settings.maxTraceLevel, kCount);
    exchange(record.numberOfWaves, settings.numberOfWaves, kCount);
    exchange(record.hfGray16, settings.hfGray16);
    // A record of version 100 gives no density, so the scene keeps its own. When the record is
    // being filled, the field is written whatever the version.
    if (record.version >= kSettingsWithDensity || exchange.GetDirection() == FieldExchange::Direction::ToRecord)
        exchange(record.wireDensity, settings.wireDensity);

    // Brought into range and not refused: a plugin's 250 becomes 100 and its 0 becomes 1. It also
    // runs when reading, which is harmless because callers pass a copy of the settings.
    settings.wireDensity = std::clamp(settings.wireDensity, 1, 100);

    exchange(record.hasGlobalMedia, settings.globalMedia.on);
    exchange(record.globalMedia, settings.globalMedia.name);
}

void ExchangeRadiosity(FieldExchange& exchange, ZeltoSceneSettingsRecord& record, SceneSettings& settings)
{
    exchange(record.radiosityOn, settings.radiosityOn);
    exchange(record.radiosityBrightness, settings.radBrightness);
    exchange(record.radiosityCount, settings.radCount, kCount);
    exchange(record.radiosityErrorBound, settings.radErrorBound);
    exchange(record.radiosityGrayThreshold, settings.radGrayThreshold);
    exchange(record.radiosityLowErrorFactor, settings.radLowErrorFactor);
    exchange(record.radiosityMinimumReuse, settings.radMinimumReuse);
    exchange(record.radiosityNearestCount, settings.radNearestCount, kCount);
    exchange(record.radiosityRecursionLimit, settings.radRecursionLimit, kCount);
    exchange(record.radiosityAdcBailout, settings.radAdcBailout);
    exchange(record.radiosityMaxSample, settings.radMaxSample);
    exchange(record.radiosityPretraceStart, settings.radPretraceStart);
    exchange(record.radiosityPretraceEnd, settings.radPretraceEnd);
    // Three switches share this one integer, each with its own bit. GetSceneSettings zeroes it
    // before the exchange, so no bits of the plugin's remain.
    int32_t& flags = record.radiosityFlags;
    exchange.Bit(flags, ZELTO_RADIOSITY_ALWAYS_SAMPLE, settings.radAlwaysSample);
    exchange.Bit(flags, ZELTO_RADIOSITY_MEDIA, settings.radMedia);
    exchange.Bit(flags, ZELTO_RADIOSITY_NORMAL, settings.radNormal);
}

// Works on a separate block that the record only points to. The caller has to make sure that the
// pointer is set and the version new enough.
void ExchangePhotons(FieldExchange& exchange, ZeltoPhotonsBlock& record, SceneSettings& settings)
{
    exchange(record.on, settings.photonsOn);
    exchange(record.adcBailout, settings.photonAdcBailout);
    exchange(record.spacing, settings.photonSpacing);
    exchange(record.count, settings.photonCount, kCount);
    exchange(record.gatherMinimum, settings.photonGatherMin, kCount);
    exchange(record.gatherMaximum, settings.photonGatherMax, kCount);
    exchange(record.media, settings.photonMedia, kCount);
    exchange(record.mediaFactor, settings.photonMediaFactor);
    exchange(record.jitter, settings.photonJitter);
    exchange(record.maxTraceLevel, settings.photonMaxTraceLevel, kCount);
    exchange(record.autostop, settings.photonAutostop);
    exchange(record.radius, settings.photonRadius);
    // The pair is ordered: the increase first, the minimum second.
    exchange(record.expandThresholds[0], settings.photonExpandIncrease);
    exchange(record.expandThresholds[1], settings.photonExpandMin);
}

// Has to pass before ExchangeSettings, which follows the photon pointer without checking the
// block's size.
int CheckSettings(ZeltoSceneSettingsRecord* record)
{
    if (const int refusal = CheckRecord(record, ZELTO_SCENE_SETTINGS_VERSION))
        return refusal;
    // In a record older than 104 the pointer is not even looked at, as it may hold anything. A
    // null one in a newer record just means that photons are left out.
    const bool holdsPhotons = record->version >= kSettingsWithPhotons && record->photons;
    return holdsPhotons && !HasRoom(*record->photons) ? ZELTO_ERROR_SIZE : ZELTO_OK;
}

/// Without the fogs and the two long texts.
FieldExchange ExchangeSettings(FieldExchange::Direction direction, ZeltoSceneSettingsRecord& record,
                               SceneSettings& settings)
{
    FieldExchange exchange(direction);
    ExchangeGlobals(exchange, record, settings);
    ExchangeRadiosity(exchange, record, settings);
    // The same condition as in CheckSettings; the two must stay in step, or a block of unchecked
    // size would be read or written.
    if (record.version >= kSettingsWithPhotons && record.photons)
        ExchangePhotons(exchange, *record.photons, settings);
    // Returned so that the caller can ask whether all fields were valid. SetSceneSettings does;
    // GetSceneSettings has no need to.
    return exchange;
}

/// False when the record holds what a fog can't.
bool ExchangeFog(FieldExchange::Direction direction, ZeltoFogRecord& record, Fog& fog)
{
    FieldExchange exchange(direction);
    // Only types from constant to ground are valid; another value makes the whole fog invalid.
    exchange(record.type, fog.type, {ZELTO_FOG_CONSTANT, ZELTO_FOG_GROUND});
    exchange(record.distance, fog.distance);
    exchange(record.turbulence, fog.turbulence);
    exchange(record.offset, fog.fogOffset);
    exchange(record.altitude, fog.fogAlt);
    exchange(record.turbulenceDepth, fog.turbDepth);
    exchange(record.octaves, fog.octaves, kCount);
    exchange(record.omega, fog.omega);
    exchange(record.lambda, fog.lambda);
    exchange(record.up, fog.up);
    exchange.Rgbft(record.color, fog.color);
    return exchange.IsValid();
}

int GetSceneFog(int index, ZeltoFogRecord* record)
{
    if (const int refusal = CheckRecord(record, ZELTO_FOG_VERSION))
        return refusal;
    return CallHost([&](PluginHost& host) {
        const std::vector<Fog>& fogs = host.GetSession().GetDocument().GetSettings().fogs;
        if (index < 0 || index >= std::ssize(fogs))
            return ZELTO_ERROR_RANGE;
        // A copy, since the exchange takes a fog it could change, and the document's own is const
        // here.
        Fog fog = fogs[index];
        ExchangeFog(FieldExchange::Direction::ToRecord, *record, fog);
        return ZELTO_OK;
    });
}

// Calls the plugin back once for each fog, with its own settings record as the first argument.
// `fogs` may be partly filled when this fails, so the caller must then drop it.
int GatherFogs(ZeltoSceneSettingsRecord& settings, std::vector<Fog>& fogs)
{
    const int count = settings.fogCount;
    // A count of zero or less is no error: the loop does not run and the list stays empty.
    if (count > kMaxFogs)
        return ZELTO_ERROR_FAILED;
    for (int index = 0; index < count; ++index) {
        ZeltoFogRecord record{};
        record.size = sizeof record;
        record.version = ZELTO_FOG_VERSION;
        Fog fog;
        // Filled with the defaults of a new Fog first, so the plugin needs to set only the fields
        // that differ. Record and fog are made anew each turn, and nothing carries over from the
        // one before.
        ExchangeFog(FieldExchange::Direction::ToRecord, record, fog);
        // A fog that the plugin declines is skipped: with a count of 3 and the second declined,
        // the scene gets two.
        if (settings.SupplyFog(&settings, index, &record) != ZELTO_OK)
            continue;
        // One invalid fog, on the other hand, rejects the whole set.
        if (!ExchangeFog(FieldExchange::Direction::FromRecord, record, fog))
            return ZELTO_ERROR_RANGE;
        fogs.push_back(fog);
    }
    return ZELTO_OK;
}

int GetSceneSettings(ZeltoSceneSettingsRecord* record)
{
    if (const int refusal = CheckSettings(record))
        return refusal;
    return CallHost([&](PluginHost& host) {
        const CZeltoDoc& document = host.GetSession().GetDocument();
        // A copy, because the exchange functions take settings they may write to.
        SceneSettings settings = document.GetSettings();
        record->zero[0] = record->zero[1] = record->radiosityFlags = 0;
        ExchangeSettings(FieldExchange::Direction::ToRecord, *record, settings);
        // The copy of the settings dies with this function, so the record can't point into it; the
        // handles keep the text for the plugin instead.
        record->includes = host.GetHandles().KeepText(settings.includes);
        record->comment = host.GetHandles().KeepText(settings.comment);
        record->fogCount = static_cast<int32_t>(settings.fogs.size());
        // Fogs are not in the record. The plugin fetches them through this function with indices
        // from 0 to fogCount - 1.
        record->GetSceneFog = GetSceneFog;
        record->layerCount = static_cast<int32_t>(document.GetLayers().size());
        FillLayerCallbacks(*record);
        return ZELTO_OK;
    });
}

int SetSceneSettings(ZeltoSceneSettingsRecord* record)
{
    if (const int refusal = CheckSettings(record))
        return refusal;
    return CallHost([&](PluginHost& host) -> int {
        CZeltoDoc& document = host.GetSession().GetDocument();
        // All changes gather in this copy until the edit at the end.
        SceneSettings settings = document.GetSettings();
        if (!ExchangeSettings(FieldExchange::Direction::FromRecord, *record, settings).IsValid())
            return ZELTO_ERROR_RANGE;
        // Null keeps the scene's text, while an empty string clears it. The same goes for the
        // comment.
        if (record->includes)
            settings.includes = record->includes;
        if (record->comment)
            settings.comment = record->comment;
        // Without a supplying function the scene keeps its fogs. With one the list is replaced as
        // a whole, so a function and a count of 0 remove them all.
        if (std::vector<Fog> fogs; record->SupplyFog) {
            if (const int refusal = GatherFogs(*record, fogs))
                return refusal;
            settings.fogs = std::move(fogs);
        }

        // Of all the settings here, only a changed wire density is announced as a change of shape.
        // It has to be compared before the settings are moved away.
        const bool rebuilds = settings.wireDensity != document.GetSettings().wireDensity;
        // A change of shape is refused during a scene walk. The other settings can still be
        // changed then, if the density stays the same.
        if (rebuilds && SceneWalk::IsRunning())
            return ZELTO_ERROR_NOT_NOW;
        // The settings are moved out in the edit, so `settings` must not be used after this.
        host.GetSession().Edit(nullptr, rebuilds ? Change::Shape : Change::Value,
                               [&] { document.SetSettings(std::move(settings)); });
        return ZELTO_OK;
    });
}

void FillRenderSettings(const CZeltoDoc& document, ZeltoRenderSettings& record)
{
    const GlobalState& state = document.GetContext().state;
    // Width and height come from this result and not straight from the state, so they agree with
    // the camera's aspect where it applies.
    const RenderSize size = ApplyCameraAspect(document);
    // Wipes whatever the plugin had put in, so a field not set below reads as zero.
    record = {};
    record.version = ZELTO_RENDER_SETTINGS_VERSION;
    record.one[0] = record.one[1] = 1;
    record.antialiasing = state.Antialiasing;
    record.antialiasThreshold = state.AntialiasThreshold;
    record.continueTrace = state.Continue;
    record.display = state.Display;
    record.useCameraAspect = state.UseCamAspect;
    record.width = size.width;
    record.height = size.height;
    record.povVersion = state.TargetPOVVersion;
    record.mosaic = state.MosaicInUse;
    record.mosaicBegin = state.MosaicBegin;
    record.mosaicEnd = state.MosaicEnd;
    // Taken from the scene, while the fields around it come from the program's global state.
    record.radiosity = document.GetSettings().radiosityOn;
    record.jitterAmount = state.JitterRays;
    record.jitterRays = state.JitterNumRays;
    record.samplingMethod = state.SamplingMethod;
    // The overload for arrays takes the size from the field itself; a longer text is cut to fit,
    // with its terminator.
    CopyText(record.outputType, state.OutputFormat);
    record.samplingDepth = state.SamplingMethodDepth;
    record.outputAlpha = state.OutputAlpha;
    CopyText(record.includeFile, state.IncludeFilePOV);
    CopyText(record.outputFolder, state.PrintPathPOV);
    CopyText(record.povExecutable, state.POVRayEXE);
}

// The record's own version and size are not consulted and all of it is overwritten, so it must be
// a full ZeltoRenderSettings.
int GetRenderSettings(int which, ZeltoRenderSettings* record)
{
    if (!record)
        return ZELTO_ERROR_NULL;
    if (which != 0 && which != 1)
        return ZELTO_ERROR_RANGE;
    return CallHost([&](PluginHost& host) {
        FillRenderSettings(host.GetSession().GetDocument(), *record);
        return ZELTO_OK;
    });
}

} // namespace

// GetSceneFog has no entry here: plugins receive it inside the record that GetSceneSettings fills.
void FillSettingsCallbacks(ZeltoSceneTable& table)
{
    table.GetSceneSettings = GetSceneSettings;
    table.SetSceneSettings = SetSceneSettings;
    table.GetRenderSettings = GetRenderSettings;
}

} // namespace zelto
