/*
 * Lets callers edit primitives through opaque handles: a handle is resolved to a typed object and
 * a small lambda runs on it. Changes to placement, visibility or inversion go through Reshape,
 * while colour, texture, image and shadow settings go through With. The scene itself is touched
 * only when prims are cloned into it or deleted from it.
 */
#include "renderer/api/Handles.h"
#include "renderer/csg/CSGPrim.h"

using namespace vextral;

namespace {

// The translate, rotate, scale and TransformPrim calls all end here. A transform that fails
// IsFinite is dropped silently, and the prim is not reshaped at all.
void Apply(VxHandle prim, const Transform& transform)
{
    if (transform.IsFinite())
        Reshape<Prim>(prim, [&](Prim& p) { p.ApplyTransform(transform); });
}

} // namespace

VxHandle CreateClone(VxHandle scene, VxHandle prim)
{
    // The source is resolved before the scene, so a handle that yields no prim gives null and adds
    // nothing.
    const Prim* original = As<Prim>(prim);
    return original ? With<Scene>(scene, [&](Scene& s) { return ToHandle(s.AddClone(*original)); }) : nullptr;
}

void DeletePrim(VxHandle scene, VxHandle prim)
{
    With<Scene>(scene, [&](Scene& s) { s.DeletePrim(prim); });
}

void DeleteAllPrims(VxHandle scene)
{
    With<Scene>(scene, [](Scene& s) { s.DeleteContents(); });
}

void TranslatePrim(VxHandle, VxHandle prim, double x, double y, double z)
{
    Apply(prim, Transform::MakeTranslation({x, y, z}));
}

void RotatePrim(VxHandle, VxHandle prim, double x, double y, double z)
{
    Apply(prim, RotationInDegrees(x, y, z));
}

void ScalePrim(VxHandle, VxHandle prim, double x, double y, double z)
{
    Apply(prim, Transform::MakeScale({x, y, z}));
}

void TransformPrim(VxHandle, VxHandle prim, VxHandle transform)
{
    With<TransformItem>(transform, [&](TransformItem& t) { Apply(prim, t.transform); });
}

void RemovePrimTransform(VxHandle, VxHandle prim)
{
    // A CSG node needs a second step, because its ResetTransforms is separate from the
    // RemoveTransforms that other prims share. From yields null for a prim that is no CSG node.
    Reshape<Prim>(prim, [](Prim& p) {
        p.RemoveTransforms();
        if (CSGPrim* node = CSGPrim::From(&p))
            node->ResetTransforms();
    });
}

void AlignTransforms(VxHandle, VxHandle from, VxHandle to)
{
    // The source is only read. If it does not resolve, the target is left without a reshape.
    if (const Prim* source = As<Prim>(from))
        Reshape<Prim>(to, [&](Prim& p) { AlignTrees(*source, p); });
}

void UpdatePrim(VxHandle, VxHandle prim)
{
    Reshape<Prim>(prim, [](Prim& p) { p.UpdateBounds(); });
}

void GetPrimBounds(VxHandle, VxHandle prim, double* xxyyzz6)
{
    const BoundingBox box = With<Prim>(prim, [](Prim& p) { return p.Bounds(); });
    // Fills min and max in pairs per axis: corner (1, 2, 3) with upper (4, 6, 8) becomes 1, 4, 2,
    // 6, 3, 8. The pointer test sits in the loop condition, so a null array is never written.
    for (int axis = 0; xxyyzz6 && axis < 3; ++axis) {
        xxyyzz6[2 * axis] = box.corner[axis];
        xxyyzz6[2 * axis + 1] = box.Upper()[axis];
    }
}

void GetPrimLocation(VxHandle, VxHandle prim, double* xyz3)
{
    GiveTriple(xyz3, With<Prim>(prim, [](Prim& p) { return p.Location(); }));
}

void SetPrimTexture(VxHandle, VxHandle prim, VxHandle texture)
{
    // A null texture handle is let through to SetTexture, while a non-null handle that is not a
    // texture leaves the present one in place.
    if (!texture || As<Texture>(texture))
        With<Prim>(prim, [&](Prim& p) { p.SetTexture(As<Texture>(texture)); });
}

VxHandle GetPrimTexture(VxHandle, VxHandle prim)
{
    return With<Prim>(prim, [](Prim& p) { return ToHandle(p.GetTexture()); });
}

void SetPrimColor(VxHandle, VxHandle prim, double r, double g, double b)
{
    // Only red, green and blue are replaced; the prim keeps the alpha it had.
    With<Prim>(prim, [&](Prim& p) { p.color = {float(r), float(g), float(b), p.color.a}; });
}

void SetPrimUV(VxHandle, VxHandle prim, int u, int v)
{
    With<Prim>(prim, [&](Prim& p) {
        p.u_steps = u;
        p.v_steps = v;
        p.caller_chose_steps = true;
        // Any mesh built with the former step counts is out of date once they change, so it is
        // dropped after the new ones are stored.
        p.DropTesselation();
    });
}

void SetPrimImage(VxHandle scene, VxHandle prim, VxHandle map)
{
    // A null map empties the list, but a non-null handle of another kind keeps it, and
    // AddPrimImage then adds nothing either.
    if (!map || As<ImageMap>(map))
        With<Prim>(prim, [](Prim& p) { p.images.Clear(); });
    AddPrimImage(scene, prim, map);
}

void AddPrimImage(VxHandle, VxHandle prim, VxHandle map)
{
    if (ImageMap* image = As<ImageMap>(map))
        With<Prim>(prim, [&](Prim& p) { p.images.Add(*image); });
}

VxHandle GetPrimImage(VxHandle, VxHandle prim)
{
    return With<Prim>(prim, [](Prim& p) { return ToHandle(p.images.Head()); });
}

void InvertPrim(VxHandle, VxHandle prim)
{
    // Toggles the flag, so a second call undoes the first.
    Reshape<Prim>(prim, [](Prim& p) { p.SetFlag(RT_INVERTED, !p.Has(RT_INVERTED)); });
}

void ShowPrim(VxHandle, VxHandle prim)
{
    Reshape<Prim>(prim, [](Prim& p) { p.SetFlag(RT_VISIBLE, true); });
}

void HidePrim(VxHandle, VxHandle prim)
{
    Reshape<Prim>(prim, [](Prim& p) { p.SetFlag(RT_VISIBLE, false); });
}

void PrimCastsShadows(VxHandle, VxHandle prim, int on)
{
    // The flag is a negative one, hence the negation: on = 1 clears RT_NO_CAST_SHADOW and on = 0
    // sets it. PrimTakesShadows works the same way.
    With<Prim>(prim, [&](Prim& p) { p.SetFlag(RT_NO_CAST_SHADOW, !on); });
}

void PrimTakesShadows(VxHandle, VxHandle prim, int on)
{
    With<Prim>(prim, [&](Prim& p) { p.SetFlag(RT_NO_RECEIVE_SHADOW, !on); });
}
