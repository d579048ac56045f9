#pragma once

#include "editing/EditCommands.h"
#include "editing/drags/CameraDrag.h"
#include "editing/modes/CSubController.h"
#include "views/PaneEditor.h"
#include "views/ViewController.h"
#include "views/settings/ViewSettings.h"

#include <array>
#include <string>
#include <vector>

namespace zelto {

class EditSession;
struct SceneExtras;

/// The panes as an editor of the open scene. It follows the editor's changes by itself, hands what the user does
/// in the panes to the current edit mode, and keeps the panes' state in the scene file.
class CMainViewController : private PaneEditor, public ViewController {
public:
    explicit CMainViewController(EditSession& session, QWidget* parent = nullptr);
    ~CMainViewController() override;

    EditSession& GetSession() const { return m_session; }
    CSubController& GetDefaultSubController() { return m_defaultMode; }
    CSubController& GetCurrentSubController() const { return *m_mode; }
    /// Leaves the current mode and enters this one with the selected object. A selection that the mode does not
    /// accept brings the default mode back, and so must its owner before destroying it.
    void SetSubController(CSubController& mode);

    /// The current edit mode's commands, then the `EditCommands`, then those of the panes.
    std::optional<CommandState> Query(CommandId id) const override;
    bool Execute(CommandId id) override;

private:
    CZeltoDoc& GetDocument() const override;
    BaseObject* GetSelectedObject() const override;
    const BaseObject* GetHighlightedObject() const override;
    const ToolSwitches& GetToolSwitches() const override;
    EditModePainter& GetEditModePainter() const override { return *m_mode; }

    bool StartEditDrag(BaseView& pane, QPoint point) override;
    void EditDrag(BaseView& pane, QPoint presentPoint, Qt::KeyboardModifiers modifiers) override;
    void EndEditDrag(BaseView& pane) override;
    void CancelEditDrag(BaseView& pane) override;
    void SelectInRectangle(BaseView& pane, const IntRect& rectangle) override;
    void PickInRectangle(BaseView& pane, const IntRect& rectangle) override;

    bool StartCameraNavigation(BaseView& pane, Navigation navigation) override;
    void CameraNavigationStep(BaseView& pane, Navigation navigation, QPoint delta) override;
    void EndCameraNavigation(BaseView& pane, Navigation navigation) override;
    void CancelCameraNavigation(BaseView& pane, Navigation navigation) override;
    void OnViewWindowChanged(BaseView& pane) override;
    void ZoomToFit(BaseView& pane) override;
    void ZoomToObject(BaseView& pane, BaseObject& object) override;
    void SetRenderRegion(const RenderRegion& region) override;
    void OnBackdropChanged() override;

    void AddPopupItems(BaseView& pane, CPopupItemList& items, bool titleClick, QPoint click) override;
    void GetPopupOrder(BaseView& pane, std::vector<CommandId>& order, bool titleClick) override;
    CommandId GetNextPopupDefault(BaseView& pane, CommandId last) override;
    void OnPopupClosed(BaseView& pane, CommandId chosen) override;

    void FollowSession();
    void Redraw();
    void EnterMode(CSubController& mode);
    /// The one road out of an edit mode, to the default one.
    void LeaveMode();
    void OnObjectLeaving(Object* object);
    void OnObjectJoined(Object* object);
    /// The panes take the settings kept for the object's kind, or for null their own again.
    void SwitchPaneSettings(const BaseObject* object);
    void WriteExtras(SceneExtras& extras);
    void ReadExtras(const SceneExtras& extras);

    EditSession& m_session;
    CSubController m_defaultMode;
    CSubController* m_mode = &m_defaultMode;
    EditCommands m_commands;
    CameraDrag m_cameraDrag;
    std::array<ObjectLink, kViewCount> m_lostCameras; // each pane takes its own back when the deletion is undone
    std::vector<std::pair<ViewType, ViewSettings>> m_ownPaneSettings; // while an edit mode's are in force
    std::string m_paneSettingsName;
};

} // namespace zelto
