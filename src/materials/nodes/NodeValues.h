#pragma once

#include "foundation/Maths.h"

namespace zelto {

/// How a surface reflects light. The defaults are the prototype: what equals them is left out of POV-Ray's text.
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

    bool IsEqual(const FinishValues& other) const;
};

/// What happens to light inside an object. The defaults are the prototype.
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

    bool IsEqual(const InteriorValues& other) const;
};

} // namespace zelto
