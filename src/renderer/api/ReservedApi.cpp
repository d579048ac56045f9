// The functions whose shapes and renderers this version lacks. They are exported so that programs link.

#include "renderer/api/Handles.h"

using namespace vextral;

// Has no effect on the scene or view.
void RenderScene(VxHandle, VxHandle) {}

// Returns 0 at once; neither the abort callback nor the pixel callback is ever called.
int Render(VxHandle, VxHandle, int, int, AbortCallback, PixelCallback, void*)
{
    return 0;
}

void Scanner(VxHandle, VxHandle, int, int, AbortCallback, PixelCallback, void*) {}

// The outline calls keep no state between them, so setup, scene and cleanup may come in any order.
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

// The callback receives no triangles, here or from TesselatePrim.
void TesselateAll(VxHandle, VxHandle, AbortCallback, TesselationCallback, void*) {}

void TesselatePrim(VxHandle, VxHandle, VxHandle, AbortCallback, TesselationCallback, void*) {}

// No pixel is reported, and the coordinates and colour are not read.
int DrawLine(VxHandle, VxHandle, int, PixelCallback, double, double, double, double, double, double, const float*,
             void*)
{
    return 0;
}

int DrawTriangle(VxHandle, VxHandle, int, PixelCallback, const double*, const double*, const double*, void*)
{
    return 0;
}
