#include "views/input/PaneCommands.h"

#include "foundation/log/TraceScope.h"
#include "model/CZeltoDoc.h"
#include "model/objects/Camera.h"
#include "views/BaseView.h"
#include "views/PaneEditor.h"
#include "views/ViewController.h"
#include "views/input/PaneChoices.h"
#include "views/input/PaneMouse.h"
#include "views/layout/PaneArrangement.h"

namespace zelto {

namespace {

using enum CommandId;

/// They count as done even when the cursor is over no pane.
constexpr CommandId kDoneWithoutPane[] = {PaneBackdrop, PaneClearBackdrop, PaneZoomToFit, PaneZoomToObject,
                                          PaneGrid,     PaneLockGrid,      PaneRedraw,    PaneMaximize};

} // namespace

PaneCommands::PaneCommands(ViewController& panes) : m_panes(panes)
{
    AddChoices();
    AddZooms();
    AddForPane(PaneOpenGLSettings, &BaseView::ShowOpenGLSettings);
    AddForBackdrop(PaneBackdrop, &BaseView::AskForBackdrop);
    AddForBackdrop(PaneClearBackdrop, &BaseView::ClearBackdrop);
    AddForPane(PaneShowBackdrop, &BaseView::ShowBackdrop);
    AddForPane(PaneGrid, &BaseView::ToggleGrid);
    AddForPane(PaneLockGrid, &BaseView::ToggleGridLock);
    AddForPane(PaneRedraw, [](BaseView& pane) {
        pane.InvalidateTextureCache(); // their image files may have been painted over
        pane.Redraw();
    });
    AddForPane(PaneEnable, [](BaseView& pane) { pane.SetDisabled(false); });
    AddForPane(PaneDisable, [](BaseView& pane) { pane.SetDisabled(true); });
    AddForPane(PaneBrowser, [this](BaseView& pane) { m_panes.GetArrangement().CoverPane(&pane); });
    AddForPane(PaneMaximize, [this](BaseView& pane) {
        if (!pane.IsDisabled())
            pane.IsMaximized() ? m_panes.GetArrangement().RestoreViews() : m_panes.GetArrangement().MaximizeView(pane);
    });
    Add(ClearRenderRegion, [this] {
        m_panes.GetPaneEditor().SetRenderRegion({});
        m_panes.InvalidateViews();
    });
}

void PaneCommands::AddChoices()
{
    for (const auto& choice : kRenderModeChoices)
        AddForPane(choice.command, [&choice](BaseView& pane) { pane.SetRenderMode(choice.value); });
    for (const auto& choice : kViewTypeChoices)
        AddForPane(choice.command, [&choice](BaseView& pane) { pane.ChooseView(choice.value, pane.GetCamera()); });
    for (const auto& choice : kLockChoices)
        AddForPane(choice.command, [&choice](BaseView& pane) { pane.GetMouse().SetLock(choice.value); });
    for (int i = 0; i < kMostMenuCameras; ++i) {
        const auto cameras = [this]() -> CameraList& { return m_panes.GetPaneEditor().GetDocument().GetCameraList(); };
        AddForPane(
            PaneFirstCamera + i, [=](BaseView& pane) { pane.ChooseView(ViewType::Perspective, cameras().GetAt(i)); },
            [=] { return CommandState{.enabled = i < cameras().GetCount()}; });
    }
}

void PaneCommands::AddZooms()
{
    PaneEditor& editor = m_panes.GetPaneEditor();
    AddForPane(PaneZoomToFit, [&editor](BaseView& pane) { editor.ZoomToFit(pane); });
    AddForPane(PaneZoomToObject, [&editor](BaseView& pane) {
        BaseObject* selected = editor.GetSelectedObject();
        selected ? editor.ZoomToObject(pane, *selected) : editor.ZoomToFit(pane);
    });
}

void PaneCommands::AddForBackdrop(CommandId id, void (BaseView::*run)())
{
    AddForPane(id, [this, run](BaseView& pane) {
        const auto getKept = [&backdrop = pane.GetBackdrop()] {
            const bool isKept = !backdrop.GetSettings().fileName.empty() && !backdrop.IsRender();
            return isKept ? backdrop.GetSettings() : BackdropSettings();
        };
        const BackdropSettings before = getKept();
        (pane.*run)();
        if (getKept() != before)
            m_panes.GetPaneEditor().OnBackdropChanged();
    });
}

void PaneCommands::AddForPane(CommandId id, const std::function<void(BaseView&)>& run,
                              std::function<CommandState()> state)
{
    Add(
        id, [this, run] { run(*m_panes.GetCommandPane()); }, std::move(state));
}

std::optional<CommandState> PaneCommands::Query(CommandId id) const
{
    // The keys of the locks are held during a drag, and cameras have none.
    const bool isCamera = id >= PaneFirstCamera && id < PaneFirstCamera + kMostMenuCameras;
    return isCamera || FindChoice(kLockChoices, id) ? std::nullopt : CommandSet::Query(id);
}

bool PaneCommands::Execute(CommandId id)
{
    if (!CommandSet::Query(id))
        return false;
    const TraceScope trace(1, "BaseView::ViewPopupPress({})\n", int(id));
    // A drag goes by the pixels of the pane as it was.
    for (int i = 0; i < m_panes.GetViewCount(); ++i)
        m_panes.GetViewByIndex(i).GetMouse().EndDrag();
    if (!m_panes.GetCommandPane() && id != ClearRenderRegion)
        return std::ranges::count(kDoneWithoutPane, id);
    return CommandSet::Execute(id);
}

} // namespace zelto
