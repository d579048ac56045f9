// The functions whose shapes and renderers this version lacks. They are exported so that programs link.

#include "renderer/api/Handles.h"

using namespace vextral;

VxHandle CreateCone(VxHandle, double, double, double, double, double, double, double, double)
{
    return nullptr;
}

VxHandle CreateCylinder(VxHandle, double, double, double, double, double, double, double)
{
    return nullptr;
}

VxHandle CreateTorus(VxHandle, double, double, double, double, double, double, double, double)
{
    return nullptr;
}

VxHandle CreateSuperQ(VxHandle, double, double)
{
    return nullptr;
}

VxHandle CreateBilinear(VxHandle, const double*)
{
    return nullptr;
}

VxHandle CreatePolygon(VxHandle, int, const double*)
{
    return nullptr;
}

VxHandle CreateTri(VxHandle, const double*, const double*)
{
    return nullptr;
}

VxHandle CreateBlob(VxHandle)
{
    return nullptr;
}

VxHandle AddBlobSphereComponent(VxHandle, VxHandle, double, double, double, double, double)
{
    return nullptr;
}

int AddBlobCylinderComponent(VxHandle, VxHandle, double, double, double, double, double, double, double, double)
{
    return 0;
}

VxHandle CreateGlyph(VxHandle)
{
    return nullptr;
}

VxHandle CreateSweep(VxHandle, int, int, const double*)
{
    return nullptr;
}

VxHandle AddContour(VxHandle, VxHandle, int, int, const double*)
{
    return nullptr;
}

void ModifySweepVertices(VxHandle, VxHandle, int, int, const double*) {}

VxHandle CreateLathe(VxHandle, int, int, const double*)
{
    return nullptr;
}

void ModifyLatheVertices(VxHandle, VxHandle, int, int, const double*) {}

void SetConeEndcaps(VxHandle, VxHandle, int) {}

int GetConeEndcaps(VxHandle, VxHandle, int* flags)
{
    Give(flags, 0);
    return 0;
}

void SetConeRadii(VxHandle, VxHandle, double, double) {}

void SetTorusRadii(VxHandle, VxHandle, double, double) {}

void SetTorusSolver(VxHandle, VxHandle, int) {}

void SetSuperQPowers(VxHandle, VxHandle, double, double) {}

void GetSuperQPowers(VxHandle, VxHandle, double* first, double* second)
{
    Give(first, 0);
    Give(second, 0);
}

void SetBlobThreshold(VxHandle, VxHandle, double) {}

void SetBlobSolver(VxHandle, VxHandle, int) {}

void SetGlyphExtrusion(VxHandle, VxHandle, double, double) {}

VxHandle SetGlyphConeFlag(VxHandle, VxHandle, int)
{
    return nullptr;
}

void RenderScene(VxHandle, VxHandle) {}

int Render(VxHandle, VxHandle, int, int, AbortCallback, PixelCallback, void*)
{
    return 0;
}

void Scanner(VxHandle, VxHandle, int, int, AbortCallback, PixelCallback, void*) {}

int OutlineSetup(VxHandle, VxHandle, int, int, AbortCallback, SegmentCallback, void*)
{
    return 0;
}

void OutlineScene(VxHandle, VxHandle) {}

int OutlineCleanup(VxHandle, VxHandle)
{
    return 0;
}

int Outline(VxHandle, VxHandle, int, int, AbortCallback, SegmentCallback, void*)
{
    return 0;
}

int HiddenLine(VxHandle, VxHandle, int, int, AbortCallback, PixelCallback, void*)
{
    return 0;
}

void TesselateAll(VxHandle, VxHandle, AbortCallback, TesselationCallback, void*) {}

void TesselatePrim(VxHandle, VxHandle, VxHandle, AbortCallback, TesselationCallback, void*) {}

int DrawLine(VxHandle, VxHandle, int, PixelCallback, double, double, double, double, double, double, const float*,
             void*)
{
    return 0;
}

int DrawTriangle(VxHandle, VxHandle, int, PixelCallback, const double*, const double*, const double*, void*)
{
    return 0;
}
