/*
 * Creates and frees scenes and reads or changes what belongs to a scene as a whole: its render
 * settings and its table of named integers. Setting calls name a RenderSettings field by member
 * pointer and share one helper for writing and one for reading colours. Name calls share a helper
 * that refuses a null name and then passes the table to an action. A scene made here stays alive
 * until it is given to FreeScene.
 */
#include "renderer/api/Handles.h"

using namespace vextral;

namespace {

// Inclusive upper limit for SetAliasDepth.
constexpr int kMaxAliasDepth = 5;

// Value is deduced from both the field and the argument, so the two types must match exactly; an
// int passed for a double field does not compile.
template <class Value>
void SetSetting(VxHandle scene, Value RenderSettings::*setting, const Value& value)
{
    With<Scene>(scene, [&](Scene& s) { s.settings.*setting = value; });
}

// Copies the colour out first and then hands on three channels; alpha is not reported.
void GetColor(VxHandle scene, RtColor RenderSettings::*setting, double* r, double* g, double* b)
{
    const RtColor color = With<Scene>(scene, [&](Scene& s) { return s.settings.*setting; });
    Give(r, g, b, {color.r, color.g, color.b});
}

// A null name gives 0 before the scene is touched. The lambda's int return type turns whatever the
// table method returns into the int that callers receive.
template <class Action>
int WithNames(VxHandle scene, const char* name, Action action)
{
    return name ? With<Scene>(scene, [&](Scene& s) -> int { return action(s.names); }) : 0;
}

} // namespace

VxHandle NewScene(void)
{
    return Guarded([] { return ToHandle(new Scene); });
}

void FreeScene(VxHandle scene)
{
    // The caller's handle dangles after this. Deleting a null pointer does nothing in C++, so a
    // handle that resolves to null is harmless.
    delete As<Scene>(scene);
}

void MemoryStatus(VxHandle, int* a, int* b, int* c, int* d)
{
    // Reports zero in all four places, whatever the scene holds.
    for (int* place : {a, b, c, d})
        Give(place, 0);
}

void SetAmbientLight(VxHandle scene, double r, double g, double b)
{
    SetSetting(scene, &RenderSettings::ambient, RtColor::FromRgb(r, g, b));
}

void SetBackgroundColor(VxHandle scene, double r, double g, double b)
{
    SetSetting(scene, &RenderSettings::background, RtColor::FromRgb(r, g, b));
}

void GetBackgroundColor(VxHandle scene, double* r, double* g, double* b)
{
    GetColor(scene, &RenderSettings::background, r, g, b);
}

void SetForegroundColor(VxHandle scene, double r, double g, double b)
{
    SetSetting(scene, &RenderSettings::foreground, RtColor::FromRgb(r, g, b));
}

void GetForegroundColor(VxHandle scene, double* r, double* g, double* b)
{
    GetColor(scene, &RenderSettings::foreground, r, g, b);
}

void SetFogTotal(VxHandle scene, double total)
{
    SetSetting(scene, &RenderSettings::fog_total, total);
}

void SetFogExponent(VxHandle scene, double exponent)
{
    SetSetting(scene, &RenderSettings::fog_exponent, exponent);
}

void SetFogStart(VxHandle scene, double start)
{
    SetSetting(scene, &RenderSettings::fog_start, start);
}

void SetRayEpsilon(VxHandle scene, double epsilon)
{
    SetSetting(scene, &RenderSettings::ray_epsilon, epsilon);
}

void GetRayEpsilon(VxHandle scene, double* epsilon)
{
    Give(epsilon, With<Scene>(scene, [](Scene& s) { return s.settings.ray_epsilon; }));
}

void SetMaxTracingDepth(VxHandle scene, int depth)
{
    SetSetting(scene, &RenderSettings::max_depth, depth);
}

void SetMinTracingWeight(VxHandle scene, double weight)
{
    SetSetting(scene, &RenderSettings::min_weight, weight);
}

void SetAliasDepth(VxHandle scene, int depth)
{
    // Values outside 0 to 5 are ignored, not clamped: a depth of 6 leaves the earlier setting in
    // force.
    if (depth >= 0 && depth <= kMaxAliasDepth)
        SetSetting(scene, &RenderSettings::alias_depth, depth);
}

void SetAliasThreshold(VxHandle scene, double threshold)
{
    // Besides negative values this also rejects NaN, since a comparison with NaN is false.
    if (threshold >= 0)
        SetSetting(scene, &RenderSettings::alias_threshold, threshold);
}

int SetNameValue(VxHandle scene, const char* name, int value)
{
    return WithNames(scene, name, [&](NameValueTable& names) { return names.Set(name, value); });
}

int PushNameValue(VxHandle scene, const char* name, int value)
{
    return WithNames(scene, name, [&](NameValueTable& names) {
        // Push gives no result to pass on, so a fixed 1 reports that it ran, in contrast to Set,
        // Pop, Get and Delete.
        names.Push(name, value);
        return 1;
    });
}

int PopNameValue(VxHandle scene, const char* name)
{
    return WithNames(scene, name, [&](NameValueTable& names) { return names.Pop(name); });
}

int GetNameValue(VxHandle scene, const char* name)
{
    return WithNames(scene, name, [&](NameValueTable& names) { return names.Get(name); });
}

int DeleteNameValue(VxHandle scene, const char* name)
{
    return WithNames(scene, name, [&](NameValueTable& names) { return names.Delete(name); });
}

int DeleteAllNameValues(VxHandle scene)
{
    // Takes no name, so it bypasses WithNames and goes to the scene directly.
    return With<Scene>(scene, [](Scene& s) {
        s.names.Clear();
        return 1;
    });
}
