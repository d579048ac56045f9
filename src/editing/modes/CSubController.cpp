/*
 * Runs the default edit mode, which drags the selected object as a whole, and supplies the object
 * and command handling that other modes build on. A drag lives between BeginLiveChange and the end
 * of that live change in the session, whose signal drops m_drag. Commands are registered with
 * AddCommand and are reached through Query and OnZeltoCommand while an object is attached.
 */
#include "editing/modes/CSubController.h"

#include "editing/EditSession.h"
#include "editing/MouseTools.h"
#include "editing/drags/ObjectDrag.h"
#include "model/Object.h"
#include "views/BaseView.h"
#include "views/input/PopupItemList.h"

namespace zelto {

CSubController::CSubController(EditSession& session) : m_session(session)
{
    // Also when a command ends the change while the button is still down.
    connect(&session, &EditSession::liveChangeEnded, this, [this] { m_drag.reset(); });
}

// Defined here because the header only declares ObjectDrag, and destroying the unique_ptr needs
// the complete type.
CSubController::~CSubController() = default;

void CSubController::AttachObject(BaseObject* object)
{
    if (object == GetObject())
        return;
    {
        // Listeners must not see the state between the old object and the new one, so signals are
        // held back until the single one after this block.
        const QSignalBlocker halfDone(this);
        if (GetObject())
            ClearObject();
        // The handle is set before SetObject runs, so GetObject already answers the new object
        // there. ClearObject above still sees the old one.
        m_object = ObjectHandle(object);
        if (object)
            SetObject(*object);
    }
    emit changed();
}

DragAnswer CSubController::StartDrag(const PaneProjection& pane, QPoint point)
{
    BaseObject* object = m_session.GetSelectedObject();
    const ToolSwitches& tools = m_session.GetTools().GetSwitches();
    if (!object || object->IsLocked() || tools.mouseMode == MouseMode::EditDrag)
        return DragAnswer::Declined;
    // A camera may be moved even if it does not support transforms, but not rotated or scaled on
    // that ground.
    const bool movesCamera = object->GetType() == ObjectType::Camera && tools.mouseMode == MouseMode::Move;
    if (!object->Supports(Capability::Transform) && !movesCamera)
        return DragAnswer::Declined;
    if (tools.localCoordinates && object->GetConstraints())
        return DragAnswer::Refused;
    const std::optional<DragPlane> plane = DragPlane::Make(pane, ObjectDrag::GetPivot(*object), point);
    if (!plane)
        return DragAnswer::Declined;

    m_session.BeginLiveChange();
    // Stored only after the live change has begun, since the end of a live change resets m_drag.
    m_drag = std::make_unique<ObjectDrag>(m_session, *object, *plane);
    m_pressPoint = point;
    m_hasMoved = false;
    return DragAnswer::Started;
}

void CSubController::Drag(QPoint presentPoint, Qt::KeyboardModifiers modifiers)
{
    // A mere click must not snap the object to the grid.
    m_hasMoved = m_hasMoved || presentPoint != m_pressPoint;
    // Once the mouse has moved, a return to the press point still counts as a step, so the object
    // can be dragged back.
    if (m_drag && m_hasMoved)
        m_drag->Step(presentPoint, modifiers & Qt::ControlModifier);
}

void CSubController::EndDrag()
{
    // The drag is not reset here but by the liveChangeEnded handler. If a command has already
    // ended the change, nothing is left to do.
    if (m_drag)
        m_session.EndLiveChange();
}

void CSubController::CancelDrag()
{
    if (m_drag)
        m_session.CancelLiveChange();
}

void CSubController::MarkInRect(BaseView& pane, const IntRect& rectangle)
{
    m_session.SelectObject(pane.FindObjectByArea(rectangle));
}

std::optional<CommandState> CSubController::Query(CommandId id) const
{
    return GetObject() ? m_commands.Query(id) : std::nullopt;
}

bool CSubController::OnZeltoCommand(CommandId id, BaseView* pane)
{
    // Must be set before Execute, because the wrapper made in AddCommand reads the pane when it
    // runs.
    m_commandPane = pane;
    return GetObject() && m_commands.Execute(id);
}

void CSubController::AddCommand(CommandId id, std::function<void(BaseView*)> run, std::function<CommandState()> state)
{
    const auto runAndTell = [this, run = std::move(run)] {
        m_session.EndLiveChange(); // a drag goes by the points as they were
        run(m_commandPane);
        emit changed();
    };
    m_commands.Add(id, runAndTell, std::move(state));
}

void CSubController::AddToPopupOrder(std::vector<CommandId>& order, std::vector<CommandId> commands)
{
    // Without a grid item in the order, nothing is added.
    const auto grid = std::ranges::find(order, CommandId::PaneGrid);
    if (grid == order.end())
        return;
    commands.insert(commands.begin(), PopupItem::kSeparator);
    // For example, X and Y added to A, PaneGrid, B give A, PaneGrid, separator, X, Y, B.
    order.insert(grid + 1, commands.begin(), commands.end());
}

} // namespace zelto
