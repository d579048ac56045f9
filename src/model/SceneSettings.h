#pragma once

#include "foundation/Maths.h"
#include "model/Fog.h"

#include <algorithm>
#include <string>
#include <utility>
#include <vector>

namespace zelto {

/// The medium that fills the whole scene.
struct GlobalMedia {
    bool on = false;
    std::string name;                   ///< Of a media node among the materials.
    std::vector<std::string> available; ///< What a dialog offers; never saved.
};

/// The scene-wide settings that end up in the render, named as POV-Ray names them. A plain value.
class SceneSettings {
public:
    static constexpr const char* kNewComment = "This scene was created with Zelto V3.5 For Windows.";

    /// Drops what belongs to one scene: fogs, background, global media, includes and comment.
    void ResetForNewScene();

    void Save(RecordWriter& out) const;
    void Load(RecordReader& in);

    /// The detail of user-defined objects, 1 to 100 percent.
    int GetWireDensity() const { return m_wireDensity; }
    void SetWireDensity(int percent) { m_wireDensity = std::clamp(percent, 1, 100); }

    const Vector3& GetBackgroundColor() const { return m_backgroundColor; }
    void SetBackgroundColor(const Vector3& value) { m_backgroundColor = value; }
    double GetAdcBailout() const { return m_adcBailout; }
    void SetAdcBailout(double value) { m_adcBailout = value; }
    const Vector3& GetAmbientLight() const { return m_ambientLight; }
    void SetAmbientLight(const Vector3& value) { m_ambientLight = value; }
    double GetAssumedGamma() const { return m_assumedGamma; }
    void SetAssumedGamma(double value) { m_assumedGamma = value; }
    const Vector3& GetIridWavelength() const { return m_iridWavelength; }
    void SetIridWavelength(const Vector3& value) { m_iridWavelength = value; }
    unsigned GetMaxIntersections() const { return m_maxIntersections; }
    void SetMaxIntersections(unsigned value) { m_maxIntersections = value; }
    unsigned GetMaxTraceLevel() const { return m_maxTraceLevel; }
    void SetMaxTraceLevel(unsigned value) { m_maxTraceLevel = value; }
    unsigned GetNumberOfWaves() const { return m_numberOfWaves; }
    void SetNumberOfWaves(unsigned value) { m_numberOfWaves = value; }
    unsigned GetNoiseGenerator() const { return m_noiseGenerator; }
    void SetNoiseGenerator(unsigned value) { m_noiseGenerator = value; }
    bool GetHfGray16() const { return m_hfGray16; }
    void SetHfGray16(bool on) { m_hfGray16 = on; }
    /// "ascii" or "utf8".
    const std::string& GetCharset() const { return m_charset; }
    void SetCharset(std::string value) { m_charset = std::move(value); }

    bool GetRadiosityOn() const { return m_radiosityOn; }
    void SetRadiosityOn(bool on) { m_radiosityOn = on; }
    double GetRadBrightness() const { return m_radBrightness; }
    void SetRadBrightness(double value) { m_radBrightness = value; }
    int GetRadCount() const { return m_radCount; }
    void SetRadCount(int value) { m_radCount = value; }
    double GetRadErrorBound() const { return m_radErrorBound; }
    void SetRadErrorBound(double value) { m_radErrorBound = value; }
    double GetRadGrayThreshold() const { return m_radGrayThreshold; }
    void SetRadGrayThreshold(double value) { m_radGrayThreshold = value; }
    double GetRadLowErrorFactor() const { return m_radLowErrorFactor; }
    void SetRadLowErrorFactor(double value) { m_radLowErrorFactor = value; }
    double GetRadMinimumReuse() const { return m_radMinimumReuse; }
    void SetRadMinimumReuse(double value) { m_radMinimumReuse = value; }
    int GetRadNearestCount() const { return m_radNearestCount; }
    void SetRadNearestCount(int value) { m_radNearestCount = value; }
    int GetRadRecursionLimit() const { return m_radRecursionLimit; }
    void SetRadRecursionLimit(int value) { m_radRecursionLimit = value; }
    double GetRadAdcBailout() const { return m_radAdcBailout; }
    void SetRadAdcBailout(double value) { m_radAdcBailout = value; }
    double GetRadMaxSample() const { return m_radMaxSample; }
    void SetRadMaxSample(double value) { m_radMaxSample = value; }
    double GetRadPretraceStart() const { return m_radPretraceStart; }
    void SetRadPretraceStart(double value) { m_radPretraceStart = value; }
    double GetRadPretraceEnd() const { return m_radPretraceEnd; }
    void SetRadPretraceEnd(double value) { m_radPretraceEnd = value; }
    bool GetRadAlwaysSample() const { return m_radAlwaysSample; }
    void SetRadAlwaysSample(bool on) { m_radAlwaysSample = on; }
    bool GetRadMedia() const { return m_radMedia; }
    void SetRadMedia(bool on) { m_radMedia = on; }
    bool GetRadNormal() const { return m_radNormal; }
    void SetRadNormal(bool on) { m_radNormal = on; }

