#pragma once

#include "foundation/Maths.h"

namespace zelto {

class RecordReader;
class RecordWriter;

enum class FogType { Constant = 1, Ground = 2 };

struct FogColor {
    double red = 0.6;
    double green = 0.6;
    double blue = 0.6;
    double filter = 0.0;
    double transmit = 0.0;
};

/// One fog of a scene. The values are POV-Ray's of the same name.
struct Fog {
    FogType type = FogType::Constant;
    double distance = 10.0;
    FogColor color;
    Vector3 turbulence;
    double turbDepth = 0.0;
    double omega = 0.5;
    double lambda = 2.0;
    unsigned octaves = 6;
    double fogOffset = 0.0;
    double fogAlt = 5.0;
    Vector3 up{0.0, 0.0, 1.0};

    void Save(RecordWriter& out) const;
    void Load(RecordReader& in);
};

} // namespace zelto
