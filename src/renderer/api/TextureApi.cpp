/*
 * Creates textures in a scene's texture list and edits them through handles. New textures are
 * built by a small factory lambda and handed to the list, which then owns them. Scalar and colour
 * setters reach the texture's Surface through member pointers, and do nothing when there is no
 * surface. Moving, turning and scaling share one helper that filters out non-finite transforms.
 * Evaluation converts the caller's record into a shading point and back.
 */
#include "renderer/api/Handles.h"
#include "renderer/textures/CheckerTexture.h"
#include "renderer/textures/SurfaceTexture.h"
#include "renderer/textures/TextureReference.h"

using namespace vextral;

namespace {

// The factory runs inside the scene action, as an argument to Add, so the texture is made only
// once there is a scene to take it.
template <class Make>
VxHandle AddTexture(VxHandle scene, Make make)
{
    return With<Scene>(scene, [&](Scene& s) { return ToHandle(s.textures.Add(make())); });
}

// A transform that fails IsFinite is ignored and the texture keeps its current placement.
void Apply(VxHandle texture, const Transform& transform)
{
    if (transform.IsFinite())
        With<Texture>(texture, [&](Texture& t) { t.ApplyTransform(transform); });
}

// Can give null, so both setters below test the result before writing.
Surface* SurfaceOf(VxHandle texture)
{
    return With<Texture>(texture, [](Texture& t) { return t.GetSurface(); });
}

// The field pointer selects which coefficient to write, letting one function serve all the scalar
// setters. The double is narrowed to float, so a value such as 0.1 is stored only to float
// precision.
void SetValue(VxHandle texture, float Surface::*field, double value)
{
    if (Surface* surface = SurfaceOf(texture))
        surface->*field = float(value);
}

// The field is a pointer to a member array of four floats, filled by ToArray. The flag marks that
// colour as set and is ORed in, so setting the diffuse colour and then the specular one leaves
// both flags on.
void SetColor(VxHandle texture, float (Surface::*field)[4], int flag, const RtColor& color)
{
    if (Surface* surface = SurfaceOf(texture)) {
        color.ToArray(surface->*field);
        surface->color_flags |= flag;
    }
}

} // namespace

VxHandle CreateMatteTexture(VxHandle scene, double r, double g, double b)
{
    return AddTexture(scene, [&] { return StandardTexture::Matte(RtColor::FromRgb(r, g, b)); });
}

VxHandle CreateShinyTexture(VxHandle scene, double r, double g, double b)
{
    return AddTexture(scene, [&] { return StandardTexture::Shiny(RtColor::FromRgb(r, g, b)); });
}

VxHandle CreateCheckerTexture(VxHandle scene, VxHandle first, VxHandle second)
{
    // The handles are resolved inside the factory, so the checker receives texture pointers, not
    // handles.
    return AddTexture(scene, [&] { return std::make_unique<CheckerTexture>(As<Texture>(first), As<Texture>(second)); });
}

VxHandle CreateUserTexture(VxHandle scene, TextureCallback evaluate, ReleaseCallback release, void* user)
{
    // The callbacks and the user pointer are passed on together; GetUserTextureData later gives
    // the pointer back.
    return AddTexture(scene, [&] { return std::make_unique<UserTexture>(evaluate, release, user); });
}

void* GetUserTextureData(VxHandle, VxHandle texture)
{
    return With<UserTexture>(texture, [](UserTexture& t) { return t.UserData(); });
}

VxHandle CreateTextureReference(VxHandle scene, VxHandle texture)
{
    Texture* target = As<Texture>(texture);
    // A reference is built from an existing texture, so the target is resolved first and null is
    // returned if there is none.
    return target ? AddTexture(scene, [&] { return std::make_unique<TextureReference>(*target); }) : nullptr;
}

VxHandle GetReferencedTexture(VxHandle, VxHandle texture)
{
    // Accepts any texture, not only a reference, and reports whatever Resolve arrives at.
    return With<Texture>(texture, [](Texture& t) { return ToHandle(t.Resolve()); });
}

void DeleteTexture(VxHandle scene, VxHandle texture)
{
    With<Scene>(scene, [&](Scene& s) { s.textures.Delete(texture); });
}

void DeleteAllTextures(VxHandle scene)
{
    With<Scene>(scene, [](Scene& s) { s.textures.Clear(); });
}

VxHandle SetDefaultTexture(VxHandle scene, VxHandle texture)
{
    return With<Scene>(scene, [&](Scene& s) {
        // Null is accepted as a new default, while a non-null handle that is not a texture changes
        // nothing. The value returned is the default after the call, not the previous one.
        if (!texture || As<Texture>(texture))
            s.default_texture = As<Texture>(texture);
        return ToHandle(s.default_texture.Get());
    });
}

