#include "model/SceneSettings.h"

#include "model/file/RecordReader.h"
#include "model/file/RecordWriter.h"

#include <algorithm>

namespace zelto {

namespace {

constexpr int kFogRecordBytes = 2 * 4 + 17 * 8;

/// The fields in front of the long texts, in the file's order.
template <class Settings, class Function>
void ForStoredFields(Settings& s, Function function)
{
    function(s.backgroundColor, s.adcBailout, s.ambientLight, s.assumedGamma, s.iridWavelength, s.maxIntersections,
             s.maxTraceLevel, s.numberOfWaves, s.noiseGenerator, s.hfGray16, s.wireDensity, s.charset);
    function(s.radiosityOn, s.radBrightness, s.radCount, s.radErrorBound, s.radGrayThreshold, s.radLowErrorFactor,
             s.radMinimumReuse, s.radNearestCount, s.radRecursionLimit, s.radAdcBailout, s.radMaxSample,
             s.radPretraceStart, s.radPretraceEnd, s.radAlwaysSample, s.radMedia, s.radNormal);
    function(s.photonsOn, s.photonAdcBailout, s.photonSpacing, s.photonCount, s.photonGatherMin, s.photonGatherMax,
             s.photonMedia, s.photonMediaFactor, s.photonJitter, s.photonMaxTraceLevel, s.photonAutostop,
             s.photonRadius, s.photonExpandIncrease, s.photonExpandMin);
    function(s.includeFirst);
}

} // namespace

void SceneSettings::ResetForNewScene()
{
    hfGray16 = false;
    fogs.clear();
    backgroundColor = {};
    globalMedia = {};
    includes.clear();
    comment = kNewComment;
}

void SceneSettings::Save(RecordWriter& out) const
{
    ForStoredFields(*this, [&](const auto&... fields) { out.Write(fields...); });
    out.WriteLongText(includes);
    out.WriteLongText(comment);
    out.Write(globalMedia.on);
    out.WriteLongText(globalMedia.name);
    out.Write(fogOn);
    out.WriteCount(fogs.size());
    for (const Fog& fog : fogs)
        fog.Save(out);
}

void SceneSettings::Load(RecordReader& in)
{
    ForStoredFields(*this, [&](auto&... fields) { in.Read(fields...); });
    wireDensity = std::clamp(wireDensity, 1, 100);
    if (charset != "ascii")
        charset = "utf8";
    noiseGenerator = std::clamp(noiseGenerator, 1u, 3u);

    in.ReadLongText(includes);
    in.ReadLongText(comment);
    in.Read(globalMedia.on);
    in.ReadLongText(globalMedia.name);
    in.Read(fogOn);
    fogs.assign(in.CheckCount(in.ReadWord(), kFogRecordBytes), Fog());
    for (Fog& fog : fogs)
        fog.Load(in);
}

} // namespace zelto
