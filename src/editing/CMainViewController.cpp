/*
 * Joins the panes to the edit session. Signals of the session lead to a redraw, a change of mode
 * or new pane state, while mouse actions and commands go from the panes to the current mode or to
 * the session. m_mode points to the default mode or to one owned elsewhere, and SetSubController
 * switches between them. EnterMode relies on LeaveMode having run before it, since that releases
 * the old mode's object and gives the panes their own settings back.
 */
#include "editing/CMainViewController.h"

#include "editing/EditSession.h"
#include "editing/MouseTools.h"
#include "editing/SceneFiles.h"
#include "foundation/files/Stream.h"
#include "foundation/log/LifeLog.h"
#include "foundation/log/TraceScope.h"
#include "foundation/settings/Preferences.h"
#include "imaging/CPixelBitmap.h"
#include "model/CZeltoDoc.h"
#include "model/ObjectConstraints.h"
#include "model/file/SceneFile.h"
#include "model/objects/Camera.h"
#include "views/BaseView.h"
#include "views/input/PaneMouse.h"
#include "views/input/PopupItemList.h"

#include <QApplication>
#include <QScopedValueRollback>

namespace zelto {

namespace {

/// What cannot be moved hands the pick on: a frozen object to its parent, a locked tree to the parent of its top.
BaseObject* ClimbToMovable(BaseObject* object)
{
    // Only flags that equal kFrozen exactly count as frozen; an object with other constraints can
    // still be picked.
    while (object && object->GetConstraints() && object->GetConstraints()->GetFlags() == ObjectConstraints::kFrozen)
        object = object->GetParent();
    while (object && object->IsLocked())
        object = object->GetParent();
    // Null when nothing was hit, or when the climb ran past the topmost parent.
    return object;
}

// Collects what the callback writes as the bytes of one section. The buffer is taken only after
// Close has succeeded; a failure gives an empty section, which ReadExtras skips for the view.
SceneExtras::Bytes WriteSection(const std::function<void(Stream&)>& write)
{
    Stream stream;
    stream.OpenDefault(StreamMode::WriteBinary);
    stream.SetVersion(kSceneFileVersion);
    write(stream);
    if (!stream.Close())
        return {};
    return {stream.GetBuffer().begin(), stream.GetBuffer().end()};
}

} // namespace

// PaneEditor is the first base, so it is already constructed when ViewController receives *this as
// its editor. The members, m_mode among them, are not yet set at that point, so the base
// constructor must not call back.
CMainViewController::CMainViewController(EditSession& session, QWidget* parent)
    : ViewController(*this, session.GetContext(), parent), m_session(session), m_defaultMode(session),
      m_commands(session), m_cameraDrag(session)
{
    // The default mode never passes through EnterMode, so its link to the controller is set by
    // hand. LeaveMode returns early for this mode and so leaves the link in place.
    m_defaultMode.m_controller = this;
    m_defaultMode.AttachObject(session.GetSelectedObject());
    FollowSession();
}

// A mode owned elsewhere may outlive the controller, so it is made to let go of its object and of
// its link to this controller first.
CMainViewController::~CMainViewController()
{
    ShutdownLog("-> CMainViewController dtor..");
    LeaveMode();
    ShutdownLog("<- CMainViewController dtor. done");
}

void CMainViewController::FollowSession()
{
    const auto redraw = [this] { Redraw(); };
    connect(&m_session, &EditSession::highlightChanged, this, redraw);
    connect(&m_session, &EditSession::batchEnded, this, redraw);
    connect(&m_session, &EditSession::objectChanged, this, redraw);
    connect(&m_session.GetTools(), &MouseTools::changed, this, redraw);
    connect(&m_session.GetPreferences(), &Preferences::changed, this, redraw);
    // Passes the current mode again: with another object it is left and entered anew, or gives way
    // to the default mode if it doesn't accept the selection.
    connect(&m_session, &EditSession::selectionChanged, this, [this] { SetSubController(*m_mode); });
    // Its image may have been painted over since other objects got it.
    connect(&m_session, &EditSession::materialAssigned, this, &CMainViewController::InvalidateTextureCaches);
    connect(&m_session, &EditSession::materialChanged, this, [this] {
        InvalidateTextureCaches();
        InvalidateViews();
    });
    connect(&m_session, &EditSession::objectLeaving, this, &CMainViewController::OnObjectLeaving);
    connect(&m_session, &EditSession::objectJoined, this, &CMainViewController::OnObjectJoined);
    // Ending the edit mode first gives the panes their own settings back, so that the state of the
    // next scene is not loaded over those of a mode.
    connect(&m_session, &EditSession::sceneClosing, this, [this] {
        SetSubController(m_defaultMode);
        ClearBackdrops();
        DetachAllCameras();
    });
    connect(&m_session, &EditSession::sceneReplaced, this, &CMainViewController::ReadExtras);
    connect(&m_session.GetFiles(), &SceneFiles::sceneSaving, this, &CMainViewController::WriteExtras);
}

void CMainViewController::OnObjectLeaving(Object* object)
{
    auto* camera = dynamic_cast<Camera*>(object);
    if (!camera)
        return;
    // Noted before OnCameraRemoved, while the panes can still be asked for their camera. Several
    // panes may show the same one, and each gets its own link.
    for (int index = 0; index < kViewCount; ++index) {
        if (GetViewByIndex(index).GetCamera() == camera)
            m_lostCameras[index].Set(camera);
    }
    OnCameraRemoved(camera);
}

void CMainViewController::OnObjectJoined(Object* object)
{
    for (int index = 0; index < kViewCount; ++index) {
        if (m_lostCameras[index].Get() == object) {
            // The cast holds because OnObjectLeaving puts nothing but cameras into these links.
            // The link is cleared afterwards, so that it serves for one return only.
            GetViewByIndex(index).AttachCamera(static_cast<Camera*>(object), true);
            m_lostCameras[index].Set(nullptr);
        }
    }
}

void CMainViewController::WriteExtras(SceneExtras& extras)
{
    // The file gets the panes' own settings, not those of an edit mode.
    SwitchPaneSettings(nullptr);
    extras.view = WriteSection([this](Stream& stream) { SaveState(stream); });
    // The switch to null has stored the mode's settings under the name of the object's type, and
    // this one loads them from there, so the mode goes on with the display it had.
    SwitchPaneSettings(m_mode->HasOwnPaneSettings() ? m_mode->GetObject() : nullptr);

    const GlobalState& state = m_session.GetState();
    if (!state.MDLSaveThumbnails)
        return;
    // The picture is 4:3 in whole pixels: a size of 160 gives 160 x 120. Without a picture the
    // preview stays as it was.
    if (const auto picture = GetThumbnail(state.MDLThumbnailSize, state.MDLThumbnailSize * 3 / 4))
        extras.preview = WriteSection([&](Stream& stream) { picture->SaveStored(stream); });
}

void CMainViewController::ReadExtras(const SceneExtras& extras)
{
    if (!extras.view.empty()) {
        Stream stream;
        stream.OpenMemory(StreamMode::ReadBinary | StreamMode::Memory,
                          {reinterpret_cast<const char*>(extras.view.data()), extras.view.size()});
        // The version of the file that was read, not the current one, since the section has the
        // layout of that version.
        stream.SetVersion(extras.version);
        LoadState(stream);
    }
    // Done for a scene without a view section too; its panes merely keep the state they had.
    AfterSceneLoad();
    InvalidateTextureCaches();
    InvalidateViews();
}

// Changes within a batch are passed over here, and batchEnded brings the redraw for them.
void CMainViewController::Redraw()
{
    if (!m_session.IsBatching())
        InvalidateViews();
}

void CMainViewController::SetSubController(CSubController& mode)
{
    BaseObject* selected = m_session.GetSelectedObject();
    if (&mode == m_mode && selected == mode.GetObject())
        return;

    // Remembered because the same mode may be left and entered again for a new selection;
    // modeChanged is then not emitted.
    const CSubController* before = m_mode;
    LeaveMode();
    if (&mode != &m_defaultMode && mode.AcceptsObject(selected))
        EnterMode(mode);
    else
        m_defaultMode.AttachObject(selected);
    Redraw();
    emit commandStatesChanged();
    if (m_mode != before)
        emit modeChanged();
}

void CMainViewController::EnterMode(CSubController& mode)
{
    m_session.EndLiveChange();
    m_defaultMode.AttachObject(nullptr);
    m_mode = &mode;
    // The link is set before the object is attached, so the mode can already reach the controller
    // while it takes the object. LeaveMode keeps the reverse order and clears the link last.
    mode.m_controller = this;
    connect(&mode, &CSubController::changed, this, [this] {
        Redraw();
        emit commandStatesChanged();
    });
    SwitchPaneSettings(mode.HasOwnPaneSettings() ? m_session.GetSelectedObject() : nullptr);
    mode.AttachObject(m_session.GetSelectedObject());
}

void CMainViewController::LeaveMode()
{
    if (m_mode == &m_defaultMode)
        return;
    // Drags end while the mode still has its object and is still the current one, because the
    // panes pass the end of a drag on to m_mode.
    for (int index = 0; index < GetViewCount(); ++index) {
        PaneMouse& mouse = GetViewByIndex(index).GetMouse();
        mouse.EndDrag();
        mouse.CancelDrag(); // the wait for a click
    }
    m_session.EndLiveChange();
    // Disconnected before the object goes, so that a change signalled while letting go causes no
    // redraw or command update halfway through the switch.
    disconnect(m_mode, &CSubController::changed, this, nullptr);
    m_mode->AttachObject(nullptr);
    SwitchPaneSettings(nullptr);
    // The default mode has no use for EditDrag, so the mouse falls back to moving.
    if (m_session.GetTools().GetSwitches().mouseMode == MouseMode::EditDrag)
        m_session.GetTools().SetMode(MouseMode::Move);
    std::exchange(m_mode, &m_defaultMode)->m_controller = nullptr;
}

void CMainViewController::SwitchPaneSettings(const BaseObject* object)
{
    // The exchange empties the list, so this loop does nothing when no mode's settings are in
    // force. The entries were added in the order of the panes, which is why a running index finds
    // the right pane.
    for (int index = 0; auto& [type, own] : std::exchange(m_ownPaneSettings, {})) {
        BaseView& pane = GetViewByIndex(index++);
        // Saved under the old name, so this must come before m_paneSettingsName is set for the
        // next object.
        pane.GetSettings().SaveViewSettings(m_paneSettingsName, pane.GetViewType());
        // Those of a camera would clip the scene in a flat view.
        if (type != pane.GetViewType())
            own.LoadDefaultSettings(pane.GetViewType());
        pane.SetSettings(own);
    }
    if (!object)
        return;
    m_paneSettingsName = object->GetTypeName();
    for (int index = 0; index < GetViewCount(); ++index) {
        BaseView& pane = GetViewByIndex(index);
        // The pane's own settings are put away in the list, and settings is a copy of them:
        // loading the mode's values into it leaves the stored ones untouched.
        ViewSettings settings = m_ownPaneSettings.emplace_back(pane.GetViewType(), pane.GetSettings()).second;
        settings.LoadViewSettings(m_paneSettingsName, pane.GetViewType());
        pane.SetSettings(settings);
    }
}

std::optional<CommandState> CMainViewController::Query(CommandId id) const
{
    if (const auto state = m_mode->Query(id))
        return state;
    if (const auto state = m_commands.Query(id))
        return state;
    return ViewController::Query(id);
}

bool CMainViewController::Execute(CommandId id)
{
    const TraceScope trace(1, "CMainViewController::OnZeltoCommand({}, 0)\n", int(id));
    // Stops at the first taker. The order must match that of Query, or the state shown for a
    // command would come from another handler than the one that runs it.
    return m_mode->OnZeltoCommand(id, GetCommandPane()) || m_commands.Execute(id) || ViewController::Execute(id);
}

CZeltoDoc& CMainViewController::GetDocument() const
{
    return m_session.GetDocument();
}

BaseObject* CMainViewController::GetSelectedObject() const
{
    return m_session.GetSelectedObject();
}

// Gives null when the highlighted object is also the selected one, so that the panes don't get the
// same object in both roles.
const BaseObject* CMainViewController::GetHighlightedObject() const
{
    const Object* highlighted = m_session.GetHighlightedObject();
    return highlighted == GetSelectedObject() ? nullptr : highlighted;
}

const ToolSwitches& CMainViewController::GetToolSwitches() const
{
    return m_session.GetTools().GetSwitches();
}

bool CMainViewController::StartEditDrag(BaseView& pane, QPoint point)
{
    // The mode can see the pressed pane only during StartDrag; the previous value returns on every
    // way out of this function.
    const QScopedValueRollback pressed(m_mode->m_pressedPane, &pane);
    const DragAnswer answer = m_mode->StartDrag(pane.GetProjection(), point);
    // Declined returns false just as Refused does, but without a sound.
    if (answer == DragAnswer::Refused)
        QApplication::beep();
    return answer == DragAnswer::Started;
}

void CMainViewController::EditDrag(BaseView&, QPoint presentPoint, Qt::KeyboardModifiers modifiers)
{
    m_mode->Drag(presentPoint, modifiers);
}

void CMainViewController::EndEditDrag(BaseView&)
{
    m_mode->EndDrag();
}

void CMainViewController::CancelEditDrag(BaseView&)
{
    m_mode->CancelDrag();
}

void CMainViewController::SelectInRectangle(BaseView& pane, const IntRect& rectangle)
{
    m_mode->MarkInRect(pane, rectangle);
}

void CMainViewController::PickInRectangle(BaseView& pane, const IntRect& rectangle)
{
    m_session.SelectObject(ClimbToMovable(pane.FindObjectByArea(rectangle)));
}

// Requires a pane with a camera, as the pointer is dereferenced untested.
bool CMainViewController::StartCameraNavigation(BaseView& pane, Navigation navigation)
{
    return m_cameraDrag.Start(*pane.GetCamera(), navigation);
}

void CMainViewController::CameraNavigationStep(BaseView& pane, Navigation, QPoint delta)
{
    m_cameraDrag.Step(delta, pane.size());
    m_mode->OnViewChanged(pane);
}

void CMainViewController::EndCameraNavigation(BaseView&, Navigation)
{
    m_cameraDrag.End();
}

void CMainViewController::CancelCameraNavigation(BaseView&, Navigation)
{
    m_cameraDrag.Cancel();
}

void CMainViewController::OnViewWindowChanged(BaseView& pane)
{
    m_mode->OnViewChanged(pane);
}

// The mode's box goes first, then that of the scene. If neither has one, the view stays as it is.
void CMainViewController::ZoomToFit(BaseView& pane)
{
    Vector3 min, max;
    if (!m_mode->GetFitExtents(pane, min, max) && !GetDocument().GetSceneExtents(min, max, true))
        return;
    pane.ZoomTo(min, max);
    m_mode->OnViewChanged(pane);
}

void CMainViewController::ZoomToObject(BaseView& pane, BaseObject& object)
{
    m_session.EndLiveChange();
    Vector3 min, max;
    if (!m_mode->GetSelectionExtents(pane, min, max) &&
        !(object.AsObject() && object.AsObject()->GetExtents(min, max, true)))
        return;
    // A flat view is fitted to the box, but a camera is only aimed at its center: for a box from
    // (0, 0, 0) to (4, 2, 6) that is (2, 1, 3). A pane that looks through the very camera to be
    // zoomed to is left alone, since a camera can't aim at itself.
    if (pane.GetViewType() != ViewType::Perspective)
        pane.ZoomTo(min, max);
    else if (Camera* camera = pane.GetCamera(); camera && camera != &object)
        m_session.Edit(camera, Change::Transform | Change::CameraView,
                       [&] { camera->SetWorldTarget((min + max) / 2); });
    m_mode->OnViewChanged(pane);
}

void CMainViewController::SetRenderRegion(const RenderRegion& region)
{
    // Setting the same region again makes no edit.
    if (region != GetDocument().GetRenderRegion())
        m_session.Edit(nullptr, Change::Value, [&] { GetDocument().SetRenderRegion(region); });
}

void CMainViewController::OnBackdropChanged()
{
    // The edit itself does nothing; it only reports to the session that a value has changed.
    m_session.Edit(nullptr, Change::Value, [] {});
}

void CMainViewController::AddPopupItems(BaseView& pane, CPopupItemList& items, bool titleClick, QPoint click)
{
    if (!pane.IsDisabled() && !titleClick) {
        // The caption names what the command will do, not the present state: with snap on it reads
        // "Disable Snap".
        items.AddItem(CommandId::Snap, m_session.GetState().SnapEnabled ? tr("Disable Snap") : tr("Enable Snap"));
        const BaseObject* selected = GetSelectedObject();
        if (selected && selected->AsObject() && selected->GetType() != ObjectType::Camera)
            items.AddItem(CommandId::PaneZoomToObject, tr("Zoom To Object\tShift-F"));
    }
    // The mode adds its items in any case, even for a disabled pane or a click on the title, and
    // can tell the latter by titleClick.
    m_mode->BuildViewPopup(pane, items, titleClick, click);
}

void CMainViewController::GetPopupOrder(BaseView& pane, std::vector<CommandId>& order, bool titleClick)
{
    m_mode->GetPopupOrder(pane, order, titleClick);
}

CommandId CMainViewController::GetNextPopupDefault(BaseView& pane, CommandId last)
{
    return m_mode->GetNextPopupDefault(pane, last);
}

void CMainViewController::OnPopupClosed(BaseView& pane, CommandId chosen)
{
    m_mode->OnPopupClosed(pane, chosen);
}

} // namespace zelto
