#pragma once

#include "controls/commands/CommandId.h"

#include <QPoint>

#include <vector>

namespace zelto {

class BaseObject;
class BaseView;
class CPopupItemList;
class CZeltoDoc;
class EditModePainter;
struct IntRect;
struct RenderRegion;
struct ToolSwitches;

/// The drags that change what a pane shows. Through a camera they change that camera.
enum class Navigation {
    Pan,
    Track, ///< only through a camera
    Dolly, ///< only through a camera
    Zoom,
    Orbit, ///< the right-button drag around the look-at point; only through a camera
};

/// How the panes reach the scene, the selection, the edit mode and undo. The panes change no scene themselves:
/// they tell what the user did. Points are pane pixels.
class PaneEditor {
public:
    virtual ~PaneEditor() = default;

    virtual CZeltoDoc& GetDocument() const = 0;
    virtual BaseObject* GetSelectedObject() const = 0;
    /// What is painted in the highlight color, with all inside it.
    virtual const BaseObject* GetHighlightedObject() const { return nullptr; }
    virtual const ToolSwitches& GetToolSwitches() const = 0;
    /// The current edit mode, as far as painting needs it.
    virtual EditModePainter& GetEditModePainter() const = 0;

    /// The left-button drag that the mouse mode names. After false no step and no end follows.
    virtual bool StartEditDrag(BaseView& pane, QPoint point) = 0;
    virtual void EditDrag(BaseView& pane, QPoint presentPoint, Qt::KeyboardModifiers modifiers) = 0;
    virtual void EndEditDrag(BaseView& pane) = 0;
    /// Escape, in place of the end: everything goes back to where it was.
    virtual void CancelEditDrag(BaseView& pane) = 0;

    /// A rubber band with the select key, or 4 pixels around a click. `BaseView::FindObjectByArea` picks.
    virtual void SelectInRectangle(BaseView& pane, const IntRect& rectangle) = 0;
    /// The same with the region key in a flat pane.
    virtual void PickInRectangle(BaseView& pane, const IntRect& rectangle) = 0;

    /// Navigation that changes `pane.GetCamera()`, which is then never null; flat panes navigate by themselves.
    /// After false no step and no end follows. An orbit starts only once the mouse has really moved, and a turn of
    /// the wheel is a zoom of one step.
    virtual bool StartCameraNavigation(BaseView& pane, Navigation navigation) = 0;
    /// One step, by the pixels since the last one. `NavigateCamera` (CameraNavigation.h) does the arithmetic.
    virtual void CameraNavigationStep(BaseView& pane, Navigation navigation, QPoint delta) = 0;
    virtual void EndCameraNavigation(BaseView& pane, Navigation navigation) = 0;
    /// Escape, in place of the end: the camera goes back to where it was.
    virtual void CancelCameraNavigation(BaseView& pane, Navigation navigation)
    {
        EndCameraNavigation(pane, navigation);
    }
    /// A flat pane was panned or zoomed.
    virtual void OnViewWindowChanged(BaseView&) {}

    virtual void ZoomToFit(BaseView& pane) = 0;
    virtual void ZoomToObject(BaseView& pane, BaseObject& object) = 0;
    /// The user drew or cleared the render region: store it in the document.
    virtual void SetRenderRegion(const RenderRegion& region) = 0;
    /// The user chose, changed or removed a picture that is saved with the scene.
    virtual void OnBackdropChanged() = 0;

    /// Adds items to the menu for a click at that point; the pane then puts all of them in their order.
    virtual void AddPopupItems(BaseView&, CPopupItemList&, bool /*titleClick*/, QPoint /*click*/) {}
    /// May add to that order.
    virtual void GetPopupOrder(BaseView&, std::vector<CommandId>& /*order*/, bool /*titleClick*/) {}
    /// The item to open the menu on after a command of the editor's; `None` for no item.
    virtual CommandId GetNextPopupDefault(BaseView&, CommandId /*last*/) { return CommandId::None; }
    /// The menu is gone, and what was chosen has run; `None` when nothing was.
    virtual void OnPopupClosed(BaseView&, CommandId /*chosen*/) {}
};

} // namespace zelto
