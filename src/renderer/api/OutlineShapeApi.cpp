#include "renderer/api/Arrays.h"
#include "renderer/api/Handles.h"
#include "renderer/curves/LathePrim.h"
#include "renderer/curves/SweepPrim.h"

using namespace vextral;

namespace {

template <class T>
VxHandle CreateFromPoints(VxHandle scene, int kind, int n, const double* points3)
{
    return IsArray(points3, n) ? Guarded([&] { return CreatePrim<T>(scene, kind, VectorsFrom(points3, n)); }) : nullptr;
}

/// The handle, when the points were taken.
template <class T>
VxHandle GivePoints(VxHandle prim, void (T::*take)(int, std::span<const RtVector>), int kind, int n,
                    const double* points3)
{
    return Reshape<T>(IsArray(points3, n) ? prim : nullptr, [&](T& p) {
        (p.*take)(kind, VectorsFrom(points3, n));
        return prim;
    });
}

} // namespace

VxHandle CreateGlyph(VxHandle scene)
{
    return CreatePrim<SweepPrim>(scene);
}

VxHandle CreateSweep(VxHandle scene, int kind, int n, const double* points3)
{
    return CreateFromPoints<SweepPrim>(scene, kind, n, points3);
}

VxHandle AddContour(VxHandle, VxHandle sweep, int kind, int n, const double* points3)
{
    return GivePoints(sweep, &SweepPrim::AddContour, kind, n, points3);
}

void ModifySweepVertices(VxHandle, VxHandle sweep, int kind, int n, const double* points3)
{
    GivePoints(sweep, &SweepPrim::SetContour, kind, n, points3);
}

void SetGlyphExtrusion(VxHandle, VxHandle prim, double bottom, double top)
{
    Reshape<SweepPrim>(prim, [&](SweepPrim& p) { p.SetExtrusion(bottom, top); });
}

VxHandle SetGlyphConeFlag(VxHandle, VxHandle prim, int on)
{
    return Reshape<SweepPrim>(prim, [&](SweepPrim& p) {
        p.SetCone(on != 0);
        return prim;
    });
}

VxHandle CreateLathe(VxHandle scene, int kind, int n, const double* points3)
{
    return CreateFromPoints<LathePrim>(scene, kind, n, points3);
}

void ModifyLatheVertices(VxHandle, VxHandle lathe, int kind, int n, const double* points3)
{
    GivePoints(lathe, &LathePrim::SetProfile, kind, n, points3);
}
