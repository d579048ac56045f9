// The program's own values, each under a number.

#include "editing/CMainViewController.h"
#include "editing/MouseTools.h"
#include "foundation/Product.h"
#include "foundation/files/Paths.h"
#include "foundation/settings/Preferences.h"
#include "plugins/HostCall.h"
#include "plugins/PluginHandles.h"
#include "plugins/PluginHost.h"
#include "plugins/callbacks/SceneCallbacks.h"
#include "views/BaseView.h"
#include "views/input/PaneMouse.h"

#include <dlfcn.h>
#include <pthread.h>
#include <unistd.h>

namespace zelto {

namespace {

constexpr int kLeastResolution = 8;
// A mode value holds the gesture code in its low 16 bits and the mouse mode above them.
// GetPaneMode packs and SetPaneMode unpacks with this same shift.
constexpr int kMouseModeShift = 16;
/// Ids that are known, but have no value here.
constexpr int kFirstIdWithoutValue = 1;
// Ids from here to kLastIdThatIsOn are refused with ZELTO_ERROR_NOT_NOW instead of as unknown.
// Reading still leaves a number behind: 0 for this id, 1 for the ones above it.
constexpr int kIdThatIsOff = 0x510002;
constexpr int kLastIdThatIsOn = 0x510004;

// Both the getter and the setter search this table before their switch, so an on/off value that
// lives in ToolSwitches needs a row here and no case of its own.
constexpr std::pair<int, bool ToolSwitches::*> kToolValues[] = {
    {ZELTO_VALUE_GROUPING_ADVICE, &ToolSwitches::showGroupingAdvice},
    {ZELTO_VALUE_KINEMATICS, &ToolSwitches::inverseKinematics},
    {ZELTO_VALUE_SHOW_NORMALS, &ToolSwitches::showNormals},
};

// Searched by code when a mode is set and by gesture when it is read. GetPaneMode uses the row it
// finds without testing for the end, so each gesture a pane can report needs a row.
constexpr std::pair<int, Gesture> kGestureCodes[] = {
    {ZELTO_GESTURE_NONE, Gesture::None},     {ZELTO_GESTURE_RENDER_REGION, Gesture::RenderRegion},
    {ZELTO_GESTURE_SELECT, Gesture::Select}, {ZELTO_GESTURE_PAN, Gesture::Pan},
    {ZELTO_GESTURE_ZOOM, Gesture::Zoom},     {ZELTO_GESTURE_ZOOM_TO_RECTANGLE, Gesture::ZoomToRectangle},
    {ZELTO_GESTURE_TRACK, Gesture::Track},   {ZELTO_GESTURE_SECOND_SELECT, Gesture::SecondSelect},
    {ZELTO_GESTURE_DOLLY, Gesture::Dolly},   {ZELTO_GESTURE_EDIT, Gesture::Edit},
};

// The resolution ids are consecutive, and the distance from the first one is the index into
// WireframeDivs. Ids and array must keep the same order.
bool IsResolution(int id)
{
    return id >= ZELTO_VALUE_SPHERE_RESOLUTION && id <= ZELTO_VALUE_SUPERQUADRIC_RESOLUTION;
}

// Null means that the id is no tool switch, and callers then go on to their other cases.
bool ToolSwitches::*FindToolSwitch(int id)
{
    const auto found = std::ranges::find(kToolValues, id, [](const auto& entry) { return entry.first; });
    return found == std::end(kToolValues) ? nullptr : found->second;
}

// Picks the error for an id that no branch handled. ZELTO_VALUE_BUILD lies in the first range:
// reading it succeeds before this is reached, while setting it ends here as not available.
int RefuseSystemValue(int id)
{
    if (id >= kFirstIdWithoutValue && id <= ZELTO_VALUE_BUILD)
        return ZELTO_ERROR_NOT_AVAILABLE;
    return id >= kIdThatIsOff && id <= kLastIdThatIsOn ? ZELTO_ERROR_NOT_NOW : ZELTO_ERROR_SYSTEM_VALUE;
}

/// That of the pane under the pointer, else of the first; null without a window.
PaneMouse* FindPaneMouse(PluginHost& host)
{
    CMainViewController* panes = host.GetWindow().GetPanes();
    if (!panes)
        return nullptr;
    const BaseView* pane = panes->GetViewUnderCursor();
    return &(pane ? *pane : panes->GetViewByIndex(0)).GetMouse();
}

// Only the edit gesture carries a mouse mode: with mouse mode 2 the result is the edit code with
// 0x20000 added. Any other gesture gives its bare code. Without a window the pane counts as
// editing.
intptr_t GetPaneMode(PluginHost& host)
{
    const PaneMouse* mouse = FindPaneMouse(host);
    const Gesture gesture = mouse ? mouse->GetGesture() : Gesture::Edit;
    const int code = std::ranges::find(kGestureCodes, gesture, [](const auto& entry) { return entry.second; })->first;
    const int mouseMode = static_cast<int>(host.GetSession().GetTools().GetSwitches().mouseMode);
    return gesture == Gesture::Edit ? code | mouseMode << kMouseModeShift : code;
}

// Both halves are checked before anything changes, so a refused value leaves the lock and the
// mouse mode as they were. An upper half of 0 means that the mouse mode stays.
int SetPaneMode(PluginHost& host, intptr_t value)
{
    constexpr int kMouseModes[] = {ZELTO_MOUSE_EDIT, ZELTO_MOUSE_MOVE, ZELTO_MOUSE_UNIFORM_SCALE, ZELTO_MOUSE_SCALE,
                                   ZELTO_MOUSE_ROTATE};
    const int mouseMode = value >> kMouseModeShift & 0xFFFF;
    const auto code = std::ranges::find(kGestureCodes, value & 0xFFFF, [](const auto& entry) { return entry.first; });
    if (code == std::end(kGestureCodes) || (mouseMode != 0 && std::ranges::count(kMouseModes, mouseMode) == 0))
        return ZELTO_ERROR_RANGE;

    // Edit is passed on as a lock of Gesture::None. Without a window this step is skipped, yet the
    // mouse mode below is still set.
    if (PaneMouse* mouse = FindPaneMouse(host))
        mouse->SetLock(code->second == Gesture::Edit ? Gesture::None : code->second);
    if (mouseMode != 0)
        host.GetSession().GetTools().Change([&](ToolSwitches& tools) { tools.mouseMode = MouseMode(mouseMode); });
    return ZELTO_OK;
}

// An empty result means that the id has no value to read; the caller turns it into an error code.
std::optional<intptr_t> FindSystemValue(PluginHost& host, int id)
{
    const GlobalState& state = host.GetSession().GetState();
    const auto address = [](const void* pointer) { return reinterpret_cast<intptr_t>(pointer); };
    if (IsResolution(id))
        return state.WireframeDivs[id - ZELTO_VALUE_SPHERE_RESOLUTION];
    if (const auto toolSwitch = FindToolSwitch(id))
        return host.GetSession().GetTools().GetSwitches().*toolSwitch;

    switch (id) {
    case ZELTO_VALUE_BUILD: return std::atoi(kBuildNumber);
    case ZELTO_VALUE_MAIN_WINDOW: return address(host.GetWindow().GetMainWindow());
    case ZELTO_VALUE_VIEW_WINDOW: return address(host.GetWindow().GetViewWindow());
    // A null name makes dlopen return the handle of the main program itself.
    case ZELTO_VALUE_INSTANCE: return address(dlopen(nullptr, RTLD_NOW));
    case ZELTO_VALUE_THREAD_ID: return gettid();
    case ZELTO_VALUE_THREAD: return static_cast<intptr_t>(pthread_self());
    case ZELTO_VALUE_MODE: return GetPaneMode(host);
    case ZELTO_VALUE_PLUGIN_FOLDER:
        // The joined path is a temporary and the plugin gets only an address, so the handles keep
        // the text alive beyond this call.
        return address(host.GetHandles().KeepText(AddBackslash(state.HomeFolder) + "Plugins/"));
    case ZELTO_VALUE_LOCAL_AXES: return state.ShowLocalAxis;
    case ZELTO_VALUE_MATERIAL_PROXIES: return state.TextureProxies;
    default: return std::nullopt;
    }
}

int GetSystemValue(int id, intptr_t* value)
{
    if (!value)
        return ZELTO_ERROR_NULL;
    *value = id > kIdThatIsOff && id <= kLastIdThatIsOn;
    // By now the output holds a fallback, 1 for 0x510003 and 0x510004 and 0 for other ids. A
    // failed lookup keeps it, but the error is returned all the same.
    return CallHost([&](PluginHost& host) -> int {
        const std::optional<intptr_t> found = FindSystemValue(host, id);
        *value = found.value_or(*value);
        return found ? ZELTO_OK : RefuseSystemValue(id);
    });
}

int SetSystemValue(int id, intptr_t value)
{
    return CallHost([&](PluginHost& host) -> int {
        EditSession& session = host.GetSession();
        const auto change = [&](const std::function<void(GlobalState&)>& write) {
            session.GetPreferences().Change(write);
            return ZELTO_OK;
        };
        if (IsResolution(id)) {
            if (SceneWalk::IsRunning())
                return ZELTO_ERROR_NOT_NOW;
            // Clamps first, then rounds odd numbers up to even: 3 becomes 8, 8 stays 8 and 9
            // becomes 10. Clamping before the addition also keeps a huge input from overflowing.
            const auto even = static_cast<int32_t>(std::clamp<intptr_t>(value, kLeastResolution, INT16_MAX) + 1) & ~1;
            return change([&](GlobalState& state) { state.WireframeDivs[id - ZELTO_VALUE_SPHERE_RESOLUTION] = even; });
        }
        if (const auto toolSwitch = FindToolSwitch(id)) {
            session.GetTools().Change([&](ToolSwitches& tools) { tools.*toolSwitch = value != 0; });
            return ZELTO_OK;
        }
        switch (id) {
        case ZELTO_VALUE_MODE: return SetPaneMode(host, value);
        case ZELTO_VALUE_MATERIAL_PROXIES:
            return change([&](GlobalState& state) { state.TextureProxies = value != 0; });
        case ZELTO_VALUE_LOCAL_AXES:
            return change([&](GlobalState& state) {
                // There is no range error here: a number other than None and All is taken as
                // Selected.
                const bool isTaken = value == LocalAxes::None || value == LocalAxes::All;
                state.ShowLocalAxis = isTaken ? static_cast<int>(value) : LocalAxes::Selected;
            });
        // Ids that can be read but not set end here too, together with the unknown ones.
        default: return RefuseSystemValue(id);
        }
    });
}

} // namespace

void FillSystemValueCallbacks(ZeltoSceneTable& table)
{
    table.GetSystemValue = GetSystemValue;
    table.SetSystemValue = SetSystemValue;
}

} // namespace zelto
