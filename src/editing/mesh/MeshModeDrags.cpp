// What the mouse does in the mesh edit mode.

#include "editing/EditSession.h"
#include "editing/MouseTools.h"
#include "editing/drags/Frames.h"
#include "editing/drags/ObjectDrag.h"
#include "editing/mesh/CMeshSubController.h"
#include "editing/mesh/MeshPicking.h"
#include "model/objects/meshes/Mesh.h"
#include "views/BaseView.h"

namespace zelto {
namespace {

void TransformUVs(MeshData& mesh, std::span<const Vector3> start, const MeshSelection& selection,
                  const PointChange& change)
{
    for (const int index : selection.GetMarkedUVs()) {
        mesh.texCoords[index] = change.Apply(start[index]);
        mesh.texCoords[index].z = 0;
    }
}

/// Edges and faces do not snap. Those that share vertices turn and grow as one piece; one that stands apart keeps its
/// shape and direction, and goes where its centre goes.
void TransformElements(MeshData& mesh, std::span<const Vector3> start, const MeshSelection& selection,
                       const PointChange& change)
{
    const SelectMode mode = selection.GetSelectMode();
    const bool moves = change.kind == MouseMode::Move, ofPoints = mode == SelectMode::Points;
    for (const int vertex : selection.GetMarkedVertices(mesh)) {
        mesh.vertices[vertex] = moves && !ofPoints ? start[vertex] + change.delta : change.Apply(start[vertex]);
    }
    if (moves || ofPoints)
        return;

    // Up to four, and -1 for none.
    const auto verticesOf = [&](int element) {
        const bool isEdge = mode == SelectMode::Edges;
        return isEdge ? std::array{mesh.edges[element].from, mesh.edges[element].to, -1, -1}
                      : mesh.faces[element].vertices;
    };
    std::vector<int> users(mesh.vertices.size());
    for (const int element : selection.GetMarked())
        for (const int vertex : verticesOf(element))
            if (vertex >= 0)
                ++users[vertex];
    for (const int element : selection.GetMarked()) {
        const std::array<int32_t, 4> four = verticesOf(element);
        const std::span vertices(four.begin(), std::ranges::find(four, -1));
        if (std::ranges::any_of(vertices, [&](int vertex) { return users[vertex] > 1; }))
            continue;
        const Vector3 centre = MeanOf(start, vertices), offset = change.Apply(centre) - centre;
        for (const int vertex : vertices)
            mesh.vertices[vertex] = start[vertex] + offset;
    }
}

} // namespace

// ---- Marking

bool CMeshSubController::ApplyPickAction(const PaneProjection& pane, std::span<const int> picked)
{
    if (picked.empty())
        return false;
    if (pane.type == ViewType::UV)
        return m_selection.ApplyUVPickAction(picked);
    return m_selection.ApplyPickAction(GetControlMesh(), picked);
}

void CMeshSubController::MarkInRect(BaseView& view, const IntRect& rectangle)
{
    const PaneProjection pane = view.GetProjection();
    MeshSelection& selection = Selection();
    if (!ApplyPickAction(pane, MeshPicking(GetControlMesh(), selection, pane, GetEditMatrix()).SelectInRect(rectangle)))
        return;
    if (selection.CountMarked() == 0)
        selection.SetPickAction(PickAction::Toggle);
    emit changed();
}

void CMeshSubController::PickAt(const PaneProjection& shown, QPoint point)
{
    PaneProjection pane = shown;
    if (m_pressInUVPane)
        pane.type = ViewType::UV;
    ApplyPickAction(pane, MeshPicking(GetControlMesh(), m_selection, pane, GetEditMatrix()).PickAt(point));
}

int CMeshSubController::CountMarked() const
{
    return m_pressInUVPane ? GetSelection().CountMarkedUVs() : GetSelection().CountMarked();
}

void CMeshSubController::MarkAll(bool on)
{
    MeshSelection& selection = Selection();
    if (m_pressInUVPane)
        on ? selection.MarkAllUVs() : selection.UnmarkAllUVs();
    else
        on ? selection.MarkAll(GetControlMesh()) : selection.UnmarkAll(GetControlMesh());
}

// ---- Moving, rotating and scaling

DragAnswer CMeshSubController::StartDrag(const PaneProjection& pane, QPoint point)
{
    GetSession().EndLiveChange();
    if (!CanEditPoints())
        return DragAnswer::Declined;
    Selection();
    const ToolSwitches& tools = GetSession().GetTools().GetSwitches();
    const bool inUVPane = pane.type == ViewType::UV;
    if (tools.mouseMode == MouseMode::EditDrag)
        return inUVPane ? DragAnswer::Declined : StartFaceDrag(pane, point);
    if (tools.mouseMode == MouseMode::Move && tools.inverseKinematics && !inUVPane)
        return DragAnswer::Declined;

    // UV coordinates are dragged like points seen from above.
    PaneProjection flat = pane;
    if (inUVPane)
        flat.type = ViewType::Top;
    m_pressInUVPane = inUVPane;
    const DragAnswer answer = PointEditMode::StartDrag(flat, point);
    m_pressInUVPane = inUVPane && IsDragging();
    return answer;
}

void CMeshSubController::Drag(QPoint presentPoint, Qt::KeyboardModifiers modifiers)
{
    if (GetObject() && IsMeshForeign())
        EndDrag(); // it began with another mesh
    else if (m_faceDrag)
        FaceDragStep(presentPoint, modifiers);
    else if (IsDragging() && (CountMarked() > 1 || GetSession().GetTools().GetSwitches().mouseMode == MouseMode::Move))
        PointEditMode::Drag(presentPoint, modifiers); // one element alone would turn about itself
}

void CMeshSubController::EndDrag()
{
    // Where the points are back in their places nothing has changed, but the faces around them have become flat.
    if (IsDragging() && !m_pressInUVPane && !IsMeshForeign() && GetControlMesh().vertices == m_start)
        return CancelDrag();
    m_faceDrag ? GetSession().EndLiveChange() : PointEditMode::EndDrag();
}

void CMeshSubController::CancelDrag()
{
    m_faceDrag ? GetSession().CancelLiveChange() : PointEditMode::CancelDrag();
}

std::optional<Matrix4> CMeshSubController::GetFrame(const PaneProjection&) const
{
    return m_pressInUVPane ? Matrix4() : GetEditMatrix();
}

int CMeshSubController::GetLeastMarked(MouseMode kind) const
{
    return kind == MouseMode::Rotate && !m_pressInUVPane ? 1 : PointEditMode::GetLeastMarked(kind);
}

std::optional<Vector3> CMeshSubController::GetPivot() const
{
    const MeshData& mesh = GetControlMesh();
    return m_pressInUVPane ? GetSelection().GetUVSelectionCentre(mesh) : GetSelection().GetSelectionCentre(mesh);
}

void CMeshSubController::SaveEditState()
{
    m_start = m_pressInUVPane ? GetControlMesh().texCoords : GetControlMesh().vertices;
}

void CMeshSubController::TransformMarked(const PointChange& change)
{
    Update(m_pressInUVPane ? kPlain : kNormals, [&](MeshData& mesh, const MeshSelection& selection) {
        (m_pressInUVPane ? TransformUVs : TransformElements)(mesh, m_start, selection, change);
    });
}

void CMeshSubController::OnDragEnded(MouseMode)
{
    m_pressInUVPane = false;
    m_start = {};
}

// ---- The drags of faces

DragAnswer CMeshSubController::StartFaceDrag(const PaneProjection& pane, QPoint point)
{
    if (GetSelectMode() != SelectMode::Faces)
        return DragAnswer::Declined;
    std::unique_ptr<UndoRecord> record = MakeUndoRecord(); // before the pick, whose mark must not come back
    const bool picked = CountMarked() == 0;
    if (picked)
        PickAt(pane, point);

    const bool extrudes = m_faceDragOperation == FaceDragOperation::Extrude;
    const bool together = extrudes && m_keepFacesTogether;
    const Matrix4 frame = GetEditMatrix();
    const std::optional<DragPlane> plane = DragPlane::Make(pane, GetPivot().value_or(Vector3()) * frame, point);
    if (!plane || !CanExtrude(GetControlMesh(), m_selection, together)) {
        if (picked)
            MarkAll(false);
        return DragAnswer::Declined;
    }

    GetSession().BeginLiveChange();
    GetSession().AddLiveRecord(std::move(record));
    if (extrudes || m_faceDragOperation == FaceDragOperation::Inset)
        Perform(kNormals, [&](MeshData& mesh, MeshSelection& selection) { ExtrudeFaces(mesh, selection, together); });
    SaveEditState();
    MeshData placed = GetControlMesh();
    placed.Transform(frame);
    const Vector3 normal = GetMeanNormal(placed, m_selection);
    m_faceDrag.reset(new FaceDrag{*plane, frame, std::move(placed), normal, point, picked});
    emit changed();
    return DragAnswer::Started;
}

void CMeshSubController::FaceDragStep(QPoint presentPoint, Qt::KeyboardModifiers modifiers)
{
    FaceDrag& drag = *m_faceDrag;
    const DragRules rules = GetDragRules(GetSession(), MouseMode::Move, modifiers & Qt::ControlModifier);
    const Vector3 way = rules.Constrain(GetDragVector(drag.plane, presentPoint, rules));
    const Vector3 right = drag.plane.GetMovement(drag.pressPoint + QPoint(1, 0)).Normalized();

    const bool insets =
        m_faceDragOperation == FaceDragOperation::Scale || m_faceDragOperation == FaceDragOperation::Inset;
    const double amount = DotProduct(way, insets || drag.plane.IsPerspective() ? right : drag.normal);
    // Until then the scene is as it was, also when the mouse goes along the face.
    drag.hasMoved = drag.hasMoved || (presentPoint != drag.pressPoint && !NearlyEqual(amount, 0));
    if (!drag.hasMoved)
        return;

    const auto step = [&](MeshData& mesh, const MeshSelection& selection) {
        mesh.vertices = m_start;
        ReshapeInWorld(mesh, drag.placed, drag.frame, [&] {
            insets ? InsetFaces(drag.placed, selection, amount)
                   : MoveFacesAlongNormal(drag.placed, selection, amount, m_keepFacesTogether);
        });
    };
    GetSession().Edit(GetObject(), Change::Shape, nullptr, [&] { Update(kNormals, step); });
}

void CMeshSubController::EndFaceDrag()
{
    const std::unique_ptr<FaceDrag> drag = std::move(m_faceDrag);
    if (!drag)
        return;
    if (drag->picked && GetObject())
        MarkAll(false);
    m_start = {};
    emit changed();
}

} // namespace zelto
