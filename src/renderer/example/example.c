/* Traces a small still life and writes it as a PPM picture.
 *
 *     cc example.c $(pkg-config --cflags --libs vextral2) -lm -o example
 *     ./example [picture.ppm [width]]
 */
#include "picture.h"

static VxHandle Plastic(VxHandle scene, double r, double g, double b)
{
    VxHandle texture = CreateShinyTexture(scene, r, g, b);
    SetTexturePhongCoeff(scene, texture, 60);
    SetTextureDiffuse(scene, texture, 0.8);
    SetTextureReflection(scene, texture, 0.02);
    return texture;
}

/* Takes nearly all its color from what it mirrors or lets through. */
static VxHandle Polished(VxHandle scene, double reflection, double transmission)
{
    VxHandle texture = CreateShinyTexture(scene, 1, 1, 1);
    SetTextureEmissive(scene, texture, 0);
    SetTextureDiffuse(scene, texture, 0.02);
    SetTexturePhongCoeff(scene, texture, 300);
    SetTextureReflection(scene, texture, reflection);
    SetTextureTransmission(scene, texture, transmission);
    SetTextureIOR(scene, texture, 1.5);
    return texture;
}

static void AddShapes(VxHandle scene)
{
    VxHandle light_tile = CreateMatteTexture(scene, 0.75, 0.72, 0.66);
    VxHandle dark_tile = CreateMatteTexture(scene, 0.09, 0.1, 0.13);
    SetDefaultTexture(scene, CreateCheckerTexture(scene, light_tile, dark_tile));
    CreateDisc(scene, 0, 0, 0, 0, 1, 0, 0, 500);

    VxHandle gold = Polished(scene, 0.85, 0);
    SetTextureReflectionColor(scene, gold, 1, 0.62, 0.22);
    SetPrimTexture(scene, CreateSphere(scene, 0.1, 1.25, 1.6, 1.25), gold);
    SetPrimTexture(scene, CreateSphere(scene, -2.3, 0.85, 0.2, 0.85), Plastic(scene, 0.8, 0.04, 0.03));
    SetPrimTexture(scene, CreateSphere(scene, 0.6, 0.7, -1.5, 0.7), Polished(scene, 0.08, 0.88));

    VxHandle box = CreateBox(scene, -0.65, 0, -0.65, 0.65, 1.3, 0.65);
    SetPrimTexture(scene, box, Plastic(scene, 0.04, 0.2, 0.7));
    RotatePrim(scene, box, 0, 55, 0);
    TranslatePrim(scene, box, 2.6, 0, 0.4);
}

static void AddLights(VxHandle scene)
{
    VxHandle lamp = CreateAreaLight(scene);
    ScalePrim(scene, lamp, 2, 1, 2);
    TranslatePrim(scene, lamp, -7, 9, -6);
    SetAreaLight(scene, lamp, 3, 3, 2, 0.6);
    SetLightColor(scene, lamp, 1, 0.93, 0.82);

    VxHandle sky = CreateDirectionalLight(scene);
    SetDirectionalLight(scene, sky, 2, 2, -1);
    SetLightColor(scene, sky, 0.14, 0.17, 0.24);
    SetLightShadowing(scene, sky, 0);
}

int main(int argc, char** argv)
{
    Picture picture = NewPicture(argc, argv, "example.ppm");
    VxHandle scene = NewScene();
    SetBackgroundColor(scene, 0.56, 0.66, 0.82);
    SetFogTotal(scene, 1);
    SetFogExponent(scene, 0.004);
    SetMaxTracingDepth(scene, 8);
    AddShapes(scene);
    AddLights(scene);

    VxHandle view = CreateViewFor(scene, &picture);
    SetViewLocation(scene, view, 0, 2.6, -8);
    SetViewInterest(scene, view, 0, 0.8, 0);
    SetViewAngle(scene, view, 32);
    AATracer(scene, view, 0, RENDER_SHADOWS | RENDER_REFLECT | RENDER_REFRACT, NULL, StorePixel, &picture);
    FreeScene(scene);
    return FinishPicture(&picture);
}
