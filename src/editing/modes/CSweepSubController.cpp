/*
 * Edits the nodes of a sweep's section as points in space, and adds, deletes and converts them.
 * GetPoint and SetPoint map between the two coordinates of a node and a 3D point, differently for
 * open and closed sections. Inserting and deleting take two stages: the command makes the pane
 * wait for a click, and the click then runs the edit. The pane's menu may mark a node temporarily,
 * and m_markedForPopup keeps that mark out of undo records until the menu closes.
 */
#include "editing/modes/CSweepSubController.h"

#include "editing/EditSession.h"
#include "editing/MouseTools.h"
#include "editing/undo/PointRecords.h"
#include "foundation/log/Log.h"
#include "model/objects/sweeps/Sweep.h"
#include "views/BaseView.h"
#include "views/input/PaneMouse.h"
#include "views/input/PopupItemList.h"

#include <algorithm>
#include <limits>

namespace zelto {

namespace {

using enum CommandId;

constexpr double kDeleteRadius = 12.0;

/// What the user may choose and delete down to. Unknown types allow nothing.
int CountLeastNodes(SplineType type)
{
    switch (type) {
    case SplineType::Linear: return 2;
    case SplineType::Quadratic:
    case SplineType::Glyph: return 3;
    case SplineType::Cubic: return 4;
    }
    // The largest int makes every caller's comparison fail: no section has enough nodes to choose
    // such a type, nor more than enough to delete one.
    ErrorLog("SWPCTRL: Unknown sweep type");
    return std::numeric_limits<int>::max();
}

} // namespace

CSweepSubController::CSweepSubController(EditSession& session) : PointEditMode(session)
{
    SetShowsRestOfScene(false);
    AddCommands();
}

bool CSweepSubController::OnZeltoCommand(CommandId id, BaseView* pane)
{
    TraceLog("CSweepSubController::OnZeltoCommand({})", static_cast<int>(id));
    return PointEditMode::OnZeltoCommand(id, pane);
}

void CSweepSubController::AddCommands()
{
    AddMarkCommands(SweepMarkAll, SweepUnmarkAll, SweepToggleMarks);
    AddDisplayCommands(SweepShowWire, SweepShowMesh, SweepShowRestOfScene, SweepLocalCoordinates,
                       SweepWorldCoordinates);
    AddPointCommand(SweepMirrorX, [this] { GetSweep().Mirror(1); });
    AddPointCommand(SweepMirrorY, [this] { GetSweep().Mirror(2); });
    // ToggleOnCurve and SnapMarked change the nodes directly, without an EditPoints call of their
    // own as in SetMarkedCoordinate.
    AddPointCommand(SweepToggleOnCurve, [this] { ToggleOnCurve(); });
    AddPointCommand(SweepSnap, [this] { SnapMarked(); });
    AddCommand(
        SweepInsertNode,
        [this](BaseView* pane) {
            // The command itself edits nothing yet. InsertNodeAt opens the undo step when the
            // click comes, so a wait that is given up leaves no record.
            AwaitClick(pane, PaneCursor::InsertNode, tr("Click beside a line to insert a node there"),
                       &CSweepSubController::InsertNodeAt);
        },
        [this] { return CommandState{.enabled = CanEditPoints()}; });
    // Always enabled: else its key would go on to the command that deletes the sweep.
    AddCommand(SweepDeleteNode, [this](BaseView* pane) {
        if (CanDeleteNode())
            AwaitClick(pane, PaneCursor::DeleteNode, tr("Click the node to delete"),
                       &CSweepSubController::DeleteNodeAt);
    });
}

bool CSweepSubController::AcceptsObject(const BaseObject* object) const
{
    // A null object gives a null cast and so false. Any class derived from Sweep is accepted,
    // which makes the static cast in GetSweep valid.
    return dynamic_cast<const Sweep*>(object);
}

Sweep& CSweepSubController::GetSweep() const
{
    return static_cast<Sweep&>(*GetObject());
}

// ---- The nodes as points

int CSweepSubController::GetPointCount() const
{
    return GetObject() ? GetSweep().GetNodeCount() : 0;
}

Vector3 CSweepSubController::GetPoint(int index) const
{
    // An open section lies in the XZ plane, a closed one is parallel to XY. Node (2, 3) becomes
    // (2, 0, 3) when open and (2, 3, 0) when closed, or (2, 3, 1) for a tapering sweep.
    const SweepNode& node = GetSweep().GetNodeList()[index];
    if (!GetSweep().IsClosed())
        return {node.x, 0.0, node.y};
    return {node.x, node.y, GetSweep().GetType() == ObjectType::TaperingSweep ? 1.0 : 0.0};
}

void CSweepSubController::SetPoint(int index, const Vector3& point)
{
    SweepNode& node = GetSweep().GetNodeList()[index];
    // Reverses GetPoint and drops the coordinate that the section does not have. An open profile
    // may not cross to negative x: (-0.5, 7, 3) is stored as (0, 3).
    if (GetSweep().IsClosed())
        node.SetPosition(point.x, point.y);
    else
        node.SetPosition(std::max(0.0, point.x), point.z);
}

bool CSweepSubController::IsMarked(int index) const
{
    return GetSweep().GetNodeList()[index].IsMarked();
}

void CSweepSubController::SetMarked(int index, bool on)
{
    SweepNode& node = GetSweep().GetNodeList()[index];
    on ? node.Mark() : node.Unmark();
}

int CSweepSubController::CountSegments() const
{
    // A closed section has one more segment, from the last node back to the first: five nodes make
    // five segments when closed and four when open.
    return GetPointCount() - !GetSweep().IsClosed();
}

std::vector<Vector3> CSweepSubController::GetOverlayLines() const
{
    std::vector<Vector3> ends;
    // The modulo matters only for the closing segment: with four nodes, segment 3 runs from node 3
    // to node 0.
    for (int index = 0; index < CountSegments(); ++index)
        ends.insert(ends.end(), {GetPoint(index), GetPoint((index + 1) % GetPointCount())});
    return ends;
}

std::unique_ptr<UndoRecord> CSweepSubController::MakeUndoRecord() const
{
    // Works on a copy, so that a mark made just for the menu is left out of the record while the
    // sweep keeps it for the running command.
    std::vector<SweepNode> nodes = GetSweep().GetNodeList();
    if (m_markedForPopup)
        std::ranges::for_each(nodes, &SweepNode::Unmark);
    return std::make_unique<UndoSweepEdit>(GetSweep(), std::move(nodes));
}

// ---- Edits

void CSweepSubController::SetMarkedX(double x)
{
    SetMarkedCoordinate(&SweepNode::x, x);
}

void CSweepSubController::SetMarkedY(double y)
{
    SetMarkedCoordinate(&SweepNode::y, y);
}

void CSweepSubController::SetMarkedCoordinate(double SweepNode::*coordinate, double value)
{
    EditPoints([&] {
        for (SweepNode& node : GetSweep().GetNodeList()) {
            if (node.IsMarked())
                node.*coordinate = value;
        }
    });
}

bool CSweepSubController::SetSplineType(SplineType type)
{
    // Linear is accepted whatever the count. Three nodes are enough for Quadratic but not for
    // Cubic, which needs four.
    if (type != SplineType::Linear && GetPointCount() < CountLeastNodes(type))
        return false;
    // Choosing the present type succeeds without an edit, so it leaves no empty undo step.
    if (type != GetSweep().GetSplineType())
        GetSession().Edit(GetObject(), Change::Shape, [&] { GetSweep().SetSplineType(type); });
    return true;
}

void CSweepSubController::SnapMarked()
{
    const ToolSwitches& tools = GetSession().GetTools().GetSwitches();
    // The second coordinate of a node shows as Y in a closed section and as Z in an open one, as
    // in GetPoint, so a different axis switch governs it.
    const bool isUpOn = GetSweep().IsClosed() ? tools.axisEnabledY : tools.axisEnabledZ; // a lathe's profile stands
    GetSweep().SnapMarkedNodes(tools.axisEnabledX ? m_snapStep : 0.0, isUpOn ? m_snapStep : 0.0);
}

bool CSweepSubController::StaysOnCurve(const SweepNode& node) const
{
    const std::vector<SweepNode>& nodes = GetSweep().GetNodeList();
    // Compares addresses, so the node must be a reference into the sweep's own list. A copy would
    // match neither end.
    return &node == &nodes.front() || (&node == &nodes.back() && !GetSweep().IsClosed());
}

bool CSweepSubController::CanTakeOffCurve() const
{
    return std::ranges::any_of(GetSweep().GetNodeList(), [this](const SweepNode& node) {
        return node.IsMarked() && node.IsOnCurve() && !StaysOnCurve(node);
    });
}

void CSweepSubController::ToggleOnCurve()
{
    // Decided once before the loop, which changes the very flags it depends on. If one marked
    // inner node is on the curve and another is off, both end up off; if all marked ones are off,
    // they all go on. The nodes that StaysOnCurve names are never taken off.
    const bool takesOff = CanTakeOffCurve();
    for (SweepNode& node : GetSweep().GetNodeList()) {
        if (node.IsMarked() && !takesOff)
            node.SetOnCurve();
        else if (node.IsMarked() && !StaysOnCurve(node))
            node.SetOffCurve();
    }
}

void CSweepSubController::AwaitClick(BaseView* pane, PaneCursor cursor, const QString& prompt,
                                     void (CSweepSubController::*edit)(const PaneProjection&, QPoint))
{
    if (!pane || pane->IsDisabled())
        return;
    pane->GetMouse().CancelDrag(); // also an earlier wait
    const auto onClick = [this, pane, edit](std::optional<QPoint> pixel) {
        // The object may have been detached while the pane waited, so it is checked again. The
        // projection is taken at the click, which accounts for panning or zooming in the meantime.
        if (pixel && GetObject() && pane->rect().contains(*pixel))
            (this->*edit)(pane->GetProjection(), *pixel);
    };
    pane->GetMouse().TrackPoint(onClick, cursor, prompt);
}

void CSweepSubController::InsertNodeAt(const PaneProjection& pane, QPoint pixel)
{
    // Without a frame the loop does not run, no segment is found and nothing is inserted.
    const std::optional<Matrix4> frame = GetFrame(pane);
    std::vector<SweepNode>& nodes = GetSweep().GetNodeList();
    std::optional<int> segment;
    Vector3 place;
    double nearest = std::numeric_limits<double>::max();
    for (int index = 0; frame && index < CountSegments(); ++index) {
        const int next = (index + 1) % GetPointCount();
        const auto from = pane.WorldToScreenF(GetPoint(index) * *frame),
                   to = pane.WorldToScreenF(GetPoint(next) * *frame);
        // If either end has no place on the screen, the line stays zero and the length test below
        // skips it before the empty optional is used.
        const QPointF line = from && to ? *to - *from : QPointF();
        const double length = QPointF::dotProduct(line, line);
        if (NearlyEqual(length, 0.0))
            continue;
        // The foot of the perpendicular, as a fraction of the line. From (0, 0) to (100, 0) with
        // the pixel at (25, 10), t is 2500 / 10000 = 0.25 and the squared distance is 100.
        const double t = QPointF::dotProduct(pixel - *from, line) / length;
        const QPointF way = *from + line * t - pixel;
        // Feet on or beyond an end do not count, so a click past a corner may find no segment.
        // Squared distances suffice for comparing, and the first of equals wins.
        if (t > 0.0 && t < 1.0 && QPointF::dotProduct(way, way) < nearest) {
            nearest = QPointF::dotProduct(way, way);
            segment = index;
            // The same fraction is applied to the node coordinates, so the new node lies on the
            // straight line between its neighbours.
            place = nodes[index].GetPosition() * (1.0 - t) + nodes[next].GetPosition() * t;
        }
    }
    if (!segment || GetPointCount() >= Sweep::kMaxNodes)
        return;
    EditPoints([&] {
        MarkAll(false);
        // Goes directly behind the segment's first node. For the closing segment of four nodes
        // that is position 4, the end of the list, so the first node remains first.
        nodes.insert(nodes.begin() + *segment + 1, {place.x, place.y});
    });
}

bool CSweepSubController::CanDeleteNode() const
{
    const Sweep& sweep = GetSweep();
    const SplineType type = sweep.GetSplineType();
    // The count must exceed the minimum, as one node is about to go: an open cubic section can
    // lose a node at five but not at four.
    return CanEditPoints() &&
           sweep.GetNodeCount() > (sweep.IsClosed() ? CountNeededNodes(type, true) : CountLeastNodes(type));
}

void CSweepSubController::DeleteNodeAt(const PaneProjection& pane, QPoint pixel)
{
    const std::optional<int> index = FindNearestPoint(pane, pixel, kDeleteRadius);
    // Asked again, since the section may have changed between the command and the click.
    if (!index || !CanDeleteNode())
        return;
    EditPoints([&] {
        MarkAll(false);
        std::vector<SweepNode>& nodes = GetSweep().GetNodeList();
        nodes.erase(nodes.begin() + *index);
        // Opening the scene would do it, and change the shape.
        if (GetSweep().GetType() == ObjectType::RotationalSweep) {
            // Deleting an end makes its neighbour the new end, and that one may have been off the
            // curve.
            nodes.front().SetOnCurve();
            nodes.back().SetOnCurve();
        }
    });
}

// ---- The pane's menu

void CSweepSubController::BuildViewPopup(BaseView& pane, CPopupItemList& items, bool titleClick, QPoint click)
{
    if (!GetObject() || titleClick || pane.IsDisabled())
        return;
    if (GetSweep().GetSplineType() == SplineType::Glyph && CanEditPoints()) {
        // Existing marks are respected. Only when there are none does the menu mark what is under
        // the click, so that its on-curve item has something to act on.
        if (CountMarked() == 0) {
            PickAt(pane.GetProjection(), click);
            m_markedForPopup = true;
            emit changed();
        }
        // Counted again because the click may have hit no node. The label uses the same test as
        // ToggleOnCurve, so it names what the command will do.
        if (CountMarked() > 0)
            items.AddItem(SweepToggleOnCurve, CanTakeOffCurve() ? tr("Off Curve") : tr("On Curve"));
    }
    AddMarkItems(items, SweepMarkAll, SweepUnmarkAll);
    if (CanEditPoints())
        items.AddItem(SweepInsertNode, tr("Insert Node\tIns"));
    if (CanDeleteNode())
        items.AddItem(SweepDeleteNode, tr("Delete node\tDel"));
}

void CSweepSubController::GetPopupOrder(BaseView&, std::vector<CommandId>& order, bool titleClick)
{
    if (!titleClick)
        AddToPopupOrder(order, {SweepToggleOnCurve, SweepMarkAll, SweepUnmarkAll, PopupItem::kSeparator,
                                SweepInsertNode, SweepDeleteNode});
}

CommandId CSweepSubController::GetNextPopupDefault(BaseView&, CommandId last)
{
    switch (last) {
    case SweepMarkAll: return SweepUnmarkAll;
    case SweepUnmarkAll: return SweepMarkAll;
    // These can sensibly be repeated, so the last one used is offered again, while marking and
    // unmarking alternate.
    case SweepInsertNode:
    case SweepDeleteNode:
    case SweepToggleOnCurve: return last;
    default: return None;
    }
}

void CSweepSubController::OnPopupClosed(BaseView&, CommandId chosen)
{
    // The flag is cleared whichever command was chosen, so it cannot affect later undo records.
    // After SweepMarkAll the marks stay, because they are what the user asked for.
    if (std::exchange(m_markedForPopup, false) && chosen != SweepMarkAll) {
        MarkAll(false);
        emit changed();
    }
}

} // namespace zelto
