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
class Fog {
public:
    FogType GetType() const { return m_type; }
    void SetType(FogType value) { m_type = value; }
    double GetDistance() const { return m_distance; }
    void SetDistance(double value) { m_distance = value; }
    const FogColor& GetColor() const { return m_color; }
    void SetColor(const FogColor& value) { m_color = value; }
    const Vector3& GetTurbulence() const { return m_turbulence; }
    void SetTurbulence(const Vector3& value) { m_turbulence = value; }
    double GetTurbDepth() const { return m_turbDepth; }
    void SetTurbDepth(double value) { m_turbDepth = value; }
    double GetOmega() const { return m_omega; }
    void SetOmega(double value) { m_omega = value; }
    double GetLambda() const { return m_lambda; }
    void SetLambda(double value) { m_lambda = value; }
    unsigned GetOctaves() const { return m_octaves; }
    void SetOctaves(unsigned value) { m_octaves = value; }
    double GetFogOffset() const { return m_fogOffset; }
    void SetFogOffset(double value) { m_fogOffset = value; }
    double GetFogAlt() const { return m_fogAlt; }
    void SetFogAlt(double value) { m_fogAlt = value; }
    const Vector3& GetUp() const { return m_up; }
    void SetUp(const Vector3& value) { m_up = value; }

    void Save(RecordWriter& out) const;
    void Load(RecordReader& in);

private:
    FogType m_type = FogType::Constant;
    double m_distance = 10.0;
    FogColor m_color;
    Vector3 m_turbulence;
    double m_turbDepth = 0.0;
    double m_omega = 0.5;
    double m_lambda = 2.0;
    unsigned m_octaves = 6;
    double m_fogOffset = 0.0;
    double m_fogAlt = 5.0;
    Vector3 m_up{0.0, 0.0, 1.0};
};

} // namespace zelto
