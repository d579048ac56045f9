/* Traces one of every shape and writes them as a PPM picture.
 *
 *     cc shapes.c $(pkg-config --cflags --libs vextral2) -lm -o shapes
 *     ./shapes [picture.ppm [width]]
 *
 * Each function makes its shape about the origin, with y up, to stand on a floor at y = -1. Where a CSG solid has
 * several shapes, it returns the node; a pixel then names the shape that was hit, and the node's texture.
 */
#include "picture.h"

#define PI 3.14159265358979323846

static VxHandle Ball(VxHandle scene)
{
    return CreateSphere(scene, 0, 0, 0, 1);
}

static VxHandle Crate(VxHandle scene)
{
    VxHandle box = CreateBox(scene, -0.75, -1, -0.75, 0.75, 0.5, 0.75);
    RotatePrim(scene, box, 0, 30, 0);
    return box;
}

static VxHandle Cone(VxHandle scene)
{
    return CreateCone(scene, 0, -1, 0, 0.9, 0, 1.1, 0, 0);
}

static VxHandle Cylinder(VxHandle scene)
{
    return CreateCylinder(scene, 0, -1, 0, 0, 0.7, 0, 0.7);
}

static VxHandle Torus(VxHandle scene)
{
    return CreateTorus(scene, 0, -0.1, 0, 0.3, 0.7, -1, 0.75, 0.28);
}

static VxHandle Superquadric(VxHandle scene)
{
    VxHandle shape = CreateSuperQ(scene, 0.3, 2.6);
    ScalePrim(scene, shape, 1.1, 1.1, 0.5);
    RotatePrim(scene, shape, 10, 25, 0);
    return shape;
}

static VxHandle Ring(VxHandle scene)
{
    return CreateDisc(scene, 0, -0.1, 0, 0, 0.5, -1, 0.45, 1);
}

static VxHandle Star(VxHandle scene)
{
    double points[10][3];
    for (int i = 0; i < 10; ++i) {
        const double radius = i % 2 ? 1.15 : 0.48;
        points[i][0] = radius * sin(PI * i / 5);
        points[i][1] = -radius * cos(PI * i / 5);
        points[i][2] = 0.4 * points[i][1];
    }
    return CreatePolygon(scene, 10, points[0]);
}

static VxHandle Triangle(VxHandle scene)
{
    const double corners[] = {-1, -1, -0.3, 0, 1, 0.4, 1, -1, -0.3};
    const double normals[] = {-0.7, 0, -1, 0, 1, -1, 0.7, 0, -1};
    return CreateTri(scene, corners, normals);
}

static VxHandle Saddle(VxHandle scene)
{
    const double corners[] = {-1, -1, 0, 0.8, -0.7, -0.9, -0.6, 0.9, -0.4, 1, 0.3, 1};
    return CreateBilinear(scene, corners);
}

/* The letter P. A third number of 1 marks a control point. */
static VxHandle Letter(VxHandle scene)
{
    const double outer[][3] = {{-0.7, -1, 0},  {-0.25, -1, 0}, {-0.25, -0.3, 0}, {0.1, -0.3, 0}, {0.8, -0.3, 1},
                               {0.8, 1.05, 1}, {0.1, 1.05, 0}, {-0.7, 1.05, 0},  {-0.7, -1, 0}};
    const double hole[][3] = {{-0.25, 0.08, 0}, {0.35, 0.08, 1}, {0.35, 0.67, 1}, {-0.25, 0.67, 0}, {-0.25, 0.08, 0}};
    VxHandle glyph = CreateGlyph(scene);
    AddContour(scene, glyph, CURVE_FLAGGED, 9, outer[0]);
    AddContour(scene, glyph, CURVE_FLAGGED, 5, hole[0]);
    SetGlyphExtrusion(scene, glyph, -0.2, 0.2);
    RotatePrim(scene, glyph, 0, 15, 0);
    return glyph;
}

static VxHandle Goblet(VxHandle scene)
{
    const double profile[][3] = {{0, -1, 0},     {0.6, -1, 0}, {0.6, -0.92, 0}, {0.1, -0.85, 1}, {0.1, -0.1, 1},
                                 {0.8, 0.15, 1}, {0.72, 1, 0}, {0.64, 1, 0},    {0.68, 0.15, 1}, {0, 0.1, 0}};
    VxHandle lathe = CreateLathe(scene, CURVE_FLAGGED, 10, profile[0]);
    RotatePrim(scene, lathe, -90, 0, 0); /* its axis is z */
    return lathe;
}

