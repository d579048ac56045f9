/*
 * Describes a pane to plugins and serves the functions that the description carries. A plugin
 * hands back the record's `pane`, which is looked up among the current panes before any work is
 * done on it. Points are converted between the world and what the pane shows, since the current
 * edit mode may displace the scene. Refusals come back as ZELTO_ERROR_ codes.
 */
#include "plugins/panes/ViewInfo.h"

#include "editing/CMainViewController.h"
#include "foundation/settings/GlobalState.h"
#include "model/objects/Camera.h"
#include "plugins/HostCall.h"
#include "plugins/PluginHandles.h"
#include "plugins/PluginHost.h"
#include "plugins/callbacks/Records.h"
#include "views/BaseView.h"

namespace zelto {
namespace {

/// `work` gets the host and the pane, once `pointers` are all there and the handle is a pane's.
template <class Work, class... Pointers>
int WithPaneHandle(ZeltoPane handle, const Work& work, const Pointers*... pointers)
{
    // The order of the checks decides the answer: a null handle or pointer gives ZELTO_ERROR_NULL,
    // and only after that does an unknown handle give ZELTO_ERROR_HANDLE. `work` may therefore use
    // its pointers without testing them.
    return CallHost([&](PluginHost& host) -> int {
        if (!handle || (!pointers || ...))
            return ZELTO_ERROR_NULL;
        BaseView* pane = FindPane(host, handle);
        return pane ? work(host, *pane) : ZELTO_ERROR_HANDLE;
    });
}

int RefuseDrawing(ZeltoPane)
{
    return ZELTO_ERROR_NOT_AVAILABLE;
}

/// Takes the world to where the pane shows it: an edit mode may have its object at the origin.
Matrix4 GetDisplacement(PluginHost& host, const BaseView& pane)
{
    const bool showsWorld = pane.GetViewType() != ViewType::UV;
    // GetPanes() is followed unchecked, so call this only once FindPane has found a pane, which
    // proves that there are panes.
    const CSubController& mode = host.GetWindow().GetPanes()->GetCurrentSubController();
    return (showsWorld ? mode.GetModelTransform() : std::nullopt).value_or(Matrix4());
}

int PaneScreenToWorld(ZeltoPane handle, int x, int y, double world[3])
{
    const auto work = [&](PluginHost& host, BaseView& pane) -> int {
        const Vector3 shown = pane.GetProjection().ScreenToWorld(QPoint(x, y));
        // Undoes the displacement. If the mode shows the world point (5, 0, 0) at the origin, a
        // pixel there projects to (0, 0, 0), and the inverse gives (5, 0, 0) back.
        CopyVector(world, shown * InverseOf(GetDisplacement(host, pane)));
        return ZELTO_OK;
    };
    return WithPaneHandle(handle, work, world);
}

int PaneWorldToScreen(ZeltoPane handle, const double world[3], int screen[2])
{
    const auto work = [&](PluginHost& host, BaseView& pane) -> int {
        if (!ToVector(world).IsFinite())
            return ZELTO_ERROR_RANGE;
        const std::optional<QPoint> pixel =
            pane.GetProjection().WorldToScreen(ToVector(world) * GetDisplacement(host, pane));
        // A point that is not visible still overwrites `screen` with 0, 0, which is also a real
        // pixel: only the answer tells the two apart.
        screen[0] = pixel ? pixel->x() : 0;
        screen[1] = pixel ? pixel->y() : 0;
        return pixel ? ZELTO_OK : ZELTO_ERROR_NOT_VISIBLE;
    };
    return WithPaneHandle(handle, work, world, screen);
}

/// A pane always draws the whole scene, so it need not keep the object.
int SetPaneObject(ZeltoPane handle, ZeltoObject object)
{
    return WithPaneHandle(handle, [&](PluginHost& host, BaseView&) -> int {
        return !object || host.GetHandles().FindBaseObject(object) ? ZELTO_OK : ZELTO_ERROR_NOT_AN_OBJECT;
    });
}

int DrawPaneText(ZeltoPane handle, const char* text, int color, const double world[3])
{
    constexpr uint32_t kColorBits = 0xFFFFFF;
    const auto work = [&](PluginHost& host, BaseView& pane) -> int {
        if (!ToVector(world).IsFinite())
            return ZELTO_ERROR_RANGE;
        // The mask drops the top byte, so a color of -1 is drawn as 0xFFFFFF.
        pane.DrawText3D(PluginText(text, ZELTO_TEXT_SIZE), color & kColorBits,
                        ToVector(world) * GetDisplacement(host, pane));
        return ZELTO_OK;
    };
    return WithPaneHandle(handle, work, text, world);
}

int SnapPanePoint(ZeltoPane handle, double point[3], int flags)
{
    constexpr std::pair<int, Vector3 GlobalState::*> kSteps[] = {{ZELTO_SNAP_SCALE, &GlobalState::SnapScale},
                                                                 {ZELTO_SNAP_MOVE, &GlobalState::SnapTranslate},
                                                                 {ZELTO_SNAP_ROTATION, &GlobalState::SnapRotate}};
    const auto work = [&](PluginHost& host, BaseView&) -> int {
        const GlobalState& state = host.GetSession().GetState();
        Vector3 snapped = ToVector(point);
        // Tested before the switch, so a point that is not finite is refused even while snapping
        // is off.
        if (!snapped.IsFinite())
            return ZELTO_ERROR_RANGE;
        if (!state.SnapEnabled && !(flags & ZELTO_SNAP_ALWAYS))
            return ZELTO_OK;
        // Flags add up, in the order of the table: with 0x5 the point is snapped to the scale
        // steps, and the result to the move steps.
        for (const auto& [flag, steps] : kSteps) {
            if (const Vector3& step = state.*steps; flags & flag)
                snapped = SnapToGrid(snapped, step.x, step.y, step.z);
        }
        // The axis is chosen even without a step flag: 0x108 snaps to no grid but still keeps only
        // one coordinate.
        CopyVector(point, flags & ZELTO_SNAP_ONE_AXIS ? DominantAxis(snapped) : snapped);
        return ZELTO_OK;
    };
    return WithPaneHandle(handle, work, point);
}

int FlagsOfPane(BaseView& pane)
{
    // A maximized pane with an overlay and nothing else gives 0x10005.
    return ZELTO_PANE_OPENGL | (pane.IsMaximized() ? ZELTO_PANE_MAXIMIZED : 0) |
           (pane.IsDisabled() ? ZELTO_PANE_DISABLED : 0) | (pane.HasOverlay() ? ZELTO_PANE_GRID : 0) |
           (pane.GetBackdrop().IsRender() ? ZELTO_PANE_BACKDROP : 0);
}

} // namespace

void FillPluginViewInfo(PluginHost& host, BaseView& pane, ZeltoViewInfo& info)
{
    const PaneProjection projection = pane.GetProjection();
    info.x = pane.x();
    info.y = pane.y();
    info.width = projection.width;
    info.height = projection.height;
    info.viewType = static_cast<int>(projection.type);
    info.flags = FlagsOfPane(pane);
    CopyVector(info.origin, projection.window.origin);
    CopyVector(info.extent, projection.window.size);
    info.camera = host.GetHandles().HandleOf(projection.IsPerspective() ? pane.GetCamera() : nullptr);
    // Converted before it becomes a void*, because plugins take it for a QWidget*, whose address
    // within a BaseView may differ. `pane` below keeps the BaseView's own address, the one that
    // FindPane compares with.
    info.window = static_cast<QWidget*>(&pane);
    const QWidget* view = host.GetWindow().GetViewWindow();
    info.viewWidth = (view ? view : &pane.GetController())->width();
    info.viewHeight = (view ? view : &pane.GetController())->height();
    info.pane = &pane;
    info.drawSwitch = pane.GetSettings().doDepthTest;
    info.shading = static_cast<int>(pane.GetSettings().renderMode);

    std::ranges::fill(info.Drawing, RefuseDrawing);
    info.ScreenToWorld = PaneScreenToWorld;
    info.WorldToScreen = PaneWorldToScreen;
    info.SetPaneObject = SetPaneObject;
    info.DrawText = DrawPaneText;
    info.SnapPoint = SnapPanePoint;
}

ZeltoViewInfo MakePluginViewInfo(PluginHost& host, BaseView& pane)
{
    ZeltoViewInfo info{};
    info.version = ZELTO_VIEW_INFO_VERSION;
    FillPluginViewInfo(host, pane, info);
    return info;
}

BaseView* FindPane(PluginHost& host, ZeltoPane handle)
{
    const ViewController* panes = host.GetWindow().GetPanes();
    for (int index = 0; panes && index < panes->GetViewCount(); ++index) {
        // The handle is compared, never followed, so a stale or foreign pointer can be passed in.
        if (BaseView& pane = panes->GetViewByIndex(index); &pane == handle)
            return &pane;
    }
    return nullptr;
}

} // namespace zelto
