#pragma once

// The values of the nodes. The defaults of each struct are its prototype: what a new node holds, and what is left out
// of POV-Ray's text. An enumeration may hold any number that a file held.

#include "foundation/Maths.h"

#include <string>
#include <type_traits>
#include <vector>

namespace zelto {

class Stream;

/// POV-Ray takes no longer map, of any kind.
inline constexpr int kMaxMapEntries = 256;

/// What happens to light inside an object.
struct InteriorValues {
    double ior = 1;
    bool causticsOn = false;
    double caustics = 1;
    bool fadeOn = false;
    double fadeDistance = 10;
    double fadePower = 2;
    bool dispersionOn = false;
    double dispersion = 1;
    int dispersionSamples = 7;
};

/// How a surface reflects light.
struct FinishValues {
    double ambient = 0.1;
    double diffuse = 0.6;
    double brilliance = 1;
    double phong = 0;
    double phongSize = 40;
    double specular = 0;
    double roughness = 0.05;
    bool metallicOn = false;
    double metallicAmount = 0;
    bool reflectionOn = false;
    double reflectionMinimum = 0;
    double reflectionMaximum = 0;
    bool conserveEnergy = false;
    bool fresnel = false;
    double reflectionFalloff = 1;
    double reflectionExponent = 1;
    double reflectionMetallic = 0;
    bool iridescenceOn = false;
    double iridescenceAmount = 1;
    double iridescenceThickness = 0.5;
    Vector3 iridescenceTurbulence{1, 1, 1};
    double crand = 0;
    /// The refraction that finishes carried before there were interiors: read, but neither written nor compared.
    InteriorValues legacyInterior{};
};

enum class ScatteringType { NotUsed, Isotropic, MieHazy, MieMurky, Rayleigh, HenyeyGreenstein };

/// How the particles of a media are sampled, and how they scatter light.
struct MediaValues {
    int intervals = 10;
    int samplesMinimum = 1;
    int samplesMaximum = 1;
    double confidence = 0.9;
    double variance = 1.0 / 128;
    double ratio = 0.9;
    bool scatteringOn = false;
    ScatteringType scatteringType = ScatteringType::Isotropic;
    double eccentricity = 0;
    bool extinctionOn = false;
    double extinction = 1;
};

enum class HaloType { Attenuating, Emitting, Glowing, Dust };
enum class HaloFunction { Constant, Linear, Cubic, Poly };
enum class HaloMapping { Planar, Spherical, Cylindrical, Box };

struct HaloValues {
    HaloType haloType = HaloType::Emitting;
    HaloFunction densityFunction = HaloFunction::Constant;
    double maxValue = 1;
    double exponent = 1;
    HaloMapping mapping = HaloMapping::Spherical;
    ScatteringType dustType = ScatteringType::Isotropic;
    double eccentricity = 0;
    double samples = 10;
    int aaLevel = 0;
    double aaThreshold = 0.3;
    double jitter = 0;
};

// clang-format off
enum class PatternType {
    Agate, Bozo, Crackle, Gradient, Granite, Leopard, Fractal, Marble, Onion, Radial,
    Spiral1, Spiral2, Spotted, Wood, Bumps, Ripples, Dents, Waves, Wrinkles, Quilted,
    Average, Boxed, Cylindrical, Planar, Spherical, DensityFile, Cells, Facets, Slope,
};
// clang-format on
enum class FractalKind { Mandel, Julia };
enum class CrackleOption { Form, Metric, Offset, Solid };

/// The parameters of all patterns side by side; `type` tells which of them count.
struct PatternValues {
    PatternType type = PatternType::Agate;
    double agateTurb = 1;
    Vector3 gradient{0, 0, 1};
    FractalKind fractalKind = FractalKind::Mandel;
    int iterations = 25;
    /// x and y are the complex number.
    Vector3 juliaParam{};
    int magnet = 0;
    int exponent = 2;
    int exteriorType = 1;
    double exteriorFactor = 1;
    int interiorType = 0;
    double interiorFactor = 1;
    double control0 = 0;
    double control1 = 1;
    int arms = 5;
    double bumpAmount = 0.5;
    std::string df3File = "spiral.df3";
    int df3Interpolate = 0;
    CrackleOption crackleOption = CrackleOption::Form;
    Vector3 crackleForm{-1, 1, 0};
    double crackleMetric = 2;
    double crackleOffset = 0;
    double facetsCoords = 0;
    double facetsSize = 0.1;
    double facetsMetric = 2;
    Vector3 slopeDirection{0, 0, 1};
    double slopeLow = 0;
    double slopeHigh = 0;
    Vector3 altitude{};
    double altitudeLow = 0;
    double altitudeHigh = 0;
};

enum class BlockType { Checker, Hexagon, Brick };

struct BlockValues {
    BlockType blockType = BlockType::Checker;
    bool brickSizeIsVector = true;
    double brickSize = 1;
    Vector3 brickSizeVector{8, 3, 4.5};
    double mortar = 0.5;
};

/// The filter or transmit of one color of a picture's palette.
struct BitmapIndexValue {
    int index = 0;
    double value = 0;
};

enum class ImageType { Gif, Tga, Iff, Ppm, Pgm, Png, Sys, Jpeg };
enum class MapType { Planar = 0, Spherical = 1, Cylindrical = 2, Toroidal = 5, Parametric = 8 };

/// A picture, and how it is laid on an object.
struct BitmapValues {
    std::string fileName = "povmap.gif";
    ImageType fileType = ImageType::Gif;
    MapType mapType = MapType::Planar;
    bool once = false;
    bool interpolateOn = false;
    int interpolation = 0;
    bool filterAllOn = false;
    double filterAll = 0;
    std::vector<BitmapIndexValue> filters{};
    bool transmitAllOn = false;
    double transmitAll = 0;
    std::vector<BitmapIndexValue> transmits{};
    /// For a bump map only.
    bool useIndex = false;
};

struct MapEntryValues {
    /// The entry's place in its map.
    double value = 0;
};

struct BumpSizeValues {
    double bumpSize = 1;
};

struct SlopemapEntry {
    double value = -1;
    /// x is the height, y the slope.
    Vector3 point{};
};

struct SlopemapValues {
    std::vector<SlopemapEntry> entries{};
};

enum class WaveType { Ramp, Triangle, Sine, Scallop, Cubic, Poly };

struct NoiseModifierValues {
    bool turbulenceIsVector = false;
    double turbulence = 0;
    Vector3 turbulenceVector{};
    int octaves = 6;
    double omega = 0.5;
    double lambda = 2;
    double frequency = 1;
    double phase = 0;
    WaveType waveType = WaveType::Ramp;
    double polyExponent = 1;
};

enum class WarpType { BlackHole, Repeat, Turbulence };

struct WarpValues {
    WarpType warpType = WarpType::BlackHole;

    Vector3 center{1, 1, 1};
    double radius = 1;
    double falloff = 1;
    double strength = 1;
    Vector3 repeatVector{1, 1, 1};
    Vector3 turbulenceVector{1, 1, 1};
    bool inverse = false;

    Vector3 repeatDirection{1, 0, 0};
    Vector3 offset{};
    Vector3 flip{};

    Vector3 warpTurbulence{1, 1, 1};
    int octaves = 6;
    double omega = 0.5;
    double lambda = 2;
};

struct TrafoValues {
    Vector3 scale{1, 1, 1};
    /// Degrees about x, y and z.
    Vector3 rotate{};
    Vector3 translate{};
};

// These three walk the struct's list of fields, in NodeValues.cpp.

/// A field that the stream's version lacks stays as it is.
template <class Values>
void ReadValues(Stream& stream, Values& values);
template <class Values>
void WriteValues(Stream& stream, const Values& values);
/// Reals within 1e-6.
template <class Values>
bool AreEqual(const Values& a, const std::type_identity_t<Values>& b);

} // namespace zelto
