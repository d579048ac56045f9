/* Renders the scene of SamePicturesTest.java through each renderer, and prints what they deliver: a line
 * "x y r g b" for a pixel, "x0 y0 x1 y1" for a segment, and "end" after each. */
#include <vextral2.h>

#include <stdio.h>

static int PrintPixel(int x, int y, const PixelRecord* pixel, void* user)
{
    (void)user;
    /* %a writes the numbers in hexadecimal without rounding, so a comparison of the text misses no
       difference in the values. */
    printf("%d %d %a %a %a\n", x, y, pixel->rgba[0], pixel->rgba[1], pixel->rgba[2]);
    return 0;
}

static int PrintSegment(int x0, int y0, int x1, int y1, const float* rgb, void* user)
{
    (void)rgb, (void)user;
    printf("%d %d %d %d\n", x0, y0, x1, y1);
    return 0;
}

static int Mist(TextureRecord* record, float density[4], float ambient[4], float scatter[4], float absorb[4],
                void* user)
{
    (void)user;
    /* Above this plane the arrays stay as the renderer passed them. Below it ambient, scatter and
       absorb each use a different channel, so mixing up two of them would change the colours. */
    if (record->world_point[1] < 0) {
        density[0] = density[1] = density[2] = 0.25f;
        ambient[2] = 0.25f;
        scatter[1] = 0.125f;
        absorb[0] = 0.5f;
    }
    return 0;
}

int main(void)
{
    VxHandle scene = NewScene();
    VxHandle view = CreateView(scene);
    SetViewLocation(scene, view, 0, 0, -4);
    SetViewAngle(scene, view, 60);
    SetViewResolution(scene, view, 64, 64);
    SetLightLocation(scene, CreateLight(scene), 0, 0, -4);

    SetDefaultTexture(scene, CreateShinyTexture(scene, 1, 0.5, 0.25));
    CreateTorus(scene, -1, 1, 0, 0, 1, 1, 0.5, 0.2);
    VxHandle box = CreateBox(scene, 0.5, 0.5, 0, 1.5, 1.5, 1);
    CreateCSG(scene, CSG_DIFFERENCE, box, CreateSphere(scene, 1, 1, 0, 0.4));
    /* Three points of x, y and z. The 3 passed to CreateLathe has to match, as the array carries
       no length. */
    const double profile[] = {0.5, -0.5, 0, 0.25, 0, 0, 0.5, 0.5, 0};
    TranslatePrim(scene, CreateLathe(scene, 1, 3, profile), -1, -1, 0);
    double vertices[] = {0.5, -1.5, 0, 1.5, -1.5, 0, 1, -0.5, 0.5};
    int faces[] = {0, 1, 2};
    CreateTriBag(scene, 3, vertices, NULL, 1, faces, 1);
    AddGlobalVolume(scene, CreateVolume(scene, Mist, NULL, NULL));

    const int flags = RENDER_SMOOTH | RENDER_VOLUMES;
    /* One scene, view and set of flags serve all the runs, so differences come from the renderers.
       The sections carry no headings: a reader knows them by this order, five of pixels with five
       fields a line, then one of segments with four. */
    Tracer(scene, view, 0, flags, NULL, PrintPixel, NULL);
    puts("end");
    AATracer(scene, view, 0, flags, NULL, PrintPixel, NULL);
    puts("end");
    Scanner(scene, view, 0, flags, NULL, PrintPixel, NULL);
    puts("end");
    Render(scene, view, 0, flags, NULL, PrintPixel, NULL);
    puts("end");
    HiddenLine(scene, view, 0, flags, NULL, PrintPixel, NULL);
    puts("end");
    Outline(scene, view, 0, flags, NULL, PrintSegment, NULL);
    puts("end");
    FreeScene(scene);
    return 0;
}
