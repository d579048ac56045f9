#include "model/SceneSettings.h"

#include "model/file/RecordReader.h"
#include "model/file/RecordWriter.h"

namespace zelto {

namespace {

constexpr int kFogRecordBytes = 2 * 4 + 17 * 8;

} // namespace

void SceneSettings::ResetForNewScene()
{
    m_fogs.clear();
    m_backgroundColor = {};
    m_globalMedia = {};
    m_includes.clear();
    m_comment = kNewComment;
}

/// The fields in front of the long texts, in the file's order.
template <class Settings, class Function>
void SceneSettings::ForStoredFields(Settings& s, Function function)
{
    function(s.m_backgroundColor, s.m_adcBailout, s.m_ambientLight, s.m_assumedGamma, s.m_iridWavelength,
             s.m_maxIntersections, s.m_maxTraceLevel, s.m_numberOfWaves, s.m_noiseGenerator, s.m_hfGray16,
             s.m_wireDensity, s.m_charset);
    function(s.m_radiosityOn, s.m_radBrightness, s.m_radCount, s.m_radErrorBound, s.m_radGrayThreshold,
             s.m_radLowErrorFactor, s.m_radMinimumReuse, s.m_radNearestCount, s.m_radRecursionLimit, s.m_radAdcBailout,
             s.m_radMaxSample, s.m_radPretraceStart, s.m_radPretraceEnd, s.m_radAlwaysSample, s.m_radMedia,
             s.m_radNormal);
    function(s.m_photonsOn, s.m_photonAdcBailout, s.m_photonSpacing, s.m_photonCount, s.m_photonGatherMin,
             s.m_photonGatherMax, s.m_photonMedia, s.m_photonMediaFactor, s.m_photonJitter, s.m_photonMaxTraceLevel,
             s.m_photonAutostop, s.m_photonRadius, s.m_photonExpandIncrease, s.m_photonExpandMin);
    function(s.m_includeFirst);
}

void SceneSettings::Save(RecordWriter& out) const
{
    ForStoredFields(*this, [&](const auto&... fields) { out.Write(fields...); });
    out.WriteLongText(m_includes);
    out.WriteLongText(m_comment);
    out.Write(m_globalMedia.on);
    out.WriteLongText(m_globalMedia.name);
    out.Write(m_fogOn);
    out.WriteCount(m_fogs.size());
    for (const Fog& fog : m_fogs)
        fog.Save(out);
}

void SceneSettings::Load(RecordReader& in)
{
    ForStoredFields(*this, [&](auto&... fields) { in.Read(fields...); });
    SetWireDensity(m_wireDensity);
    if (m_charset != "ascii")
        m_charset = "utf8";
    m_noiseGenerator = std::clamp(m_noiseGenerator, 1u, 3u);

    in.ReadLongText(m_includes);
    in.ReadLongText(m_comment);
    in.Read(m_globalMedia.on);
    in.ReadLongText(m_globalMedia.name);
    in.Read(m_fogOn);
    m_fogs.assign(in.CheckCount(in.ReadWord(), kFogRecordBytes), Fog());
    for (Fog& fog : m_fogs)
        fog.Load(in);
}

} // namespace zelto
