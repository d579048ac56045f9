/*
 * Builds a pane's context menu as a flat item list, sorts it by a table and opens it without
 * waiting for the choice. A click in the title corner gets the display items, a click elsewhere
 * the view items, and a disabled pane just the item that enables it. The editor adds its items and
 * sees the order before the sort. The choice travels as the action's data, first to the controller
 * and then to the editor; a dismissed menu reports `None` to the editor alone.
 */
#include "views/input/PaneMenu.h"

#include "controls/commands/CommandList.h"
#include "controls/commands/CommandMenu.h"
#include "foundation/log/TraceScope.h"
#include "model/CZeltoDoc.h"
#include "model/objects/Camera.h"
#include "views/BaseView.h"
#include "views/PaneEditor.h"
#include "views/ViewController.h"
#include "views/input/PaneChoices.h"

#include <QCoreApplication>
#include <QMenu>

namespace zelto {
namespace {

struct PaneMenu {
    Q_DECLARE_TR_FUNCTIONS(PaneMenu)
};

using enum CommandId;

// Holds x from 0 to 59 and y from 0 to 24. It is larger than the label that blocks an orbit in
// PaneMouse, so a right drag may orbit from a point where a click opens the title's menu.
constexpr QRect kTitleCorner(0, 0, 60, 25);
constexpr CommandId kGap = PopupItem::kSeparator;

// clang-format off
constexpr CommandId kViewOrder[] = {
    PaneDisable, PaneEnable, kGap,
    Snap, kGap,
    PaneZoomToObject, PaneZoomToFit, kGap,
    PaneZoom, PanePan, PaneTrack, PaneDolly, PaneSelect, kGap,
    PaneRedraw, PaneMaximize, kGap,
    PaneLockGrid, PaneGrid, kGap,
    PaneClearBackdrop, PaneBackdrop,
};
// Commands without an item are skipped when sorting, so both tables may name items that are
// present just at times. Cameras are not listed and go behind the rest, unless the editor's order
// names them.
constexpr CommandId kDisplayOrder[] = {
    PaneEnable, PaneDisable, kGap,
    PaneTextured, PaneSolid, PaneWireframe, PaneHiddenLine, PaneSmoothWireframe, PanePoints, kGap,
    PaneOpenGLSettings, kGap,
    PaneClearBackdrop, PaneBackdrop, kGap,
    PaneBrowser, kGap,
    PaneTop, PaneFront, PaneSide,
};
/// The next menu opens with these under the cursor again.
constexpr CommandId kRepeated[] = {
    PaneBackdrop, PaneZoomToFit, PaneZoomToObject, PaneGrid, PaneLockGrid, PaneRedraw, PaneMaximize,
    PanePan, PaneZoom, PaneTrack, PaneDolly, PaneSelect, PaneTop, Snap,
};
// clang-format on

void AddDisplayItems(const BaseView& pane, CPopupItemList& items)
{
    items.AddItem(PaneDisable, PaneMenu::tr("Disable\tNum -"));
    for (const auto& [command, mode, text] : kRenderModeChoices)
        items.AddItem(command, PaneMenu::tr(text), mode == pane.GetSettings().renderMode);
    items.AddItem(PaneOpenGLSettings, PaneMenu::tr("OpenGL Settings"));
    if (pane.HasBackdrop())
        items.AddItem(PaneClearBackdrop, PaneMenu::tr("Clear Backdrop\tShift-B"));
    items.AddItem(PaneBackdrop, PaneMenu::tr("Backdrop\tCtrl-B"));
    items.AddItem(PaneBrowser, PaneMenu::tr("Browser\tB"));
    for (const auto& [command, type, text] : kViewTypeChoices) {
        // A view type without a text gets no item.
        if (text)
            items.AddItem(command, PaneMenu::tr(text), type == pane.GetViewType());
    }
    const CameraList& cameras = pane.GetController().GetPaneEditor().GetDocument().GetCameraList();
    // The index becomes the offset of the command: the third camera is `PaneFirstCamera + 2`. The
    // cap bounds the commands used this way.
    for (int i = 0; i < std::min(cameras.GetCount(), kMostMenuCameras); ++i) {
        const bool shown = pane.GetViewType() == ViewType::Perspective && pane.GetCamera() == cameras.GetAt(i);
        items.AddItem(PaneFirstCamera + i, MenuTextOfName(cameras.GetAt(i)->GetName()), shown);
    }
}

void AddViewItems(const BaseView& pane, CPopupItemList& items)
{
    const bool perspective = pane.GetViewType() == ViewType::Perspective;
    items.AddItem(PaneMaximize, pane.IsMaximized() ? PaneMenu::tr("Minimize\tW") : PaneMenu::tr("Maximize\tW"));
    items.AddItem(PaneRedraw, PaneMenu::tr("Redraw\tCtrl-R"));
    // Track and Dolly are offered in perspective alone; elsewhere `PaneMouse::GetGesture` would
    // turn such a lock into Pan or ZoomToRectangle.
    for (const auto& [command, gesture, text] : kLockChoices) {
        if (perspective || (gesture != Gesture::Track && gesture != Gesture::Dolly))
            items.AddItem(command, PaneMenu::tr(text));
    }
    if (perspective)
        return;
    items.AddItem(PaneZoomToFit, PaneMenu::tr("Zoom To Fit\tCtrl-F"));
    items.AddItem(PaneGrid,
                  pane.HasOverlay() ? PaneMenu::tr("Disable Grid\tCtrl-G") : PaneMenu::tr("Enable Grid\tCtrl-G"));
    if (pane.HasOverlay())
        items.AddItem(PaneLockGrid,
                      pane.IsGridLocked() ? PaneMenu::tr("Unlock Grid\tCtrl-L") : PaneMenu::tr("Lock Grid\tCtrl-L"));
}

} // namespace

CPopupItemList BuildPaneMenu(BaseView& pane, bool titleClick, QPoint click)
{
    PaneEditor& editor = pane.GetController().GetPaneEditor();
    CPopupItemList items;
    if (pane.IsDisabled()) {
        items.AddItem(PaneEnable, PaneMenu::tr("Enable\tNum +"));
    } else {
        titleClick ? AddDisplayItems(pane, items) : AddViewItems(pane, items);
        editor.AddPopupItems(pane, items, titleClick, click);
    }
    // Copied into a vector, since the tables are constant and the editor gets the order to work
    // on.
    const auto ownOrder = titleClick ? std::span<const CommandId>(kDisplayOrder) : kViewOrder;
    std::vector<CommandId> order(ownOrder.begin(), ownOrder.end());
    editor.GetPopupOrder(pane, order, titleClick);
    items.OrderViewPopup(order);
    // The browser's text is looked up under `ToggleBrowser`, while the item keeps `PaneBrowser` as
    // the command that is sent when chosen.
    for (PopupItem& item : items.GetItems())
        item.text = pane.GetController().GetCommandList().DecorateMenuText(
            item.command == PaneBrowser ? ToggleBrowser : item.command, item.text);
    return items;
}

CommandId GetPopupDefaultCommand(CommandId last)
{
    // A command that removes its own item leads to its counterpart: after `PaneDisable` the menu
    // holds `PaneEnable`. Those in `kRepeated` lead to themselves, others, such as `PaneTextured`,
    // to `None`.
    switch (last) {
    case PaneClearBackdrop: return PaneBackdrop;
    case PaneEnable: return PaneDisable;
    case PaneDisable: return PaneEnable;
    default: return std::ranges::count(kRepeated, last) ? last : None;
    }
}

void ShowPaneMenu(BaseView& pane, QPoint point, Qt::KeyboardModifiers keys)
{
    const TraceScope trace(1, "BaseView::OnContextMenu()\n");
    ViewController& controller = pane.GetController();
    const bool titleClick = kTitleCorner.contains(point);
    // Ctrl wins when both keys are held. A disabled pane ignores them, so that its title still
    // opens the menu with the enabling item.
    if (titleClick && !pane.IsDisabled() && (keys & (Qt::ControlModifier | Qt::ShiftModifier)))
        return keys & Qt::ControlModifier ? pane.ShowOpenGLSettings() : pane.ShowPolygonOffsets();
    auto* menu = new QMenu(&pane);
    menu->setAttribute(Qt::WA_DeleteOnClose);
    BuildPaneMenu(pane, titleClick, point).AppendToMenu(*menu);

    // Shared, because both handlers run after this function has returned.
    const auto chosen = std::make_shared<bool>(false);
    QObject::connect(menu, &QMenu::triggered, &pane, [&controller, &pane, chosen](const QAction* action) {
        const CommandId id{static_cast<uint16_t>(action->data().toInt())};
        *chosen = true;
        controller.OnPopupChosen(pane, id);
        controller.GetPaneEditor().OnPopupClosed(pane, id);
    });
    // Queued, since a menu hides before it tells of the choice.
    const auto tellIfDismissed = [&controller, &pane, chosen] {
        if (!*chosen)
            controller.GetPaneEditor().OnPopupClosed(pane, None);
    };
    QObject::connect(menu, &QMenu::aboutToHide, &pane, tellIfDismissed, Qt::QueuedConnection);

    // The editor's wish comes first; the general rule is asked when it has none.
    CommandId preferred = controller.GetPaneEditor().GetNextPopupDefault(pane, controller.GetLastPopupCommand());
    if (preferred == None)
        preferred = GetPopupDefaultCommand(controller.GetLastPopupCommand());
    // A menu opens with its top left corner at the given point, so the item's centre is subtracted
    // to bring the item under the mouse. With the mouse at (500, 300) and the centre at (60, 90),
    // the corner is (440, 210). Without a matching item it stays at the mouse.
    QPoint corner = pane.mapToGlobal(point);
    for (QAction* action : menu->actions()) {
        if (CommandId(action->data().toInt()) == preferred) {
            corner -= menu->actionGeometry(action).center();
            menu->setActiveAction(action);
        }
    }
    menu->popup(corner);
}

} // namespace zelto