void RemoveTextureTransform(VxHandle, VxHandle texture)
{
    With<Texture>(texture, [](Texture& t) { t.RemoveTransform(); });
}

void TranslateTexture(VxHandle, VxHandle texture, double x, double y, double z)
{
    // Textures share the same transform makers as prims, but the change goes through With since no
    // prim geometry is rebuilt.
    Apply(texture, Transform::MakeTranslation({x, y, z}));
}

void RotateTexture(VxHandle, VxHandle texture, double x, double y, double z)
{
    Apply(texture, RotationInDegrees(x, y, z));
}

void ScaleTexture(VxHandle, VxHandle texture, double x, double y, double z)
{
    Apply(texture, Transform::MakeScale({x, y, z}));
}

void SetTextureAmbient(VxHandle, VxHandle texture, double value)
{
    // Sets the coefficient only. The matching colour is a separate field with its own flag, set by
    // the call that follows, and the same split holds for emissive, diffuse, specular, reflection
    // and transmission.
    SetValue(texture, &Surface::ambient, value);
}

void SetTextureAmbientColor(VxHandle, VxHandle texture, double r, double g, double b)
{
    SetColor(texture, &Surface::ambient_color, SURFACE_AMBIENT_COLOR, RtColor::FromRgb(r, g, b));
}

void SetTextureEmissive(VxHandle, VxHandle texture, double value)
{
    SetValue(texture, &Surface::emissive, value);
}

void SetTextureEmissiveColor(VxHandle, VxHandle texture, double r, double g, double b)
{
    SetColor(texture, &Surface::emissive_color, SURFACE_EMISSIVE_COLOR, RtColor::FromRgb(r, g, b));
}

void SetTextureDiffuse(VxHandle, VxHandle texture, double value)
{
    SetValue(texture, &Surface::diffuse, value);
}

void SetTextureDiffuseColor(VxHandle, VxHandle texture, double r, double g, double b)
{
    SetColor(texture, &Surface::diffuse_color, SURFACE_DIFFUSE_COLOR, RtColor::FromRgb(r, g, b));
}

void SetTextureSpecular(VxHandle, VxHandle texture, double value)
{
    SetValue(texture, &Surface::specular, value);
}

void SetTextureSpecularColor(VxHandle, VxHandle texture, double r, double g, double b)
{
    SetColor(texture, &Surface::specular_color, SURFACE_SPECULAR_COLOR, RtColor::FromRgb(r, g, b));
}

void SetTexturePhongCoeff(VxHandle, VxHandle texture, double value)
{
    SetValue(texture, &Surface::phong, value);
}

void SetTextureBlinnSpecular(VxHandle, VxHandle texture, double value)
{
    // Blinn and Phong highlights have separate fields, so setting one here does not clear the
    // other.
    SetValue(texture, &Surface::blinn_specular, value);
}

void SetTextureBlinnCoeff(VxHandle, VxHandle texture, double value)
{
    SetValue(texture, &Surface::blinn, value);
}

void SetTextureReflection(VxHandle, VxHandle texture, double value)
{
    SetValue(texture, &Surface::reflection, value);
}

void SetTextureReflectionColor(VxHandle, VxHandle texture, double r, double g, double b)
{
    SetColor(texture, &Surface::reflection_color, SURFACE_REFLECTION_COLOR, RtColor::FromRgb(r, g, b));
}

void SetTextureTransmission(VxHandle, VxHandle texture, double value)
{
    SetValue(texture, &Surface::transmission, value);
}

void SetTextureTransmissionColor(VxHandle, VxHandle texture, double r, double g, double b)
{
    SetColor(texture, &Surface::transmission_color, SURFACE_TRANSMISSION_COLOR, RtColor::FromRgb(r, g, b));
}

void SetTextureIOR(VxHandle, VxHandle texture, double value)
{
    SetValue(texture, &Surface::ior, value);
}

void EvaluateTexture(VxHandle, VxHandle texture, TextureRecord* record, Surface* out)
{
    if (!record || !out)
        return;
    With<Texture>(texture, [&](Texture& t) {
        ShadingPoint point = ShadingPoint::FromRecord(*record);
        // The surface belongs to the texture side, so its contents are copied out. With no
        // surface, the caller's output keeps its old contents.
        if (const Surface* surface = t.Evaluate(point))
            *out = *surface;
        *record = point.ToRecord();
    });
}