static VxHandle Molecule(VxHandle scene)
{
    const double atoms[][3] = {{-0.6, -0.6, -0.3}, {0.65, -0.6, -0.2}, {0, 0.6, 0.1}};
    VxHandle blob = CreateBlob(scene);
    SetBlobThreshold(scene, blob, 0.5);
    for (int i = 0; i < 3; ++i) {
        AddBlobSphereComponent(scene, blob, atoms[i][0], atoms[i][1], atoms[i][2], 0.78, 1);
        AddBlobCylinderComponent(scene, blob, 0, -0.15, 0, atoms[i][0], atoms[i][1], atoms[i][2], 0.35, 0.55);
    }
    return blob;
}

static VxHandle DrilledDie(VxHandle scene)
{
    VxHandle die =
        CreateCSG(scene, CSG_INTERSECTION, CreateBox(scene, -1, -1, -1, 1, 1, 1), CreateSphere(scene, 0, 0, 0, 1.35));
    die = CreateCSG(scene, CSG_DIFFERENCE, die, CreateCylinder(scene, -2, 0, 0, 2, 0, 0, 0.55));
    die = CreateCSG(scene, CSG_DIFFERENCE, die, CreateCylinder(scene, 0, -2, 0, 0, 2, 0, 0.55));
    die = CreateCSG(scene, CSG_DIFFERENCE, die, CreateCylinder(scene, 0, 0, -2, 0, 0, 2, 0.55));
    ScalePrim(scene, die, 0.8, 0.8, 0.8);
    RotatePrim(scene, die, 0, 35, 0);
    TranslatePrim(scene, die, 0, -0.2, 0);
    return die;
}

static double octahedron[] = {1, 0, 0, -1, 0, 0, 0, 1, 0, 0, -1, 0, 0, 0, 1, 0, 0, -1};
static int octahedron_faces[] = {0, 2, 4, 2, 1, 4, 1, 3, 4, 3, 0, 4, 2, 0, 5, 1, 2, 5, 3, 1, 5, 0, 3, 5};

static VxHandle Gem(VxHandle scene)
{
    VxHandle bag = CreateTriBag(scene, 6, octahedron, NULL, 8, octahedron_faces, 1);
    RotatePrim(scene, bag, 0, 25, 0);
    return bag;
}

static VxHandle SubdividedGem(VxHandle scene)
{
    VxHandle surface = CreateLoopSurface(scene, 6, octahedron, 8, octahedron_faces);
    ScalePrim(scene, surface, 1.8, 1.8, 1.8);
    RotatePrim(scene, surface, 0, 25, 0);
    return surface;
}

/* 4 x 4 points of a wavy sheet that leans back. */
static void WavySheet(double points[16][3], double wave)
{
    for (int i = 0; i < 16; ++i) {
        const int column = i % 4, row = i / 4;
        points[i][0] = column / 1.5 - 1;
        points[i][1] = row / 1.6 - 1;
        points[i][2] = 0.3 * row - 0.5 + wave * ((column == 1) - (column == 2));
    }
}

static VxHandle Flag(VxHandle scene)
{
    const int patch[] = {0, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13, 14, 15};
    double points[16][3];
    WavySheet(points, 1.2);
    VxHandle mesh = CreateSplineMesh(scene, PATCH_BEZIER, 16, points[0], 1, patch);
    SetPrimUV(scene, mesh, 32, 32);
    return mesh;
}

static VxHandle Window(VxHandle scene)
{
    const double frame[] = {0, 0, 0, 1, 0, 0, 1, 1, 0, 0, 1, 0};
    double points[16][3], hole[48][3];
    WavySheet(points, -0.7);
    for (int i = 0; i < 48; ++i) {
        hole[i][0] = 0.5 + 0.3 * cos(PI * i / 24);
        hole[i][1] = 0.5 + 0.3 * sin(PI * i / 24);
        hole[i][2] = 0;
    }
    VxHandle surface = CreateNURB2(scene, 4, 4, 4, 4, NULL, NULL, points[0]);
    AddTrimCurve(scene, surface, 4, frame);
    AddTrimCurve(scene, surface, 48, hole[0]);
    SetNURBTesselationAngle(scene, surface, 3);
    SetNURBTesselationTris(scene, surface, 5000);
    return surface;
}

static float Roughness(double x, double y, double z)
{
    const double point[] = {x + 7, y + 7, z + 7};
    double value;
    fnoise(point, 2, 0.5, 4, &value);
    return (float)value;
}

static VxHandle Mountain(VxHandle scene)
{
    VxHandle field = CreateHeightField(scene, 101, 101);
    for (int row = 0; row <= 100; ++row) {
        for (int column = 0; column <= 100; ++column) {
            const double hill = pow(sin(PI * row / 100) * sin(PI * column / 100), 2);
            SetHeightFieldPoint(scene, field, column, row,
                                (float)hill * (0.4f + Roughness(column / 45.0, 0, row / 45.0)));
        }
    }
    ScalePrim(scene, field, 0.023, 1.6, 0.023);
    TranslatePrim(scene, field, -1.15, -0.98, -1.15);
    return field;
}

