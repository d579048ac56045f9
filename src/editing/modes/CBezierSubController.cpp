/*
 * Turns commands, rectangles and typed values into edits of the control points of the attached
 * patch. The constructor registers the commands, whose callbacks reach the patch through GetPatch
 * and so need an attached object. The point accessors let the shared point code work on patch
 * points by index. Transforms and typed coordinates move the marked points first and then have the
 * patch recompute the dependent ones. m_selectionMode is shared by the mode commands, MarkInRect
 * and the select cursor.
 */
#include "editing/modes/CBezierSubController.h"

#include "editing/EditSession.h"
#include "editing/undo/PointRecords.h"
#include "foundation/text/QtText.h"
#include "model/objects/patches/Patch.h"
#include "views/BaseView.h"

namespace zelto {

using enum CommandId;

CBezierSubController::CBezierSubController(EditSession& session) : PointEditMode(session)
{
    AddMarkCommands(PatchMarkAll, PatchUnmarkAll, PatchToggleMarks);
    AddDisplayCommands(PatchShowWire, PatchShowMesh, PatchShowRestOfScene, PatchLocalCoordinates,
                       PatchWorldCoordinates);
    AddSwitch(PatchShowControlMesh, &Patch::GetShowControlMesh, &Patch::SetShowControlMesh);
    AddSwitch(PatchDepthTest, &Patch::GetDepthTest, &Patch::SetDepthTest);
    // The mirror commands must have consecutive ids from PatchMirrorX on. Mirror counts axes from
    // 1, so axis 0 registers PatchMirrorX and calls Mirror(1), and axis 2 calls Mirror(3).
    for (int axis = 0; axis < 3; ++axis)
        AddPointCommand(PatchMirrorX + axis, [this, axis] { GetPatch().Mirror(axis + 1); });
    for (const SelectionMode mode : {SelectionMode::Add, SelectionMode::Remove, SelectionMode::Toggle}) {
        // The ids from PatchAddMode on must follow the order of SelectionMode: Add is 0, Remove 1
        // and Toggle 2.
        AddCommand(
            PatchAddMode + static_cast<int>(mode), [this, mode](BaseView*) { m_selectionMode = mode; },
            [this, mode] { return CommandState{.checked = m_selectionMode == mode}; });
    }
}

// The present value is read from the patch both for the check mark and for the flip, so the mode
// holds no copy that could go stale when another patch is attached.
void CBezierSubController::AddSwitch(CommandId id, bool (Patch::*get)() const, void (Patch::*set)(bool))
{
    AddCommand(
        id, [this, get, set](BaseView*) { (GetPatch().*set)(!(GetPatch().*get)()); },
        [this, get] { return CommandState{.checked = (GetPatch().*get)()}; });
}

bool CBezierSubController::AcceptsObject(const BaseObject* object) const
{
    return object && object->GetType() == ObjectType::Patch;
}

// The unchecked cast relies on AcceptsObject, which admits only objects of type Patch. There must
// be an attached object.
Patch& CBezierSubController::GetPatch() const
{
    return static_cast<Patch&>(*GetObject());
}

std::optional<CommandState> CBezierSubController::Query(CommandId id) const
{
    if (id != Undo || !GetObject())
        return PointEditMode::Query(id);
    // With a patch attached, an empty answer leaves Undo to whoever is asked next, while the state
    // at the end blocks it here.
    const UndoStack& stack = GetSession().GetUndoStack();
    const UndoRecord* top = stack.GetTop();
    // On an empty stack the top is null and so is the cast, which ends in the disabled state.
    const auto* record = dynamic_cast<const UndoBezierEdit*>(top);
    if ((record && record->GetObject() == GetObject()) || (top && top->GetType() == UndoType::AssignMaterial))
        return std::nullopt;
    return CommandState{.enabled = false, .text = ToQString(stack.GetMenuText())};
}

// ---- The points

int CBezierSubController::GetPointCount() const
{
    // Zero without an object keeps loops over the points from reaching GetPatch.
    return GetObject() ? GetPatch().GetPointCount() : 0;
}

Vector3 CBezierSubController::GetPoint(int index) const
{
    return GetPatch().GetPoint(index).position;
}

void CBezierSubController::SetPoint(int index, const Vector3& point)
{
    // Only this position is written. Dependent points stay behind until UpdateDependentPoints
    // runs, as it does in TransformMarked.
    GetPatch().GetPoint(index).position = point;
}

bool CBezierSubController::IsMarked(int index) const
{
    return GetPatch().GetPoint(index).IsMarked();
}

void CBezierSubController::SetMarked(int index, bool on)
{
    PatchPoint& point = GetPatch().GetPoint(index);
    on ? point.Mark() : point.Unmark();
}

bool CBezierSubController::IsSelectable(int index) const
{
    return GetPatch().GetPoint(index).IsMarkable();
}

void CBezierSubController::MarkInRect(BaseView& pane, const IntRect& rectangle)
{
    // Toggle inverts each point found, Add passes true and Remove passes false. Points outside the
    // rectangle keep their marks, and one signal after the loop serves them all.
    for (const int index : FindPointsInRect(pane.GetProjection(), rectangle))
        SetMarked(index,
                  m_selectionMode == SelectionMode::Toggle ? !IsMarked(index) : m_selectionMode == SelectionMode::Add);
    emit changed();
}

// ---- Edits

std::unique_ptr<UndoRecord> CBezierSubController::MakeUndoRecord() const
{
    return std::make_unique<UndoBezierEdit>(GetPatch());
}

void CBezierSubController::TransformMarked(const PointChange& change)
{
    // The order matters, because the dependent points are derived from where the marked ones end
    // up.
    PointEditMode::TransformMarked(change);
    GetPatch().UpdateDependentPoints();
}

void CBezierSubController::SetMarkedCoordinate(int axis, double value)
{
    // Gives a value for the chosen axis only: axis 1 with 2.5 yields nothing, 2.5, nothing.
    const auto along = [&](int each) { return each == axis ? std::optional(value) : std::nullopt; };
    // Both steps sit in one EditPoints call, so that the dependent points change within the same
    // undo step.
    EditPoints([&] {
        GetPatch().SetMarkedCoordinates(along(0), along(1), along(2));
        GetPatch().UpdateDependentPoints();
    });
}

void CBezierSubController::SnapMarked()
{
    EditPoints([this] { GetPatch().SnapMarkedToGrid(m_snapStep, m_snapStep, m_snapStep); });
}

// ---- What the panes show

PaneCursor CBezierSubController::GetSelectCursor() const
{
    // Indexed by SelectionMode, so the entries must keep the order Add, Remove, Toggle.
    constexpr PaneCursor kCursors[] = {PaneCursor::AddPoints, PaneCursor::RemovePoints, PaneCursor::TogglePoints};
    return kCursors[static_cast<int>(m_selectionMode)];
}

PointEditMode::OverlayStyle CBezierSubController::GetOverlayStyle() const
{
    return {"PatchEditor", 1.0, GetPatch().GetDepthTest()};
}

std::vector<Vector3> CBezierSubController::GetOverlayLines() const
{
    std::vector<Vector3> ends;
    if (!GetPatch().GetShowControlMesh() || GetPointCount() == 0)
        return ends;
    // The result is a flat list in which every two entries are the ends of one line. The net's
    // indices count the points of the whole patch, not those of the sub-patch.
    for (const SubPatch& subPatch : GetPatch().GetSubPatches())
        subPatch.ForEachNetLine([&](int from, int to) { ends.insert(ends.end(), {GetPoint(from), GetPoint(to)}); });
    return ends;
}

void CBezierSubController::BuildViewPopup(BaseView& pane, CPopupItemList& items, bool titleClick, QPoint)
{
    if (!titleClick && !pane.IsDisabled())
        AddMarkItems(items, PatchMarkAll, PatchUnmarkAll);
}

void CBezierSubController::GetPopupOrder(BaseView&, std::vector<CommandId>& order, bool titleClick)
{
    if (!titleClick)
        AddToPopupOrder(order, {PatchToggleMarks, PatchMarkAll, PatchUnmarkAll});
}

CommandId CBezierSubController::GetNextPopupDefault(BaseView&, CommandId last)
{
    // The two commands alternate as the default, so repeated use marks and unmarks in turn.
    if (last == PatchMarkAll)
        return PatchUnmarkAll;
    return last == PatchUnmarkAll ? PatchMarkAll : None;
}

} // namespace zelto
