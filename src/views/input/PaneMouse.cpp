/*
 * Turns the mouse events of one pane into a drag with a start, steps and an end. A press picks the
 * kind of drag from the button, the held keys and the lock; moves feed the editor or the pane's
 * window; release, Escape and a blocking window end in `FinishDrag`. `m_drag` holds the one drag
 * there can be, and the hover cursor rests while it is set. A waiting `m_pointHandler` takes the
 * next click instead, and a press then starts no drag. Plugins are asked before a press, move or
 * release is used.
 */
#include "views/input/PaneMouse.h"

#include "controls/Keyboard.h"
#include "controls/commands/CommandList.h"
#include "foundation/log/Log.h"
#include "model/CZeltoDoc.h"
#include "model/objects/Camera.h"
#include "views/BaseView.h"
#include "views/EditModePainter.h"
#include "views/PaneHooks.h"
#include "views/ToolSwitches.h"
#include "views/ViewController.h"
#include "views/input/PaneMenu.h"
#include "views/input/RubberBand.h"
#include "views/projection/RegionMapping.h"

#include <QApplication>
#include <QMouseEvent>

namespace zelto {
namespace {

// In pixels on either axis: a way of (2, 2) is still a click, (3, 0) is a drag.
constexpr int kClickTolerance = 2;
constexpr int kClickReach = 4;
// Pixels of zoom per wheel unit, for a pane whose shorter side is one pixel. A usual notch of 120
// units in a pane with a shorter side of 600 gives 120 * 30 / 600 = 6 pixels.
constexpr double kWheelZoom = 30.0;
/// The right button never starts an orbit here.
constexpr QRect kTitleLabel(0, 0, 54, 15);

// Empty for gestures that do not navigate. Orbit has no gesture; it grows out of a right drag in
// `StartOrbit`.
std::optional<Navigation> NavigationOf(Gesture gesture)
{
    switch (gesture) {
    case Gesture::Pan: return Navigation::Pan;
    case Gesture::Zoom: return Navigation::Zoom;
    case Gesture::Track: return Navigation::Track;
    case Gesture::Dolly: return Navigation::Dolly;
    default: return std::nullopt;
    }
}

} // namespace

bool PaneMouse::HandleEvent(QEvent& event)
{
    switch (event.type()) {
    case QEvent::MouseButtonPress:
    case QEvent::MouseButtonDblClick: OnPress(static_cast<QMouseEvent&>(event)); return true;
    case QEvent::MouseMove: OnMove(static_cast<QMouseEvent&>(event)); return true;
    case QEvent::MouseButtonRelease: OnRelease(static_cast<QMouseEvent&>(event)); return true;
    case QEvent::Wheel: OnMouseWheel(static_cast<QWheelEvent&>(event)); return true;
    case QEvent::WindowBlocked: EndDrag(); return false; // no release comes
    // Installing the filter again only moves it to the front, so repeated calls do not make it run
    // twice.
    case QEvent::Enter: qApp->installEventFilter(this); return false;
    case QEvent::Leave:
        // A drag or a tracked point still needs the filter outside the pane, for Escape and for
        // clicks elsewhere.
        if (!m_drag && !m_pointHandler)
            qApp->removeEventFilter(this);
        emit m_pane.GetController().gestureChanged(Gesture::None);
        return false;
    default: return false;
    }
}

bool PaneMouse::eventFilter(QObject* watched, QEvent* event)
{
    // The application filter also sees the press on its way through the window object, before the
    // widget gets it. Without the widget test, a click in this very pane would end the tracking.
    if (m_pointHandler && event->type() == QEvent::MouseButtonPress && watched->isWidgetType() && watched != &m_pane)
        FinishTracking(std::nullopt);
    if (event->type() != QEvent::KeyPress && event->type() != QEvent::KeyRelease)
        return false;
    const auto& key = static_cast<const QKeyEvent&>(*event);
    if (key.key() == Qt::Key_Escape && key.type() == QEvent::KeyPress && (m_drag || m_pointHandler)) {
        CancelDrag();
        return true;
    }
    // One key event can pass here several times, once for each object it is offered to. Comparing
    // with the stored keys updates the cursor just when the modifiers change.
    if (std::exchange(m_keys, KeysAfter(key)) != KeysAfter(key) && m_pane.underMouse())
        SetHoverCursor();
    return false;
}

bool PaneMouse::IsTakenByPlugin(const QMouseEvent& event)
{
    // A press or release of the right button stays with the pane, and so does everything while it
    // is disabled.
    if (m_pane.IsDisabled() || event.button() == Qt::RightButton)
        return false;
    const PaneHooks::MouseAnswer answer = m_pane.GetController().GetPaneHooks().QueryPluginMouse(m_pane);
    // An empty `m_cursor` keeps `ShowCursor` from replacing the plugin's cursor. Once the plugin
    // names none, the arrow is restored and recorded, so that later comparisons match what is
    // shown.
    if (answer.cursor) {
        m_cursor.reset();
        m_pane.setCursor(*answer.cursor);
    } else if (!m_cursor) {
        m_cursor = PaneCursor::Arrow;
        m_pane.unsetCursor();
    }
    return answer.taken;
}

void PaneMouse::OnPress(const QMouseEvent& event)
{
    if (IsTakenByPlugin(event))
        return;
    // A second press of the same button means that a window took the release away.
    if (m_drag && m_drag->button == event.button())
        FinishDrag(false);
    // A second button does not disturb the running drag.
    if (m_drag)
        return;
    qApp->installEventFilter(this);
    m_keys = event.modifiers();
    const QPoint point = event.position().toPoint();

    // The left press is passed over here, since the point is taken on its release.
    if (m_pointHandler) {
        if (event.button() == Qt::RightButton)
            CancelDrag();
    } else if (event.button() == Qt::RightButton) {
        // Allowed in a disabled pane too, whose menu is the way to enable it again.
        m_drag = Drag{DragKind::Menu, Qt::RightButton, Gesture::None, point, point};
    } else if (!m_pane.IsDisabled() && event.button() == Qt::MiddleButton) {
        StartDrag(Qt::MiddleButton, Gesture::Pan, point);
    } else if (!m_pane.IsDisabled() && event.button() == Qt::LeftButton) {
        StartDrag(Qt::LeftButton, GetGesture(), point);
    }
}

// Stores a drag even if it was refused, so that the release finds its button and other buttons
// stay blocked until then. The old window is kept for `CancelNavigation`, which restores it in
// panes without perspective.
void PaneMouse::StartDrag(Qt::MouseButton button, Gesture gesture, QPoint point)
{
    ShowCursor(GetCursor(gesture));
    Drag drag{DragKind::Refused, button, gesture, point, point};
    if (const std::optional<Navigation> navigation = NavigationOf(gesture)) {
        drag.navigation = *navigation;
        drag.windowBefore = m_pane.GetProjection().window;
        if (StartNavigation(*navigation))
            drag.kind = DragKind::Navigation;
    } else if (gesture == Gesture::Edit) {
        if (GetEditor().StartEditDrag(m_pane, point))
            drag.kind = DragKind::Edit;
    } else if (gesture == Gesture::None) {
        ErrorLog("Strange Mode For Keys!");
    } else {
        drag.kind = DragKind::RubberBand;
    }
    m_drag = drag;
}

// Turns a menu drag into an orbit once the mouse has moved far enough. Needs a running drag. If a
// condition fails, the drag stays a menu drag and its release still opens the menu; if the editor
// refuses the orbit, the drag does nothing more and no menu comes.
void PaneMouse::StartOrbit()
{
    const Camera* camera = m_pane.GetCamera();
    if (!IsPerspective() || m_pane.IsDisabled() || !camera || camera->GetPositionObject() ||
        kTitleLabel.contains(m_drag->start))
        return;
    m_drag->kind = StartNavigation(Navigation::Orbit) ? DragKind::Navigation : DragKind::Refused;
    m_drag->navigation = Navigation::Orbit;
    // The first step then covers the whole way, including what the tolerance held back: from a
    // start at x 100 over 102 to 104 it is 4 pixels, not 2.
    m_drag->last = m_drag->start;
    ShowCursor(PaneCursor::Orbit);
}

void PaneMouse::OnMove(const QMouseEvent& event)
{
    if (IsTakenByPlugin(event))
        return;
    const QPoint point = event.position().toPoint();
    m_keys = event.modifiers();
    if (!m_drag) {
        SetHoverCursor();
    } else {
        const QPoint way = point - m_drag->start;
        // Once set, `moved` stays set, so a drag that returns to its start is not taken for a
        // click. Editing and navigation do not wait for it.
        if (!m_drag->moved && std::max(std::abs(way.x()), std::abs(way.y())) > kClickTolerance) {
            m_drag->moved = true;
            if (m_drag->kind == DragKind::Menu)
                StartOrbit();
        }
        const QPoint delta = point - std::exchange(m_drag->last, point);
        if (m_drag->kind == DragKind::Edit) {
            // Edits get the absolute point, navigation gets the step since the last move.
            GetEditor().EditDrag(m_pane, point, m_keys);
        } else if (m_drag->kind == DragKind::Navigation) {
            Navigate(m_drag->navigation, delta);
        } else if (m_drag->kind == DragKind::RubberBand && m_drag->moved) {
            if (!m_rubberBand)
                m_rubberBand = new RubberBand(&m_pane);
            // Accepts the corners in any order, so the user may draw towards the upper left.
            m_rubberBand->setGeometry(QRect::span(m_drag->start, point));
            m_rubberBand->show();
        }
    }
    if (!m_pane.IsDisabled())
        emit m_pane.GetController().worldPointChanged(m_pane.GetProjection().ScreenToWorld(point));
}

void PaneMouse::OnRelease(const QMouseEvent& event)
{
    if (IsTakenByPlugin(event)) {
        EndDrag(); // no other release comes
        return;
    }
    m_keys = event.modifiers();
    if (m_pointHandler && event.button() == Qt::LeftButton)
        FinishTracking(event.position().toPoint());
    if (!m_drag || m_drag->button != event.button())
        return;
    // The release may lie where no move was reported; this makes up for the last step before the
    // drag ends.
    if (event.position().toPoint() != m_drag->last)
        OnMove(event);
    FinishDrag(false);
}

void PaneMouse::EndDrag()
{
    // A band or a menu would act only now, so both are dropped. An edit or a navigation has acted
    // along the way and keeps what it reached.
    if (m_drag)
        FinishDrag(m_drag->kind == DragKind::RubberBand || m_drag->kind == DragKind::Menu);
}

// Serves a tracked point as well as a drag; `FinishDrag` returns at once if there is none.
void PaneMouse::CancelDrag()
{
    if (m_pointHandler)
        FinishTracking(std::nullopt);
    FinishDrag(true);
}

void PaneMouse::FinishDrag(bool cancelled)
{
    if (!m_drag)
        return;
    // Cleared before anything is called, so that the calls below find no drag and cannot end it
    // twice.
    const Drag drag = *std::exchange(m_drag, std::nullopt);
    // Read before the lock is lifted below. Shift at the end of the drag means that this was no
    // single pick.
    const bool picksByLock =
        m_lock == Gesture::Select && drag.gesture == Gesture::Select && !(m_keys & Qt::ShiftModifier);
    const BaseObject* selectedBefore = GetEditor().GetSelectedObject();
    // The lock serves for one drag. Opening the menu leaves it in place, but an orbit begun with
    // the right button lifts it, being a navigation by now.
    if (drag.kind != DragKind::Menu)
        m_lock = Gesture::None;
    if (m_rubberBand)
        m_rubberBand->hide();

    if (drag.kind == DragKind::Edit)
        cancelled ? GetEditor().CancelEditDrag(m_pane) : GetEditor().EndEditDrag(m_pane);
    else if (drag.kind == DragKind::Navigation && cancelled)
        CancelNavigation(drag);
    else if (drag.kind == DragKind::Navigation)
        EndNavigation(drag.navigation);
    else if (drag.kind == DragKind::RubberBand && !cancelled)
        FinishRubberBand(drag);
    else if (drag.kind == DragKind::Menu && !cancelled)
        ShowPaneMenu(m_pane, drag.last, m_keys);
    SetHoverCursor();
    // Told only when the locked selection ended on a different object; picking the same one again
    // or nothing is silent.
    if (const BaseObject* selected = GetEditor().GetSelectedObject();
        picksByLock && selected && selected != selectedBefore)
        emit m_pane.GetController().objectPicked();
}

void PaneMouse::FinishRubberBand(const Drag& drag)
{
    IntRect rectangle{drag.start.x(), drag.start.y(), drag.last.x(), drag.last.y()};
    rectangle.Normalize();
    // A click has no extent, so it searches a small square: a click at (50, 40) covers (46, 36) to
    // (54, 44).
    const IntRect aroundClick{drag.start.x() - kClickReach, drag.start.y() - kClickReach, drag.start.x() + kClickReach,
                              drag.start.y() + kClickReach};
    PaneProjection projection = m_pane.GetProjection();

    if (drag.gesture == Gesture::Select) {
        GetEditor().SelectInRectangle(m_pane, drag.moved ? rectangle : aroundClick);
    } else if (drag.gesture == Gesture::SecondSelect) {
        GetEditor().PickInRectangle(m_pane, drag.moved ? rectangle : aroundClick);
    } else if (drag.gesture == Gesture::RenderRegion) {
        // A click without a drag puts a default region in place of the old one.
        GetEditor().SetRenderRegion(drag.moved ? PixelsToRegion(rectangle, projection) : RenderRegion{});
        m_pane.GetController().InvalidateViews();
    } else if (drag.moved) {
        // What remains is the zoom to a rectangle, for which a mere click does nothing.
        projection.ZoomToRectangle(rectangle);
        ShowWindow(projection.window);
    }
}

void PaneMouse::OnMouseWheel(const QWheelEvent& event)
{
    if (m_drag || m_pane.IsDisabled())
        return;
    // Fractions add up over events. With a shorter side of 600, a touchpad step of 8 units is 0.4
    // pixels: the first two events do nothing, the third reaches 1.2, zooms by 1 and leaves 0.2.
    // The lower bound of 1 avoids a division by zero.
    m_wheelRest += event.angleDelta().y() * kWheelZoom / std::max(std::min(m_pane.width(), m_pane.height()), 1);
    const int pixels = int(m_wheelRest);
    m_wheelRest -= pixels;
    if (pixels == 0 || !StartNavigation(Navigation::Zoom))
        return;
    Navigate(Navigation::Zoom, {0, pixels});
    EndNavigation(Navigation::Zoom);
}

// In perspective the pane needs a camera and the editor's consent. Other views know Pan and Zoom
// alone, which is why `Navigate` may treat whatever is not Pan as Zoom.
bool PaneMouse::StartNavigation(Navigation navigation)
{
    if (IsPerspective())
        return m_pane.GetCamera() && GetEditor().StartCameraNavigation(m_pane, navigation);
    return navigation == Navigation::Pan || navigation == Navigation::Zoom;
}

void PaneMouse::Navigate(Navigation navigation, QPoint delta)
{
    if (IsPerspective()) {
        GetEditor().CameraNavigationStep(m_pane, navigation, delta);
        return;
    }
    PaneProjection projection = m_pane.GetProjection();
    navigation == Navigation::Pan ? projection.Pan(delta) : projection.Zoom(delta.y());
    ShowWindow(projection.window);
}

void PaneMouse::EndNavigation(Navigation navigation)
{
    if (IsPerspective())
        GetEditor().EndCameraNavigation(m_pane, navigation);
}

void PaneMouse::CancelNavigation(const Drag& drag)
{
    if (IsPerspective())
        GetEditor().CancelCameraNavigation(m_pane, drag.navigation);
    else
        ShowWindow(drag.windowBefore);
}

// The editor is told after the pane has the new window, so it can read it there.
void PaneMouse::ShowWindow(const WorldWindow& window)
{
    m_pane.SetWorldWindow(window);
    GetEditor().OnViewWindowChanged(m_pane);
}

void PaneMouse::StartAutoPan(Qt::KeyboardModifiers keys)
{
    m_keys = keys;
    // Editing is steered this way only when it moves the selected camera that this pane looks
    // through.
    const bool movesOwnCamera = GetGesture() == Gesture::Edit && IsPerspective() &&
                                GetEditor().GetToolSwitches().mouseMode == MouseMode::Move &&
                                GetEditor().GetSelectedObject() == m_pane.GetCamera();
    // No release carries `NoButton`, so this drag runs until it is ended or cancelled explicitly.
    if (!m_drag && (NavigationOf(GetGesture()) || movesOwnCamera))
        StartDrag(Qt::NoButton, GetGesture(), {});
}

void PaneMouse::OnAutoPan(QPoint step)
{
    // The drag started at (0, 0) and its point runs against the step: a step of (3, 0) leads to
    // (-3, 0).
    if (m_drag && m_drag->kind == DragKind::Edit)
        GetEditor().EditDrag(m_pane, m_drag->last -= step, m_keys);
    if (!m_drag || m_drag->kind != DragKind::Navigation)
        return;
    // Tracking and panning go faster: a step of (4, 0) while panning becomes a movement of (-8,
    // 0).
    const int speed = m_drag->navigation == Navigation::Track ? 3 : m_drag->navigation == Navigation::Pan ? 2 : 1;
    Navigate(m_drag->navigation, step * -speed);
}

void PaneMouse::SetLock(Gesture gesture)
{
    m_lock = gesture;
    SetHoverCursor();
}

bool PaneMouse::TrackPoint(PointHandler done, PaneCursor cursor, const QString& prompt)
{
    if (m_drag || m_pointHandler)
        return false;
    m_pointHandler = std::move(done);
    m_trackingCursor = cursor;
    qApp->installEventFilter(this);
    SetHoverCursor();
    emit m_pane.GetController().promptChanged(prompt);
    return true;
}

void PaneMouse::FinishTracking(std::optional<QPoint> click)
{
    // The handler is taken out and the prompt cleared before the call, so the handler may start
    // the next `TrackPoint` and its prompt stays.
    const PointHandler done = std::exchange(m_pointHandler, {});
    SetHoverCursor();
    emit m_pane.GetController().promptChanged({});
    done(click);
}

void PaneMouse::SetHoverCursor()
{
    if (m_drag)
        return;
    const Gesture gesture = m_pane.IsDisabled() ? Gesture::None : GetGesture();
    ShowCursor(m_pointHandler ? m_trackingCursor : GetCursor(gesture));
    // Reported only by the pane under the mouse, so that others do not overwrite its gesture.
    if (m_pane.underMouse())
        emit m_pane.GetController().gestureChanged(gesture);
}

Gesture PaneMouse::GetGesture() const
{
    const Gesture byKeys =
        GestureForKeys(m_keys, m_pane.GetController().GetCommandList().GetMouseModeModifiers(), IsPerspective());
    // The lock counts only where the keys mean plain editing; keys for another gesture win over
    // it.
    if (byKeys != Gesture::Edit || m_lock == Gesture::None)
        return byKeys;
    // Without perspective, a Track lock pans and a Dolly lock zooms to a rectangle.
    if (!IsPerspective() && m_lock == Gesture::Track)
        return Gesture::Pan;
    return !IsPerspective() && m_lock == Gesture::Dolly ? Gesture::ZoomToRectangle : m_lock;
}

PaneCursor PaneMouse::GetCursor(Gesture gesture) const
{
    const ToolSwitches& tools = GetEditor().GetToolSwitches();
    switch (gesture) {
    case Gesture::None: return PaneCursor::Arrow;
    case Gesture::Select: return GetEditor().GetEditModePainter().GetSelectCursor();
    case Gesture::SecondSelect: return PaneCursor::SecondSelect;
    case Gesture::RenderRegion: return PaneCursor::RenderRegion;
    case Gesture::Pan:
        if (!IsPerspective())
            return PaneCursor::Pan;
        return tools.inverseKinematics ? PaneCursor::InverseKinematics : PaneCursor::Pan3D;
    case Gesture::Zoom:
    case Gesture::ZoomToRectangle: return PaneCursor::Zoom;
    case Gesture::Track: return PaneCursor::Track;
    case Gesture::Dolly: return PaneCursor::Dolly;
    case Gesture::Edit: break;
    }
    switch (tools.mouseMode) {
    case MouseMode::Move: return tools.inverseKinematics ? PaneCursor::InverseKinematics : PaneCursor::Move;
    case MouseMode::Rotate: return PaneCursor::Rotate;
    case MouseMode::EditDrag: return GetEditor().GetEditModePainter().GetEditDragCursor();
    default: return PaneCursor::Scale;
    }
}

void PaneMouse::ShowCursor(PaneCursor cursor)
{
    // Does nothing while a plugin's cursor is shown, and builds a cursor only when the kind
    // changes.
    if (m_cursor && std::exchange(m_cursor, cursor) != cursor)
        m_pane.setCursor(MakePaneCursor(cursor, m_pane.devicePixelRatio()));
}

PaneEditor& PaneMouse::GetEditor() const
{
    return m_pane.GetController().GetPaneEditor();
}

bool PaneMouse::IsPerspective() const
{
    return m_pane.GetViewType() == ViewType::Perspective;
}

} // namespace zelto