static VxHandle Planet(VxHandle scene)
{
    VxHandle field = CreateSphericalHeightField(scene, 161, 81, 0.7, 0.45);
    for (int row = 0; row <= 80; ++row) {
        const double ring = 1.1 * sin(PI * row / 80), y = -1.1 * cos(PI * row / 80);
        for (int column = 0; column <= 160; ++column)
            SetHeightFieldPoint(scene, field, column, row,
                                Roughness(ring * cos(PI * column / 80), y, ring * sin(PI * column / 80)));
    }
    return field;
}

/* From the back row to the front one. */
static VxHandle (*const kMakers[])(VxHandle) = {
    Ring,     Star,  Triangle,     Saddle, Flag, Window,        Letter,     Ball,     Crate,    Cone,
    Cylinder, Torus, Superquadric, Goblet, Gem,  SubdividedGem, DrilledDie, Molecule, Mountain, Planet,
};

enum { SHAPE_COUNT = sizeof kMakers / sizeof *kMakers, PER_ROW = 7 };

typedef struct {
    Picture picture;
    VxHandle textures[SHAPE_COUNT]; /* each shape has its own */
    int seen[SHAPE_COUNT];
} Gallery;

static void AddShapes(VxHandle scene, Gallery* gallery)
{
    for (int i = 0; i < SHAPE_COUNT; ++i) {
        const int row = i / PER_ROW, in_row = (int)fmin(PER_ROW, SHAPE_COUNT - row * PER_ROW);
        const double hue = 2.4 * i;
        VxHandle texture = CreateShinyTexture(scene, pow(0.55 + 0.38 * cos(hue), 2), pow(0.5 + 0.3 * cos(hue - 2.1), 2),
                                              pow(0.52 + 0.38 * cos(hue + 2.1), 2));
        SetTextureDiffuse(scene, texture, 0.85);
        SetTextureSpecular(scene, texture, 0.35);
        SetTexturePhongCoeff(scene, texture, 50);
        gallery->textures[i] = texture;

        VxHandle shape = kMakers[i](scene);
        SetPrimTexture(scene, shape, texture);
        TranslatePrim(scene, shape, 2.7 * (i % PER_ROW - (in_row - 1) / 2.0), 0, 5.5 * (1 - row));
    }
    SetPrimTexture(scene, CreateDisc(scene, 0, -1, 0, 0, 1, 0, 0, 500), CreateMatteTexture(scene, 0.62, 0.6, 0.57));
}

static void AddLights(VxHandle scene)
{
    VxHandle lamp = CreateAreaLight(scene);
    ScalePrim(scene, lamp, 5, 1, 5);
    TranslatePrim(scene, lamp, -18, 26, -22);
    SetAreaLight(scene, lamp, 3, 3, 2, 0.6);
    SetLightColor(scene, lamp, 0.95, 0.9, 0.82);

    VxHandle fill = CreateDirectionalLight(scene);
    SetDirectionalLight(scene, fill, 2, 1.5, -2);
    SetLightColor(scene, fill, 0.22, 0.25, 0.32);
    SetLightShadowing(scene, fill, 0);
}

static int TakePixel(int x, int y, const PixelRecord* pixel, void* user)
{
    Gallery* gallery = user;
    for (int i = 0; i < SHAPE_COUNT; ++i)
        gallery->seen[i] |= pixel->prim && pixel->texture == gallery->textures[i];
    return StorePixel(x, y, pixel, &gallery->picture);
}

int main(int argc, char** argv)
{
    Gallery gallery = {NewPicture(argc, argv, "shapes.ppm"), {0}, {0}};
    VxHandle scene = NewScene();
    AddShapes(scene, &gallery);
    AddLights(scene);

    VxHandle view = CreateViewFor(scene, &gallery.picture);
    SetViewLocation(scene, view, 0, 19, -27);
    SetViewInterest(scene, view, 0, -0.4, -0.4);
    SetViewAngle(scene, view, 20);
    SetAliasDepth(scene, 3);
    /* Sheets are lit from either side. */
    AATracer(scene, view, 0, RENDER_SHADOWS | RENDER_TWO_SIDED, NULL, TakePixel, &gallery);
    FreeScene(scene);

    int seen = 0;
    for (int i = 0; i < SHAPE_COUNT; ++i)
        seen += gallery.seen[i];
    printf("%d of %d shapes are in the picture\n", seen, SHAPE_COUNT);
    return FinishPicture(&gallery.picture);
}
