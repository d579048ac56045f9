#include "editing/modes/PointEditMode.h"

#include "editing/EditSession.h"
#include "editing/MouseTools.h"
#include "editing/drags/ObjectDrag.h"
#include "editing/drags/PointDrags.h"
#include "editing/modes/OverlayPen.h"
#include "foundation/settings/GlobalState.h"
#include "model/Object.h"
#include "views/BaseView.h"
#include "views/input/PopupItemList.h"

#include <algorithm>

namespace zelto {

struct PointEditMode::PointDrag {
    MouseMode kind;
    DragPlane plane;
    Matrix4 frame;
    QPoint pressPoint;
    bool markedByPick;
    std::unique_ptr<UndoRecord> record; // until the first step
    bool hasRecord = record != nullptr;
    bool hasMoved = false;
};

Vector3 PointChange::Apply(const Vector3& pointAtPress) const
{
    if (kind == MouseMode::Move)
        return SnapToGrid(pointAtPress + delta, snap.x, snap.y, snap.z);
    return pointAtPress * matrix;
}

PointEditMode::PointEditMode(EditSession& session) : CSubController(session)
{
    connect(&session, &EditSession::liveChangeEnded, this, &PointEditMode::FinishDrag);
}

PointEditMode::~PointEditMode() = default;

void PointEditMode::ClearObject()
{
    m_worldCoordinates = true;
    m_saved.clear();
}

// ---- Commands

void PointEditMode::AddPointCommand(CommandId id, std::function<void()> write)
{
    AddCommand(
        id, [this, write = std::move(write)](BaseView*) { EditPoints(write); },
        [this] { return CommandState{.enabled = CanEditPoints()}; });
}

void PointEditMode::AddMarkCommands(CommandId markAll, CommandId unmarkAll, CommandId toggle)
{
    AddCommand(markAll, [this](BaseView*) { MarkAll(true); });
    AddCommand(unmarkAll, [this](BaseView*) { MarkAll(false); });
    AddCommand(toggle, [this](BaseView*) { ToggleMarks(); });
}

void PointEditMode::AddDisplayCommands(CommandId wire, CommandId faces, CommandId restOfScene, CommandId local,
                                       CommandId world)
{
    const auto add = [this](CommandId id, auto run, auto isChecked) {
        AddCommand(
            id, [run](BaseView*) { run(); }, [isChecked] { return CommandState{.checked = isChecked()}; });
    };
    AddDisplayFlagCommand(wire, PaintFlag::kOutline);
    AddDisplayFlagCommand(faces, PaintFlag::kFaces);
    add(
        restOfScene, [this] { SetShowsRestOfScene(!m_restOfScene); }, [this] { return m_restOfScene; });
    add(
        local, [this] { UseLocalCoordinates(); }, [this] { return !m_worldCoordinates; });
    add(
        world, [this] { UseWorldCoordinates(); }, [this] { return m_worldCoordinates; });
}

void PointEditMode::AddDisplayFlagCommand(CommandId id, unsigned flag)
{
    AddCommand(
        id, [this, flag](BaseView*) { ToggleDisplayFlags(flag); },
        [this, flag] { return CommandState{.checked = HasDisplayFlag(flag)}; });
}

void PointEditMode::AddMarkItems(CPopupItemList& items, CommandId markAll, CommandId unmarkAll) const
{
    int selectable = 0;
    for (int index = 0, end = GetPointCount(); index < end; ++index)
        selectable += IsSelectable(index);
    if (CountMarked() < selectable)
        items.AddItem(markAll, tr("Mark All\tA"));
    if (CountMarked() > 0)
        items.AddItem(unmarkAll, tr("Unmark All\tN"));
}

// ---- Marks

int PointEditMode::CountMarked() const
{
    int count = 0;
    for (int index = 0, end = GetPointCount(); index < end; ++index)
        count += IsMarked(index);
    return count;
}

void PointEditMode::MarkAll(bool on)
{
    for (int index = 0, end = GetPointCount(); index < end; ++index)
        SetMarked(index, on && IsSelectable(index));
}

void PointEditMode::ToggleMarks()
{
    for (int index = 0, end = GetPointCount(); index < end; ++index)
        SetMarked(index, !IsMarked(index) && IsSelectable(index));
}

void PointEditMode::PickAt(const PaneProjection& pane, QPoint point)
{
    if (const std::optional<int> nearest = FindNearestPoint(pane, point))
        SetMarked(*nearest, true);
}

std::optional<int> PointEditMode::FindNearestPoint(const PaneProjection& pane, QPointF pixel, double radius) const
{
    const std::optional<Matrix4> frame = GetFrame(pane);
    std::optional<int> nearest;
    double least = radius * radius;
    for (int index = 0, end = frame ? GetPointCount() : 0; index < end; ++index) {
        const auto shown = IsSelectable(index) ? pane.WorldToScreenF(GetPoint(index) * *frame) : std::nullopt;
        if (const QPointF way = shown.value_or(pixel) - pixel; shown && QPointF::dotProduct(way, way) < least) {
            least = QPointF::dotProduct(way, way);
            nearest = index;
        }
    }
    return nearest;
}

bool PointEditMode::IsInside(const PaneProjection& pane, const Vector3& placed, const IntRect& rectangle)
{
    const std::optional<QPointF> pixel = pane.WorldToScreenF(placed);
    if (!pixel || pixel->x() < rectangle.left || pixel->y() < rectangle.top)
        return false;
    if (pane.IsPerspective())
        return pixel->x() < rectangle.right && pixel->y() < rectangle.bottom;
    return pixel->x() <= rectangle.right && pixel->y() <= rectangle.bottom;
}

std::vector<int> PointEditMode::FindPointsInRect(const PaneProjection& pane, const IntRect& rectangle) const
{
    const std::optional<Matrix4> frame = GetFrame(pane);
    std::vector<int> inside;
    for (int index = 0, end = frame ? GetPointCount() : 0; index < end; ++index) {
        if (IsSelectable(index) && IsInside(pane, GetPoint(index) * *frame, rectangle))
            inside.push_back(index);
    }
    return inside;
}

void PointEditMode::MarkInRect(BaseView& pane, const IntRect& rectangle)
{
    const std::vector<int> inside = FindPointsInRect(pane.GetProjection(), rectangle);
    const bool allMarked = std::ranges::all_of(inside, [this](int index) { return IsMarked(index); });
    for (const int index : inside)
        SetMarked(index, !allMarked);
    emit changed();
}

// ---- Edits and drags

std::optional<Vector3> PointEditMode::GetPivot() const
{
    Vector3 sum;
    int count = 0;
    for (int index = 0, end = GetPointCount(); index < end; ++index) {
        if (IsMarked(index)) {
            sum = sum + GetPoint(index);
            ++count;
        }
    }
    return count > 0 ? std::optional(sum / count) : std::nullopt;
}

void PointEditMode::SaveEditState()
{
    m_saved.clear();
    for (int index = 0, end = GetPointCount(); index < end; ++index) {
        if (IsMarked(index))
            m_saved.emplace_back(index, GetPoint(index));
    }
}

void PointEditMode::RestoreEditState()
{
    TransformMarked({.kind = m_drag->kind});
}

void PointEditMode::TransformMarked(const PointChange& change)
{
    for (const auto& [index, point] : m_saved) {
        if (const Vector3 moved = change.Apply(point); moved.IsFinite())
            SetPoint(index, moved);
    }
}

void PointEditMode::EditPoints(const std::function<void()>& write)
{
    GetSession().Edit(GetObject(), Change::Shape, MakeUndoRecord(), write);
    emit changed();
}

bool PointEditMode::CanEditPoints() const
{
    return GetObject() && !GetObject()->IsLocked();
}

std::optional<Matrix4> PointEditMode::GetFrame(const PaneProjection& pane) const
{
    return pane.type == ViewType::UV ? std::nullopt : std::optional(GetEditMatrix());
}

std::optional<DragPlane> PointEditMode::BeginPick(const PaneProjection& pane, QPoint point, const Matrix4& frame,
                                                  int leastMarked)
{
    const bool picks = CountMarked() == 0;
    if (picks)
        PickAt(pane, point);
    const std::optional<DragPlane> plane = DragPlane::Make(pane, GetPivot().value_or(Vector3()) * frame, point);
    if (plane && CountMarked() >= leastMarked) {
        SaveEditState();
        return plane;
    }
    if (picks)
        MarkAll(false);
    return std::nullopt;
}

DragAnswer PointEditMode::StartDrag(const PaneProjection& pane, QPoint point)
{
    GetSession().EndLiveChange();
    const MouseMode kind = GetSession().GetTools().GetSwitches().mouseMode;
    const std::optional<Matrix4> frame = GetFrame(pane);
    if (!CanEditPoints() || kind == MouseMode::EditDrag || !frame)
        return DragAnswer::Declined;

    std::unique_ptr<UndoRecord> record = MakeUndoRecord(); // before the pick, whose mark must not come back
    const bool markedByPick = CountMarked() == 0;
    const std::optional<DragPlane> plane = BeginPick(pane, point, *frame, GetLeastMarked(kind));
    if (!plane)
        return DragAnswer::Declined;

    GetSession().BeginLiveChange();
    m_drag.reset(new PointDrag{kind, *plane, *frame, point, markedByPick, std::move(record)});
    OnDragStarted(kind);
    emit changed();
    return DragAnswer::Started;
}

std::optional<PointChange> PointEditMode::GetChange(QPoint presentPoint, Qt::KeyboardModifiers modifiers) const
{
    const PointDrag& drag = *m_drag;
    const DragRules rules = GetDragRules(GetSession(), drag.kind, modifiers & Qt::ControlModifier);
    if (drag.kind == MouseMode::Move)
        return PointChange{drag.kind, GetMoveDelta(drag.plane, presentPoint, rules, drag.frame),
                           GetSnapSteps(rules, drag.frame)};

    const std::optional<Matrix4> matrix =
        drag.kind == MouseMode::Rotate
            ? GetRotationMatrix(drag.plane, presentPoint, rules, drag.frame)
            : GetScaleMatrix(drag.plane, presentPoint, rules, drag.frame, drag.kind == MouseMode::UniformScale);
    if (!matrix)
        return std::nullopt;
    return PointChange{.kind = drag.kind, .matrix = *matrix};
}

void PointEditMode::Drag(QPoint presentPoint, Qt::KeyboardModifiers modifiers)
{
    // A mere click must not snap the points to the grid.
    if (!m_drag || (!m_drag->hasMoved && presentPoint == m_drag->pressPoint))
        return;
    if (const std::optional<PointChange> change = GetChange(presentPoint, modifiers)) {
        m_drag->hasMoved = true;
        GetSession().Edit(GetObject(), Change::Shape, std::move(m_drag->record), [&] { TransformMarked(*change); });
    }
}

void PointEditMode::EndDrag()
{
    if (m_drag)
        GetSession().EndLiveChange();
}

void PointEditMode::CancelDrag()
{
    if (!m_drag)
        return;
    if (m_drag->hasMoved && !m_drag->hasRecord)
        GetSession().Preview(GetObject(), Change::Shape, [this] { RestoreEditState(); });

    // The record may bring the points back unmarked.
    std::vector<int> marked;
    for (int index = 0, end = m_drag->markedByPick ? 0 : GetPointCount(); index < end; ++index) {
        if (IsMarked(index))
            marked.push_back(index);
    }
    GetSession().CancelLiveChange();
    for (const int index : marked)
        SetMarked(index, true);
    emit changed();
}

void PointEditMode::FinishDrag()
{
    const std::unique_ptr<PointDrag> drag = std::move(m_drag);
    if (!drag)
        return;
    if (drag->markedByPick && UnmarksPickAfter(drag->kind))
        MarkAll(false);
    OnDragEnded(drag->kind);
    emit changed();
}

// ---- What the panes show

void PointEditMode::UseLocalCoordinates()
{
    m_worldCoordinates = false;
    emit changed();
}

void PointEditMode::UseWorldCoordinates()
{
    m_worldCoordinates = true;
    emit changed();
}

void PointEditMode::SetShowsRestOfScene(bool on)
{
    m_restOfScene = on;
    emit changed();
}

void PointEditMode::ToggleDisplayFlags(unsigned flags)
{
    m_paintFlags ^= flags;
    emit changed();
}

std::optional<Matrix4> PointEditMode::GetModelTransform() const
{
    if (m_worldCoordinates || !GetObject())
        return std::nullopt;
    return GetObject()->GetInverseMatrix();
}

Matrix4 PointEditMode::GetEditMatrix() const
{
    return GetObject() ? GetObject()->GetEffectiveMatrix() * GetModelTransform().value_or(Matrix4()) : Matrix4();
}

bool PointEditMode::GetExtents(bool markedOnly, Vector3& min, Vector3& max) const
{
    const Matrix4 frame = GetEditMatrix();
    bool found = false;
    ResetBounds(min, max);
    for (int index = 0, end = GetObject() ? GetPointCount() : 0; index < end; ++index) {
        if (markedOnly && !IsMarked(index))
            continue;
        min = ComponentMin(min, GetPoint(index) * frame);
        max = ComponentMax(max, GetPoint(index) * frame);
        found = true;
    }
    return found;
}

// In local coordinates the boxes that the scene knows are not where the panes show things.
bool PointEditMode::GetFitExtents(const BaseView&, Vector3& min, Vector3& max) const
{
    if (!m_worldCoordinates)
        return GetExtents(false, min, max);
    // Nobody looks for what is hidden.
    const Object* object = !m_restOfScene && GetObject() ? GetObject()->AsObject() : nullptr;
    return object && object->GetExtents(min, max, true);
}

bool PointEditMode::GetSelectionExtents(const BaseView& pane, Vector3& min, Vector3& max) const
{
    return GetExtents(true, min, max) || GetFitExtents(pane, min, max);
}

bool PointEditMode::ShouldPaint(const BaseView&, const BaseObject& object, unsigned& paintFlags) const
{
    paintFlags = m_paintFlags;
    return m_restOfScene || (GetObject() && GetObject()->IsWithin(object));
}

void PointEditMode::DrawOverlay(BaseView&)
{
    if (!GetObject())
        return;
    std::vector<Vector3> unmarked, marked;
    for (int index = 0, end = GetPointCount(); index < end; ++index) {
        if (IsSelectable(index))
            (IsMarked(index) ? marked : unmarked).push_back(GetPoint(index));
    }
    const OverlayStyle style = GetOverlayStyle();
    const auto color = [&](std::string_view entry) { return GetSession().GetState().GetColor(style.colors, entry); };
    const OverlayPen pen(GetEditMatrix(), style.depthTest);
    pen.DrawLines(GetOverlayLines(), color("ControlMesh"), style.lineWidth);
    pen.DrawHandles(unmarked, color("Nodes"), OverlayPen::kUnmarkedSize);
    pen.DrawHandles(marked, color("NodesSelected"), OverlayPen::kMarkedSize);
}

} // namespace zelto
