#include "renderer/api/Handles.h"
#include "renderer/textures/Emboss.h"
#include "renderer/textures/Noise.h"
#include "renderer/textures/Shapers.h"

using namespace vextral;

void fnoise(const double* p3, double scale, double weight, int octaves, double* out)
{
    Give(out, p3 ? FractalNoise({p3[0], p3[1], p3[2]}, scale, weight, octaves) : 0);
}

void dnoise(const double* p3, double* out3, double scale, double weight, int octaves)
{
    GiveTriple(out3, p3 ? VectorNoise({p3[0], p3[1], p3[2]}, scale, weight, octaves) : RtVector{});
}

void bias(double b, double t, double* out)
{
    Give(out, Bias(b, t));
}

void gain(double g, double t, double* out)
{
    Give(out, Gain(g, t));
}

void ramp(double t, double* out)
{
    Give(out, Ramp(t));
}

void sawtooth(double t, double* out)
{
    Give(out, Sawtooth(t));
}

void* emboss(int width, int height, unsigned char** src, int depth, double lx, double ly, double lz,
             unsigned char** dst)
{
    return Emboss(width, height, src, depth, {lx, ly, lz}, dst);
}

void* emboss16(int width, int height, unsigned short** src, int depth, double lx, double ly, double lz,
               unsigned char** dst)
{
    return Emboss(width, height, src, depth, {lx, ly, lz}, dst);
}
