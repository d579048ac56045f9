#pragma once

// What the exported functions share: handles, results through pointers, and failing without an exception.

#include "renderer/scene/Scene.h"
#include "renderer/vextral2.h"

#include <new>
#include <stdexcept>
#include <type_traits>

namespace vextral {

/// Null for a null handle and for one of another kind.
template <class T>
T* As(VxHandle handle)
{
    return dynamic_cast<T*>(static_cast<Item*>(handle));
}

/// Runs `action`. When memory runs out, the result is null or 0.
template <class Action>
auto Guarded(Action action) -> decltype(action())
{
    try {
        return action();
    } catch (const std::bad_alloc&) {
    } catch (const std::length_error&) {
    }
    return decltype(action())();
}

/// Runs `action` on the object behind the handle when that is a T. Otherwise the result is null or 0.
template <class T, class Action>
auto With(VxHandle handle, Action action) -> std::invoke_result_t<Action, T&>
{
    T* object = As<T>(handle);
    if (!object)
        return std::invoke_result_t<Action, T&>();
    return Guarded([&] { return action(*object); });
}

/// With, for a scene and a view.
template <class Action>
auto WithView(VxHandle scene, VxHandle view, Action action)
{
    return With<Scene>(scene,
                       [&](Scene& s) { return With<Viewpoint>(view, [&](Viewpoint& v) { return action(s, v); }); });
}

/// Sets the view up and then runs `action`; 1 when both were done.
template <class Action>
int SetUpAnd(VxHandle scene, VxHandle view, RenderMode mode, int flags, Action action)
{
    return WithView(scene, view, [&](Scene& s, Viewpoint& v) {
        if (!v.SetupView(s.settings, mode, flags))
            return 0;
        action(s, v);
        return 1;
    });
}

/// With, for a change of a primitive's form, place or visibility.
template <class T, class Action>
auto Reshape(VxHandle handle, Action action)
{
    return With<T>(handle, [&](T& prim) {
        prim.NoteChange();
        return action(prim);
    });
}

template <class T, class... Arguments>
VxHandle CreatePrim(VxHandle scene, const Arguments&... arguments)
{
    return With<Scene>(scene, [&](Scene& s) { return ToHandle(s.AddPrim(std::make_unique<T>(arguments...))); });
}

/// Writes a result where the caller wants it, if anywhere, and returns it.
template <class T>
T Give(T* place, std::type_identity_t<T> value)
{
    if (place)
        *place = value;
    return value;
}

inline void Give(double* x, double* y, double* z, const RtVector& value)
{
    Give(x, value.x);
    Give(y, value.y);
    Give(z, value.z);
}

inline void GiveTriple(double* place, const RtVector& value)
{
    if (place)
        Give(place, place + 1, place + 2, value);
}

inline Transform RotationInDegrees(double x, double y, double z)
{
    return Transform::MakeRotation(RtVector{x, y, z} * kRadiansPerDegree);
}

} // namespace vextral