    bool GetPhotonsOn() const { return m_photonsOn; }
    void SetPhotonsOn(bool on) { m_photonsOn = on; }
    double GetPhotonAdcBailout() const { return m_photonAdcBailout; }
    void SetPhotonAdcBailout(double value) { m_photonAdcBailout = value; }
    /// 0: the count is used.
    double GetPhotonSpacing() const { return m_photonSpacing; }
    void SetPhotonSpacing(double value) { m_photonSpacing = value; }
    int GetPhotonCount() const { return m_photonCount; }
    void SetPhotonCount(int value) { m_photonCount = value; }
    int GetPhotonGatherMin() const { return m_photonGatherMin; }
    void SetPhotonGatherMin(int value) { m_photonGatherMin = value; }
    int GetPhotonGatherMax() const { return m_photonGatherMax; }
    void SetPhotonGatherMax(int value) { m_photonGatherMax = value; }
    int GetPhotonMedia() const { return m_photonMedia; }
    void SetPhotonMedia(int value) { m_photonMedia = value; }
    double GetPhotonMediaFactor() const { return m_photonMediaFactor; }
    void SetPhotonMediaFactor(double value) { m_photonMediaFactor = value; }
    double GetPhotonJitter() const { return m_photonJitter; }
    void SetPhotonJitter(double value) { m_photonJitter = value; }
    int GetPhotonMaxTraceLevel() const { return m_photonMaxTraceLevel; }
    void SetPhotonMaxTraceLevel(int value) { m_photonMaxTraceLevel = value; }
    double GetPhotonAutostop() const { return m_photonAutostop; }
    void SetPhotonAutostop(double value) { m_photonAutostop = value; }
    double GetPhotonRadius() const { return m_photonRadius; }
    void SetPhotonRadius(double value) { m_photonRadius = value; }
    double GetPhotonExpandIncrease() const { return m_photonExpandIncrease; }
    void SetPhotonExpandIncrease(double value) { m_photonExpandIncrease = value; }
    double GetPhotonExpandMin() const { return m_photonExpandMin; }
    void SetPhotonExpandMin(double value) { m_photonExpandMin = value; }

    /// File names, separated by "|".
    const std::string& GetIncludes() const { return m_includes; }
    void SetIncludes(std::string value) { m_includes = std::move(value); }
    /// The includes stand before the global settings, not behind them.
    bool GetIncludeFirst() const { return m_includeFirst; }
    void SetIncludeFirst(bool on) { m_includeFirst = on; }
    const std::string& GetComment() const { return m_comment; }
    void SetComment(std::string value) { m_comment = std::move(value); }
    const GlobalMedia& GetGlobalMedia() const { return m_globalMedia; }
    void SetGlobalMedia(GlobalMedia value) { m_globalMedia = std::move(value); }
    bool GetFogOn() const { return m_fogOn; }
    void SetFogOn(bool on) { m_fogOn = on; }
    const std::vector<Fog>& GetFogs() const { return m_fogs; }
    void SetFogs(std::vector<Fog> value) { m_fogs = std::move(value); }

private:
    template <class Settings, class Function>
    static void ForStoredFields(Settings& settings, Function function);

    int m_wireDensity = 100;
    Vector3 m_backgroundColor;
    double m_adcBailout = 1.0 / 255.0;
    Vector3 m_ambientLight{1.0, 1.0, 1.0};
    double m_assumedGamma = 1.8;
    Vector3 m_iridWavelength{0.25, 0.18, 0.14};
    unsigned m_maxIntersections = 64;
    unsigned m_maxTraceLevel = 10;
    unsigned m_numberOfWaves = 10;
    unsigned m_noiseGenerator = 2;
    bool m_hfGray16 = false;
    std::string m_charset = "utf8";

    bool m_radiosityOn = false;
    double m_radBrightness = 1.0;
    int m_radCount = 35;
    double m_radErrorBound = 1.8;
    double m_radGrayThreshold = 0.0;
    double m_radLowErrorFactor = 0.5;
    double m_radMinimumReuse = 0.015;
    int m_radNearestCount = 5;
    int m_radRecursionLimit = 3;
    double m_radAdcBailout = 0.01;
    double m_radMaxSample = -1.0;
    double m_radPretraceStart = 0.08;
    double m_radPretraceEnd = 0.04;
    bool m_radAlwaysSample = true;
    bool m_radMedia = false;
    bool m_radNormal = false;

    bool m_photonsOn = false;
    double m_photonAdcBailout = 0.01;
    double m_photonSpacing = 1.0;
    int m_photonCount = 0;
    int m_photonGatherMin = 20;
    int m_photonGatherMax = 100;
    int m_photonMedia = 0;
    double m_photonMediaFactor = 1.0;
    double m_photonJitter = 0.4;
    int m_photonMaxTraceLevel = 5;
    double m_photonAutostop = 0.5;
    double m_photonRadius = 0.0;
    double m_photonExpandIncrease = 0.2;
    double m_photonExpandMin = 40.0;

    std::string m_includes;
    bool m_includeFirst = true;
    std::string m_comment = kNewComment;
    GlobalMedia m_globalMedia;
    bool m_fogOn = true;
    std::vector<Fog> m_fogs;
};

} // namespace zelto
