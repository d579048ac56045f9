/*
 * Keeps transforms as items owned by the scene and edits them in place through handles.
 * Translation, rotation, scaling and shear are all multiplied in from the left by one helper. The
 * scene also has a stack of transforms, and the Global calls look up its top and then reuse the
 * same functions that edit a single item. Push and pop therefore decide which item the Global
 * calls change.
 */
#include "renderer/api/Handles.h"

using namespace vextral;

namespace {

// Every creating call ends here; the scene's list takes ownership, and the caller gets only a
// handle.
VxHandle AddTransform(VxHandle scene, const Transform& value)
{
    return With<Scene>(scene,
                       [&](Scene& s) { return ToHandle(s.transforms.Add(std::make_unique<TransformItem>(value))); });
}

// The new step goes on the left of the product, so order matters: translating by T and then
// scaling by S leaves S * T * old. A step that fails IsFinite is dropped and the item is
// unchanged.
void Prepend(VxHandle transform, const Transform& step)
{
    if (step.IsFinite())
        With<TransformItem>(transform, [&](TransformItem& t) { t.transform = step * t.transform; });
}

} // namespace

VxHandle CreateTransform(VxHandle scene)
{
    return AddTransform(scene, {});
}

VxHandle CreateTransform1(VxHandle scene, double m00, double m01, double m02, double m03, double m10, double m11,
                          double m12, double m13, double m20, double m21, double m22, double m23, double m30,
                          double m31, double m32, double m33)
{
    // Lays the arguments out row by row, so m03 is at index 3 and m10 at index 4, the order
    // CreateTransform2 passes to FromArray.
    const double values[] = {m00, m01, m02, m03, m10, m11, m12, m13, m20, m21, m22, m23, m30, m31, m32, m33};
    return CreateTransform2(scene, values);
}

VxHandle CreateTransform2(VxHandle scene, const double* m16)
{
    // A null array gives a null handle; otherwise 16 doubles must be readable.
    return m16 ? AddTransform(scene, Transform(RtMatrix::FromArray(m16))) : nullptr;
}

void DeleteTransform(VxHandle scene, VxHandle transform)
{
    With<Scene>(scene, [&](Scene& s) { s.transforms.Delete(transform); });
}

void CopyTransform(VxHandle, VxHandle to, VxHandle from)
{
    if (const auto* source = As<TransformItem>(from))
        With<TransformItem>(to, [&](TransformItem& t) { t.transform = source->transform; });
}

void ComposeTransforms(VxHandle, VxHandle first, VxHandle second)
{
    // Only the first transform is changed; the second is read.
    if (const auto* next = As<TransformItem>(second))
        With<TransformItem>(first, [&](TransformItem& t) { t.transform.Compose(next->transform); });
}

void TranslateTransform(VxHandle, VxHandle transform, double x, double y, double z)
{
    Prepend(transform, Transform::MakeTranslation({x, y, z}));
}

void RotateTransform(VxHandle, VxHandle transform, double x, double y, double z)
{
    Prepend(transform, RotationInDegrees(x, y, z));
}

void ScaleTransform(VxHandle, VxHandle transform, double x, double y, double z)
{
    Prepend(transform, Transform::MakeScale({x, y, z}));
}

void InvertTransform(VxHandle, VxHandle transform)
{
    // Replaces the item by its inverse in place, so any later use of the handle sees the inverted
    // one.
    With<TransformItem>(transform, [](TransformItem& t) { t.transform.Invert(); });
}

int PushTransform(VxHandle scene)
{
    return With<Scene>(scene, [](Scene& s) { return s.transform_stack.Push(); });
}

void PopTransform(VxHandle scene)
{
    With<Scene>(scene, [](Scene& s) { s.transform_stack.Pop(); });
}

VxHandle CurrentTransform(VxHandle scene)
{
    return With<Scene>(scene, [](Scene& s) { return ToHandle(s.transform_stack.Top()); });
}

void GlobalIdentity(VxHandle scene)
{
    // Assigns a default-constructed Transform, the same starting value CreateTransform uses.
    With<TransformItem>(CurrentTransform(scene), [](TransformItem& t) { t.transform = {}; });
}

void GlobalTranslate(VxHandle scene, double x, double y, double z)
{
    TranslateTransform(scene, CurrentTransform(scene), x, y, z);
}

void GlobalRotate(VxHandle scene, double x, double y, double z)
{
    RotateTransform(scene, CurrentTransform(scene), x, y, z);
}

void GlobalScale(VxHandle scene, double x, double y, double z)
{
    ScaleTransform(scene, CurrentTransform(scene), x, y, z);
}

void GlobalShear(VxHandle scene, double xy, double xz, double yx, double yz, double zx, double zy)
{
    // Shear has no counterpart for a single item, so this calls the helper directly.
    Prepend(CurrentTransform(scene), Transform::MakeShear(xy, xz, yx, yz, zx, zy));
}

void GlobalTransform(VxHandle scene, VxHandle transform)
{
    // The current transform is composed into the caller's one first, and the result is then copied
    // back to the stack top. Both hold the combined transform afterwards, so the caller's item is
    // changed as well. Copying first would overwrite the current transform before it was used.
    ComposeTransforms(scene, transform, CurrentTransform(scene));
    CopyTransform(scene, CurrentTransform(scene), transform);
}
