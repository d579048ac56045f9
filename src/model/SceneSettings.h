#pragma once

#include "foundation/Maths.h"
#include "model/Fog.h"

#include <string>
#include <vector>

namespace zelto {

/// The medium that fills the whole scene.
struct GlobalMedia {
    bool on = false;
    std::string name;                   ///< Of a media node among the materials.
    std::vector<std::string> available; ///< What a dialog offers; never saved.
};

/// The scene-wide settings that end up in the render, named as POV-Ray names them.
struct SceneSettings {
    static constexpr const char* kNewComment = "This scene was created with Zelto V3.5 For Windows.";

    int wireDensity = 100; ///< The detail of user-defined objects, 1 to 100 percent.
    Vector3 backgroundColor;
    double adcBailout = 1.0 / 255.0;
    Vector3 ambientLight{1.0, 1.0, 1.0};
    double assumedGamma = 1.8;
    Vector3 iridWavelength{0.25, 0.18, 0.14};
    unsigned maxIntersections = 64;
    unsigned maxTraceLevel = 10;
    unsigned numberOfWaves = 10;
    unsigned noiseGenerator = 2;
    bool hfGray16 = false;
    std::string charset = "utf8"; ///< Or "ascii".

    bool radiosityOn = false;
    double radBrightness = 1.0;
    int radCount = 35;
    double radErrorBound = 1.8;
    double radGrayThreshold = 0.0;
    double radLowErrorFactor = 0.5;
    double radMinimumReuse = 0.015;
    int radNearestCount = 5;
    int radRecursionLimit = 3;
    double radAdcBailout = 0.01;
    double radMaxSample = -1.0;
    double radPretraceStart = 0.08;
    double radPretraceEnd = 0.04;
    bool radAlwaysSample = true;
    bool radMedia = false;
    bool radNormal = false;

    bool photonsOn = false;
    double photonAdcBailout = 0.01;
    double photonSpacing = 1.0; ///< 0: the count is used.
    int photonCount = 0;
    int photonGatherMin = 20;
    int photonGatherMax = 100;
    int photonMedia = 0;
    double photonMediaFactor = 1.0;
    double photonJitter = 0.4;
    int photonMaxTraceLevel = 5;
    double photonAutostop = 0.5;
    double photonRadius = 0.0;
    double photonExpandIncrease = 0.2;
    double photonExpandMin = 40.0;

    std::string includes;     ///< File names, separated by "|".
    bool includeFirst = true; ///< They stand before the global settings, not behind them.
    std::string comment = kNewComment;
    GlobalMedia globalMedia;
    bool fogOn = true;
    std::vector<Fog> fogs;

    /// Drops what belongs to one scene: grey pictures, fogs, background, global media, includes and comment.
    void ResetForNewScene();

    void Save(RecordWriter& out) const;
    void Load(RecordReader& in);
};

} // namespace zelto
