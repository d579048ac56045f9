/* Shows one scene four times: traced, by scan lines, as outlines, and with the hidden lines removed.
 *
 *     cc polygons.c $(pkg-config --cflags --libs vextral2) -lm -o polygons
 *     ./polygons [picture.ppm [width]]
 */
#include "picture.h"

#include <string.h>

/* A quarter of the picture. */
typedef struct {
    Picture* picture;
    int left, top;
} Panel;

static int StoreInPanel(int x, int y, const PixelRecord* pixel, void* user)
{
    const Panel* panel = user;
    return StorePixel(panel->left + x, panel->top + y, pixel, panel->picture);
}

static int DrawSegment(int x0, int y0, int x1, int y1, const float* rgb, void* user)
{
    PixelRecord pixel = {0};
    memcpy(pixel.rgba, rgb, 3 * sizeof(float));
    const double steps = fmax(1, fmax(abs(x1 - x0), abs(y1 - y0)));
    for (int i = 0; i <= steps; ++i)
        StoreInPanel((int)lround(x0 + (x1 - x0) * i / steps), (int)lround(y0 + (y1 - y0) * i / steps), &pixel, user);
    return 0;
}

/* The texture is for lit pictures, the plain color for lines. */
static VxHandle Dress(VxHandle scene, VxHandle shape, int u_steps, int v_steps, double r, double g, double b)
{
    VxHandle texture = CreateShinyTexture(scene, r, g, b);
    SetTextureDiffuse(scene, texture, 0.85);
    SetTexturePhongCoeff(scene, texture, 50);
    SetPrimTexture(scene, shape, texture);
    SetPrimColor(scene, shape, r, g, b);
    SetPrimUV(scene, shape, u_steps, v_steps);
    return shape;
}

static void AddShapes(VxHandle scene)
{
    Dress(scene, CreateBox(scene, -3.7, -0.2, -1.6, 3.7, 0, 1.6), 1, 1, 0.55, 0.55, 0.55);
    Dress(scene, CreateTorus(scene, -2.3, 1.05, 0, 0.4, 0.5, -1, 0.8, 0.32), 28, 14, 0.9, 0.2, 0.08);

    /* The line drawings show both operands whole. */
    VxHandle box = Dress(scene, CreateBox(scene, 1.6, 0, -0.7, 3, 1.4, 0.7), 1, 1, 0.1, 0.4, 0.95);
    VxHandle ball = Dress(scene, CreateSphere(scene, 2.3, 0.7, 0, 0.88), 24, 12, 0.95, 0.7, 0.15);
    CreateCSG(scene, CSG_DIFFERENCE, box, ball);

    const double profile[] = {0, 0, 0, 0.55, 0, 0, 1.3, 0.9, 1, 0.1, 1.7, 1, 0.5, 2.2, 0, 0.42, 2.2, 0, 0.25, 1.8, 0};
    VxHandle vase = Dress(scene, CreateLathe(scene, CURVE_FLAGGED, 7, profile), 20, 20, 0.15, 0.75, 0.35);
    RotatePrim(scene, vase, -90, 0, 0);
}

int main(int argc, char** argv)
{
    Picture picture = NewPicture(argc, argv, "polygons.ppm");
    const int width = picture.width / 2, height = picture.height / 2;
    VxHandle scene = NewScene();
    AddShapes(scene);
    SetLightLocation(scene, CreateLight(scene), -5, 8, -8);

    VxHandle view = CreateViewFor(scene, &picture);
    SetViewResolution(scene, view, width, height);
    SetViewLocation(scene, view, 0, 4, -9);
    SetViewInterest(scene, view, 0, 0.6, 0);
    SetViewAngle(scene, view, 29);

    Panel panels[] = {{&picture, 0, 0}, {&picture, width, 0}, {&picture, 0, height}, {&picture, width, height}};
    Tracer(scene, view, 0, RENDER_SHADOWS, NULL, StoreInPanel, &panels[0]);
    Scanner(scene, view, 0, RENDER_SMOOTH | RENDER_PHONG | RENDER_SHADOWS, NULL, StoreInPanel, &panels[1]);
    Outline(scene, view, DEVICE_CALLBACKS, 0, NULL, DrawSegment, &panels[2]);
    HiddenLine(scene, view, 0, 0, NULL, StoreInPanel, &panels[3]);
    FreeScene(scene);
    return FinishPicture(&picture);
}
