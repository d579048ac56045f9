// What a pane shows, and the picture behind it.

#include "editing/CMainViewController.h"
#include "model/CZeltoDoc.h"
#include "model/objects/Camera.h"
#include "plugins/HostCall.h"
#include "plugins/PluginHandles.h"
#include "plugins/PluginHost.h"
#include "plugins/callbacks/Callbacks.h"
#include "plugins/callbacks/Records.h"
#include "plugins/panes/ViewInfo.h"
#include "views/BaseView.h"

namespace zelto {
namespace {

constexpr int kLargestBackdropSide = 16384;
constexpr std::size_t kBytesPerPixel = 3;

// Finds the pane for the callbacks here and runs the work on it. Without panes the answer is
// `ZELTO_ERROR_NOT_NOW`; with four panes the indices 0 to 3 are valid.
int WithPaneAt(int index, const std::function<int(PluginHost&, BaseView&)>& work)
{
    return CallHost([&](PluginHost& host) -> int {
        const ViewController* panes = host.GetWindow().GetPanes();
        if (!panes)
            return ZELTO_ERROR_NOT_NOW;
        if (index < 0 || index >= panes->GetViewCount())
            return ZELTO_ERROR_RANGE;
        return work(host, panes->GetViewByIndex(index));
    });
}

int GetViewInfo(int index, ZeltoViewInfo* view)
{
    if (const int error = CheckRecord(view, ZELTO_VIEW_INFO_VERSION))
        return error;
    return WithPaneAt(index, [view](PluginHost& host, BaseView& pane) {
        FillPluginViewInfo(host, pane, *view);
        return ZELTO_OK;
    });
}

// Makes all its checks before the first change, so a refused record leaves the pane as it was.
int SetPaneFromPlugin(PluginHost& host, BaseView& pane, const ZeltoViewInfo& view)
{
    const auto type = static_cast<ViewType>(view.viewType);
    Camera* camera = host.GetHandles().Find<Camera>(view.camera);
    // A perspective view may come without a camera, but a handle that leads to none is refused.
    // For other view types the camera is ignored.
    if (type == ViewType::Perspective && view.camera && !camera)
        return ZELTO_ERROR_NOT_AN_OBJECT;

    // The sign of an extent is dropped: a width of -4 is taken as 4.
    const WorldWindow window{ToVector(view.origin),
                             {std::abs(view.extent[0]), std::abs(view.extent[1]), std::abs(view.extent[2])}};
    // The cast to `ViewType` above accepts any number, so the raw value is checked here, before
    // `GetWindowAxes` is asked about the type.
    if (view.viewType < ZELTO_VIEW_TOP || view.viewType > ZELTO_VIEW_UV || !window.origin.IsFinite() ||
        !window.size.IsFinite())
        return ZELTO_ERROR_RANGE;
    // Only the extent along the pane's horizontal axis decides. If it is 0, a perspective view
    // keeps its present window, while any other type is refused.
    const bool hasWidth = window.size.*GetWindowAxes(type).horizontal > 0;
    if (!hasWidth && type != ViewType::Perspective)
        return ZELTO_ERROR_RANGE;

    pane.SetViewType(type);
    if (type == ViewType::Perspective && camera)
        pane.AttachCamera(camera, true);
    if (hasWidth)
        pane.SetWorldWindow(window);
    return ZELTO_OK;
}

int SetViewInfo(int index, ZeltoViewInfo* view)
{
    if (const int error = CheckRecord(view, ZELTO_VIEW_INFO_VERSION))
        return error;
    return WithPaneAt(index, [view](PluginHost& host, BaseView& pane) { return SetPaneFromPlugin(host, pane, *view); });
}

int ClearPaneBackdrop(int index)
{
    return WithPaneAt(index, [](PluginHost&, BaseView& pane) {
        pane.ClearBackdrop();
        return ZELTO_OK;
    });
}

int CreatePaneBackdrop(int index, int width, int height)
{
    return WithPaneAt(index, [=](PluginHost& host, BaseView& pane) -> int {
        // One comparison each covers both sides: 0 by 600 fails the first, 20000 by 10 the second.
        if (std::min(width, height) < 1 || std::max(width, height) > kLargestBackdropSide)
            return ZELTO_ERROR_FAILED;
        pane.GetBackdrop().CreateRenderBackdrop(width, height, host.GetSession().GetDocument().GetRenderRegion());
        pane.Redraw();
        // Whether the picture could be made is seen only from the pane having one afterwards.
        return pane.HasBackdrop() ? ZELTO_OK : ZELTO_ERROR_FAILED;
    });
}

int PutBackdropLine(int index, int line, int count, const uint8_t* pixels)
{
    if (!pixels)
        return ZELTO_ERROR_NULL;
    return WithPaneAt(index, [=](PluginHost&, BaseView& pane) -> int {
        Backdrop& backdrop = pane.GetBackdrop();
        // `count` is in pixels, so 640 stands for 1920 bytes, which the plugin must have ready at
        // `pixels`. A negative count becomes 0; converted to an unsigned size it would be huge.
        const auto result = backdrop.LineRendered(line, {pixels, kBytesPerPixel * std::max(count, 0)});
        if (result == Backdrop::LineResult::Rejected)
            return ZELTO_ERROR_RANGE;
        const bool isLast = backdrop.IsRender() && line == backdrop.GetPicture().height() - 1;
        if (isLast)
            backdrop.FinishRenderBackdrop();
        // The last line brings the picture to the pane even if the backdrop did not report it as
        // shown.
        if (isLast || result == Backdrop::LineResult::Shown)
            pane.ShowBackdrop();
        return ZELTO_OK;
    });
}

// Asks for no redraw itself; a plugin that sets single pixels calls `InvalidatePane` to have them
// shown.
int PutBackdropPixel(int index, int x, int y, const uint8_t* pixel)
{
    if (!pixel)
        return ZELTO_ERROR_NULL;
    return WithPaneAt(index, [=](PluginHost&, BaseView& pane) {
        pane.GetBackdrop().PixelRendered(x, y, qRgb(pixel[0], pixel[1], pixel[2]));
        return ZELTO_OK;
    });
}

int InvalidatePane(int index)
{
    return WithPaneAt(index, [](PluginHost&, BaseView& pane) {
        // The backdrop takes up what was rendered before the repaint is requested.
        pane.GetBackdrop().ShowRendered();
        pane.update();
        return ZELTO_OK;
    });
}

} // namespace

void FillPaneCallbacks(ZeltoSceneTable& table)
{
    table.GetViewInfo = GetViewInfo;
    table.SetViewInfo = SetViewInfo;
    table.ClearPaneBackdrop = ClearPaneBackdrop;
    table.CreatePaneBackdrop = CreatePaneBackdrop;
    table.PutBackdropLine = PutBackdropLine;
    table.PutBackdropPixel = PutBackdropPixel;
    table.InvalidatePane = InvalidatePane;
}

} // namespace zelto
