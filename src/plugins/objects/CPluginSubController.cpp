/*
 * Runs an edit mode whose points belong to a plugin: marking, dragging, commands and overlay
 * drawing are forwarded to the plugin's controller table. Call adds the handle of the edited
 * object and answers 0 when there is no object or no such entry. The callbacks lent to the plugin
 * find their target through thread-local pointers, which are set only for the length of a call. A
 * drag goes from OnDragStarted through Drag and TransformMarked to OnDragEnded or CancelDrag.
 */
#include "plugins/objects/CPluginSubController.h"

#include "editing/modes/OverlayPen.h"
#include "foundation/log/Log.h"
#include "foundation/settings/GlobalState.h"
#include "plugins/HostCall.h"
#include "plugins/PluginHandles.h"
#include "plugins/PluginHost.h"
#include "plugins/callbacks/Records.h"
#include "plugins/objects/CPluginObj.h"
#include "plugins/panes/ViewInfo.h"
#include "views/BaseView.h"
#include "views/opengl/GLStateGuard.h"

#include <QScopedValueRollback>

namespace zelto {

namespace {

// ShouldPaint hands the plugin's flags to the painting code without converting them, so these bits
// have to agree.
static_assert(ZELTO_DISPLAY_VERTICES == PaintFlag::kPoints && ZELTO_DISPLAY_EDGES == PaintFlag::kEdges &&
              ZELTO_DISPLAY_OUTLINE == PaintFlag::kOutline && ZELTO_DISPLAY_FACES == PaintFlag::kFaces &&
              ZELTO_DISPLAY_TEXTURES == PaintFlag::kTextures);

// The functions that a plugin is handed carry no context. These are set for the time of the call, on its thread.
thread_local const std::function<Vector3(const Vector3&)>* t_pointChange = nullptr;
thread_local std::vector<Vector3>* t_vertices = nullptr;

void ChangePluginPoint(double point[3])
{
    // The plugin's three numbers are replaced in place. Outside a lent call, or for a null or
    // non-finite point, they stay as they are.
    if (t_pointChange && point && ToVector(point).IsFinite())
        CopyVector(point, (*t_pointChange)(ToVector(point)));
}

void TakePluginVertex(double x, double y, double z, int flags)
{
    const Vector3 point(x, y, z);
    if (!t_vertices || !point.IsFinite())
        return;
    // Repeats the previous vertex so that the list can be read in pairs: A, B and then C with the
    // flag give A, B, B, C, which are the lines AB and BC. On the first vertex the flag has no
    // effect.
    if ((flags & ZELTO_VERTEX_CONNECT) && !t_vertices->empty())
        t_vertices->push_back(Vector3(t_vertices->back()));
    t_vertices->push_back(point);
}

int DragCodeOf(MouseMode kind)
{
    // A base code to which the callers add the phase of the drag. Any mode but Move and Rotate
    // counts as scaling.
    return kind == MouseMode::Move ? ZELTO_DRAG_MOVE : kind == MouseMode::Rotate ? ZELTO_DRAG_ROTATE : ZELTO_DRAG_SCALE;
}

} // namespace

/// While it lives, a plugin can take away neither the mode nor its object.
class CPluginSubController::Busy {
public:
    explicit Busy(const CPluginSubController& mode) : m_count(mode.m_busy, mode.m_busy + 1) {}

private:
    // Declared before the count, so the walk begins first and ends last. The count returns to its
    // earlier value, which lets guards nest.
    SceneWalk m_walk;
    QScopedValueRollback<int> m_count;
};

CPluginSubController::CPluginSubController(PluginHost& host, ControllerInterface& controller)
    : PointEditMode(host.GetSession()), m_host(host), m_interface(controller),
      m_displayFlags(PaintFlag::kDefault | ZELTO_DISPLAY_POINTS | ZELTO_DISPLAY_WIRE)
{
}

ZeltoControllerTable& CPluginSubController::GetTable() const
{
    return m_interface.GetTable();
}

template <class Entry, class... Arguments>
int CPluginSubController::Call(Entry ZeltoControllerTable::*entry, Arguments... arguments) const
{
    // The cast relies on AcceptsObject, which admits only objects of this controller's plugin
    // kind.
    const auto* object = static_cast<const CPluginObj*>(GetObject());
    return object && GetTable().*entry ? (GetTable().*entry)(object->GetPluginHandle(), arguments...) : 0;
}

bool CPluginSubController::AcceptsObject(const BaseObject* object) const
{
    return object && IsOfPluginKind(*object, ToPluginId(GetTable().objectId));
}

void CPluginSubController::SetObject(BaseObject&)
{
    const Busy busy(*this);
    // Set before the notification, so that the plugin already finds the mode in its table when it
    // hears of being attached.
    GetTable().editMode = this;
    Call(&ZeltoControllerTable::Notify, ZELTO_EDIT_ATTACHED);
}

void CPluginSubController::ClearObject()
{
    const Busy busy(*this);
    PointEditMode::ClearObject();
    // Called directly with a null handle, because Call needs an object and the base class has just
    // let go of it.
    if (GetTable().Notify)
        GetTable().Notify(nullptr, ZELTO_EDIT_DETACHED);
}

std::unique_ptr<UndoRecord> CPluginSubController::MakeUndoRecord() const
{
    return nullptr;
}

// ---- Marks

int CPluginSubController::CountMarked() const
{
    return Call(&ZeltoControllerTable::CountMarked);
}

void CPluginSubController::MarkAll(bool on)
{
    if (!on)
        Call(&ZeltoControllerTable::UnmarkAll);
}

void CPluginSubController::PickAt(const PaneProjection&, QPoint point)
{
    if (!GetPressedPane())
        return;
    const Busy busy(*this);
    ZeltoViewInfo view = MakePluginViewInfo(m_host, *GetPressedPane());
    Call(&ZeltoControllerTable::PickPoint, &view, point.x(), point.y());
    // After a click that leaves more than one point marked, all marks are taken off.
    if (CountMarked() > 1)
        MarkAll(false);
}

void CPluginSubController::MarkInRect(BaseView& pane, const IntRect& rectangle)
{
    const PaneProjection projection = pane.GetProjection();
    // The plugin gets the rectangle both in pixels and as a box in world space. The projected
    // corners can come in any order on each axis, so they are sorted: (3, 5, 0) and (1, 9, 0) give
    // the lower corner (1, 5, 0) and the upper corner (3, 9, 0).
    const Vector3 one = projection.ScreenToWorld(QPointF(rectangle.left, rectangle.top));
    const Vector3 other = projection.ScreenToWorld(QPointF(rectangle.right, rectangle.bottom));
    double lower[3], upper[3];
    CopyVector(lower, ComponentMin(one, other));
    CopyVector(upper, ComponentMax(one, other));
    const ZeltoRect pixels{rectangle.left, rectangle.top, rectangle.right, rectangle.bottom};
    ZeltoViewInfo view = MakePluginViewInfo(m_host, pane);
    Call(&ZeltoControllerTable::PickRect, &view, +lower, +upper, &pixels);
    emit changed();
}

// ---- Drags

std::optional<Vector3> CPluginSubController::GetPivot() const
{
    double pivot[3] = {};
    // An answer of 0 means no pivot, which also covers a missing object or entry.
    if (!Call(&ZeltoControllerTable::GetMarkedPivot, +pivot) || !ToVector(pivot).IsFinite())
        return std::nullopt;
    return ToVector(pivot);
}

void CPluginSubController::NotifyDrag(int phase) const
{
    const Busy busy(*this);
    Call(&ZeltoControllerTable::Notify, DragCodeOf(m_dragKind) + phase);
}

void CPluginSubController::OnDragStarted(MouseMode kind)
{
    // Has to be set before NotifyDrag, which derives its code from it, as the later phases do.
    m_dragKind = kind;
    NotifyDrag(ZELTO_DRAG_BEGIN);
}

void CPluginSubController::TransformMarked(const PointChange& change)
{
    const Busy busy(*this);
    const std::function<Vector3(const Vector3&)> apply = [&](const Vector3& point) { return change.Apply(point); };
    // Points to a local function, so it is declared after it and is taken back before that
    // function is destroyed. The earlier pointer returns, which keeps nested calls working.
    const QScopedValueRollback lent(t_pointChange, &apply);
    Call(&ZeltoControllerTable::TransformMarked, ChangePluginPoint);
    m_hasStepped = true;
}

void CPluginSubController::Drag(QPoint presentPoint, Qt::KeyboardModifiers modifiers)
{
    // The base class need not transform anything for a given mouse position. TransformMarked sets
    // the flag, so the plugin hears of a step only when its points were handed a change.
    m_hasStepped = false;
    PointEditMode::Drag(presentPoint, modifiers);
    if (m_hasStepped)
        NotifyDrag(ZELTO_DRAG_STEP);
}

void CPluginSubController::CancelDrag()
{
    if (!IsDragging())
        return;
    // The plugin gets one more step, with a change that has only its kind set, before the session
    // cancels the live change.
    GetSession().Preview(GetObject(), Change::Shape, [this] { TransformMarked({.kind = m_dragKind}); });
    NotifyDrag(ZELTO_DRAG_STEP);
    GetSession().CancelLiveChange();
}

void CPluginSubController::OnDragEnded(MouseMode)
{
    // Outside any walk: here a plugin may create objects, or push its own undo record.
    Call(&ZeltoControllerTable::Notify, DragCodeOf(m_dragKind) + ZELTO_DRAG_END);
}

// ---- Commands

std::optional<CommandState> CPluginSubController::Query(CommandId id) const
{
    return GetObject() && m_interface.FindCommand(static_cast<int>(id)) ? std::optional(CommandState()) : std::nullopt;
}

bool CPluginSubController::OnZeltoCommand(CommandId id, BaseView*)
{
    TraceLog("CPluginSubController::OnZeltoCommand({})", static_cast<int>(id));
    const std::optional<int> command = m_interface.FindCommand(static_cast<int>(id));
    // DoCommand is checked here because 0 counts as handled below, and Call would answer 0 for a
    // missing entry too.
    if (!command || !GetObject() || !GetTable().DoCommand)
        return false;
    GetSession().EndLiveChange(); // a drag goes by the points as they were
    // The object is asked for again, since ending the live change can let plugin code run that
    // takes it away.
    const bool handled = GetObject() && Call(&ZeltoControllerTable::DoCommand, *command) == 0;
    emit changed();
    return handled;
}

// ---- What the panes show

bool CPluginSubController::ShouldPaint(const BaseView& pane, const BaseObject& object, unsigned& paintFlags) const
{
    const bool paints = PointEditMode::ShouldPaint(pane, object, paintFlags);
    // The table entry is called directly, as the handle is that of the object being painted, which
    // need not be the edited one. The plugin can replace the flags, but whether to paint stays the
    // decision of the base class.
    if (const auto query = GetTable().QueryDrawFlags) {
        const Busy busy(*this);
        // m_displayFlags is passed in and changed in place, so the plugin meets its own last value
        // again. It is taken over only on the answer 1.
        if (query(m_host.GetHandles().HandleOf(const_cast<BaseObject*>(&object)), &m_displayFlags) == 1)
            paintFlags = m_displayFlags;
    }
    return paints;
}

std::vector<Vector3> CPluginSubController::AskVertices(DrawEntry entry, ZeltoViewInfo& view) const
{
    std::vector<Vector3> vertices;
    {
        // The inner block ends the loan before the list is returned, so the thread-local pointer
        // does not outlive it.
        const QScopedValueRollback lent(t_vertices, &vertices);
        Call(entry, &view, TakePluginVertex);
    }
    return vertices;
}

void CPluginSubController::DrawOverlay(BaseView& pane)
{
    if (!GetObject())
        return;
    const Busy busy(*this);
    const GLStateGuard state;
    ZeltoViewInfo view = MakePluginViewInfo(m_host, pane);
    // Without BeginDraw the host draws. With it, a code other than the two below means that
    // nothing more is drawn here.
    const int code = GetTable().BeginDraw ? Call(&ZeltoControllerTable::BeginDraw, &view) : ZELTO_DRAW_BY_HOST;
    if (code != ZELTO_DRAW_BY_HOST && code != ZELTO_DRAW_CUSTOM_TOO)
        return;

    const Matrix4 frame = GetEditMatrix();
    {
        const OverlayStyle style = GetOverlayStyle();
        const auto color = [&](std::string_view name) { return GetSession().GetState().GetColor(style.colors, name); };
        const OverlayPen pen(frame);
        pen.DrawLines(AskVertices(&ZeltoControllerTable::DrawLines, view), color("ControlMesh"), style.lineWidth);
        pen.DrawHandles(AskVertices(&ZeltoControllerTable::DrawUnmarkedPoints, view), color("Nodes"),
                        OverlayPen::kUnmarkedSize);
        pen.DrawHandles(AskVertices(&ZeltoControllerTable::DrawMarkedPoints, view), color("NodesSelected"),
                        OverlayPen::kMarkedSize);
    }
    if (code == ZELTO_DRAW_CUSTOM_TOO) {
        // Lends the callback that TransformMarked also uses, here with a function that takes
        // points through the edit matrix. The plugin can so place its own drawing in the world.
        // The pen has gone out of scope by now.
        const std::function<Vector3(const Vector3&)> toWorld = [&](const Vector3& point) { return point * frame; };
        const QScopedValueRollback lent(t_pointChange, &toWorld);
        Call(&ZeltoControllerTable::DrawCustom, &view, ChangePluginPoint);
    }
}

} // namespace zelto
