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

VxHandle CreateHeightField(VxHandle, int, int)
{
    return nullptr;
}

VxHandle CreateHeight8(VxHandle, int, int, unsigned char**)
{
    return nullptr;
}

VxHandle CreateHeight16(VxHandle, int, int, unsigned short**)
{
    return nullptr;
}

VxHandle CreateHeight(VxHandle, int, int, float**)
{
    return nullptr;
}

VxHandle CreateSphericalHeightField(VxHandle, int, int, double, double)
{
    return nullptr;
}

VxHandle CreateSphericalHeight8(VxHandle, int, int, double, double, unsigned char**)
{
    return nullptr;
}

VxHandle CreateSphericalHeight16(VxHandle, int, int, double, double, unsigned short**)
{
    return nullptr;
}

VxHandle CreateSphericalHeight(VxHandle, int, int, double, double, float**)
{
    return nullptr;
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

VxHandle CreateNURB(VxHandle, int, int, int, int, const double*, const double*, const double*)
{
    return nullptr;
}

VxHandle CreateNURB2(VxHandle, int, int, int, int, const double*, const double*, const double*)
{
    return nullptr;
}

void ModifyNURB2Vertices(VxHandle, VxHandle, const double*) {}

void AddTrimCurve(VxHandle, VxHandle, int, const double*) {}

void AddNURBTrimCurve(VxHandle, VxHandle, VxHandle) {}

VxHandle CreateSpline(VxHandle, int, int, const double*)
{
    return nullptr;
}

VxHandle CreateNURBSpline(VxHandle, int, int, const double*, const double*)
{
    return nullptr;
}

VxHandle CreateNURBSpline2(VxHandle, int, int, const double*, const double*)
{
    return nullptr;
}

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

void SmoothHeightField(VxHandle, VxHandle) {}

void UnsmoothHeightField(VxHandle, VxHandle) {}

void SetHeightBounds(VxHandle, VxHandle, float**, float**) {}

void SetSphericalHeightBounds(VxHandle, VxHandle, double, double, double, double) {}

void SetHeightFieldPoint(VxHandle, VxHandle, int, int, float) {}

void GetHeightFieldPoint(VxHandle, VxHandle, int, int, float* value)
{
    Give(value, 0);
}

void SetHeightFieldLine(VxHandle, VxHandle, int, int, const float*) {}

void* GetHeightFieldLine(VxHandle, VxHandle, int, void** samples)
{
    Give(samples, nullptr);
    return nullptr;
}

void SetHeightFieldData(VxHandle, VxHandle, int, int, float**) {}

void* GetHeightFieldData(VxHandle, VxHandle, void** rows)
{
    Give(rows, nullptr);
    return nullptr;
}

int GetHeightFieldWidth(VxHandle, VxHandle, int* n)
{
    Give(n, 0);
    return 0;
}

int GetHeightFieldLength(VxHandle, VxHandle, int* n)
{
    Give(n, 0);
    return 0;
}

int GetHeightFieldBitDepth(VxHandle, VxHandle, int* bits)
{
    Give(bits, 0);
    return 0;
}

void SetHeightFieldChunksize(VxHandle, VxHandle, int) {}

void SetHeightFieldThresholds(VxHandle, VxHandle, double, double) {}

void SetHeightFieldThresholds2(VxHandle, VxHandle, double, double) {}

void SetNURBHint(VxHandle, VxHandle, int) {}

void SetNURBTesselationAngle(VxHandle, VxHandle, double) {}

void SetNURBMinTesselationDist(VxHandle, VxHandle, double) {}

void SetNURBTesselationTris(VxHandle, VxHandle, int) {}

void SetNURBTesselationStrategy(VxHandle, VxHandle, int) {}

int TesselateNURB(VxHandle, VxHandle)
{
    return 0;
}

void TesselateNURBUniform(VxHandle, VxHandle) {}

void EvaluateNURBPoint(VxHandle, VxHandle, double, double, double* point3, double* normal3)
{
    GiveTriple(point3, {});
    GiveTriple(normal3, {});
}

void SetSplineDomain(VxHandle, VxHandle, double, double) {}

void GetSplineDomain(VxHandle, VxHandle, double* start, double* end)
{
    Give(start, 0);
    Give(end, 0);
}

void LimitSplineDomain(VxHandle, VxHandle, double, double) {}

void SetSplineMate(VxHandle, VxHandle, VxHandle) {}

void SetSplineNURB(VxHandle, VxHandle, VxHandle) {}

int DeleteSpline(VxHandle, VxHandle)
{
    return 0;
}

void DeleteAllSplines(VxHandle) {}

void UntesselateAllSplines(VxHandle) {}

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
