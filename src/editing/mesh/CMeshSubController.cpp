#include "editing/mesh/CMeshSubController.h"

#include "editing/EditSession.h"
#include "editing/MouseTools.h"
#include "editing/undo/UndoMeshEdit.h"
#include "model/objects/meshes/Mesh.h"
#include "views/BaseView.h"
#include "views/input/PopupItemList.h"

#include <algorithm>

namespace zelto {
namespace {

using enum CommandId;

const PointBounds kUnitSquare{{}, {1, 1, 0}};

/// Hides what the hidden faces of the control mesh have become in the smooth surface.
void HideInSurface(Mesh& mesh)
{
    const MeshData& control = mesh.GetControlMesh();
    if (mesh.GetFirstWire().GetFlags(Wire::kShown) || mesh.GetWireCount() < 2 || !mesh.HasHiddenFaces())
        return;
    size_t corners = 0;
    for (const WireFace& face : control.faces)
        corners += face.CornerCount();

    // Subdividing keeps the order of the faces, and makes as many quads of each corner.
    MeshData& surface = mesh.GetWire(1).EditMesh();
    const size_t quadsOfCorner = surface.faces.size() / corners;
    auto quad = surface.faces.begin();
    for (const WireFace& face : control.faces) {
        for (size_t left = face.CornerCount() * quadsOfCorner; left > 0; --left)
            (quad++)->flags |= face.flags & WireFace::kHidden;
    }
    RebuildHalfEdges(surface);
}

bool HaveSameFaces(const MeshData& a, const MeshData& b)
{
    return std::ranges::equal(a.faces, b.faces, {}, &WireFace::vertices, &WireFace::vertices);
}

/// And those that are new.
std::vector<bool> FindMovedVertices(const MeshData& mesh, std::span<const Vector3> formerVertices)
{
    std::vector<bool> hasMoved(mesh.vertices.size(), true);
    for (size_t vertex = 0; vertex < formerVertices.size(); ++vertex)
        hasMoved[vertex] = mesh.vertices[vertex] != formerVertices[vertex];
    return hasMoved;
}

bool Place(const std::optional<PointBounds>& bounds, const Matrix4& frame, Vector3& min, Vector3& max)
{
    if (bounds) {
        min = bounds->min;
        max = bounds->max;
        TransformBounds(min, max, frame);
    }
    return bounds.has_value();
}

} // namespace

CMeshSubController::CMeshSubController(EditSession& session) : PointEditMode(session)
{
    using namespace MeshDisplayFlag;
    ToggleDisplayFlags(kMarkedOutline | kMarkedFaces | kMarkedCenters | kUnmarkedCenters);
    m_selection.SetPickAction(PickAction::Toggle);
    AddOperations();
    AddMarkingCommands();
    AddSwitches();
    AddClipboardCommands();

    connect(&session, &EditSession::liveChangeEnded, this, &CMeshSubController::EndFaceDrag);
    connect(&session, &EditSession::liveChangeEnded, this, &CMeshSubController::ReportSubdivisionFailure,
            Qt::QueuedConnection);
    connect(&session, &EditSession::objectChanged, this, [this] {
        if (GetObject() && IsMeshForeign()) {
            AdoptMesh();
            emit changed();
        }
    });
}

CMeshSubController::~CMeshSubController() = default;

// ---- The mesh and its marks

bool CMeshSubController::AcceptsObject(const BaseObject* object) const
{
    return object && object->GetType() == ObjectType::Mesh;
}

Mesh& CMeshSubController::GetMesh() const
{
    return static_cast<Mesh&>(*GetObject());
}

const MeshData& CMeshSubController::GetControlMesh() const
{
    return GetMesh().GetControlMesh();
}

void CMeshSubController::SetObject(BaseObject&)
{
    AdoptMesh();
    // Whoever has subdivided it before has told of a failure.
    if (GetMesh().GetEditSubdivisionLevel() > 0 && GetMesh().GetFirstWire().GetFlags(Wire::kShown))
        m_reportedMesh = GetMesh().GetFirstWire().GetSharedMesh();
}

void CMeshSubController::ClearObject()
{
    if (GetMesh().HasHiddenFaces())
        GetMesh().ShowWholeMesh();
    m_selection.ResetMarks({});
    m_cannotSubdivide = false;
    m_reportedMesh.reset();
    m_weld.reset();
    m_overlay = {};
    m_uvOverlay = {};
    PointEditMode::ClearObject();
}

bool CMeshSubController::IsMeshForeign() const
{
    return GetMesh().GetFirstWire().GetRevision() != m_revision;
}

void CMeshSubController::AdoptMesh()
{
    RebuildHalfEdges(GetMesh().GetFirstWire().EditMesh());
    m_selection.ResetMarks(GetControlMesh());
    m_revision = GetMesh().GetFirstWire().GetRevision();
    m_weld.reset();
    HideInSurface(GetMesh());
}

const MeshSelection& CMeshSubController::GetSelection() const
{
    if (IsMeshForeign()) // and the news of that is still on its way
        m_selection.ResetMarks(GetControlMesh());
    return m_selection;
}

MeshSelection& CMeshSubController::Selection()
{
    if (IsMeshForeign())
        AdoptMesh();
    return m_selection;
}

void CMeshSubController::SetSelectMode(SelectMode mode)
{
    MeshSelection& selection = Selection();
    selection.SetSelectMode(GetControlMesh(), mode);
    if (mode != SelectMode::Faces && GetSession().GetTools().GetSwitches().mouseMode == MouseMode::EditDrag)
        GetSession().GetTools().SetMode(MouseMode::Move);
}

// ---- Changes

void CMeshSubController::Perform(unsigned effects, const Operation& operation)
{
    Selection();
    GetSession().Edit(GetObject(), Change::Shape, effects & kUndoable ? MakeUndoRecord() : nullptr,
                      [&] { Update(effects, operation); });
    emit changed();
    ReportSubdivisionFailure();
}

void CMeshSubController::Update(unsigned effects, const Operation& operation)
{
    MeshSelection& selection = Selection();
    Wire& wire = GetMesh().GetFirstWire();
    if (const std::shared_ptr<MeshBefore> before = m_before.lock())
        before->Store(); // or the whole mesh would have to be copied once more
    MeshData& mesh = wire.EditMesh();
    const std::vector<Vector3> former = effects & kNormals ? mesh.vertices : std::vector<Vector3>();
    operation(mesh, selection);
    if (effects & kNormals)
        mesh.RenewNormals(FindMovedVertices(mesh, former));
    m_revision = wire.GetRevision();
    Subdivide();
}

void CMeshSubController::Subdivide()
{
    m_cannotSubdivide = !GetMesh().SubdivideQuietly();
    HideInSurface(GetMesh());
}

void CMeshSubController::ReportSubdivisionFailure()
{
    if (!m_cannotSubdivide || GetSession().IsLiveChange() ||
        (m_reportedMesh && HaveSameFaces(m_reportedMesh->GetData(), GetControlMesh())))
        return;
    m_reportedMesh = GetMesh().GetFirstWire().GetSharedMesh();
    GetMesh().Subdivide();
}

std::unique_ptr<UndoRecord> CMeshSubController::MakeUndoRecord() const
{
    auto record = std::make_unique<UndoMeshEdit>(const_cast<CMeshSubController&>(*this), GetSession().GetUndoStack());
    m_before = record->GetMeshBefore();
    return record;
}

void CMeshSubController::RestoreState(MeshEditState state)
{
    m_selection = std::move(state);
    m_revision = GetMesh().GetFirstWire().GetRevision();
    Subdivide();
    SetSelectMode(GetSelectMode());
    emit changed();
    QMetaObject::invokeMethod(this, &CMeshSubController::ReportSubdivisionFailure, Qt::QueuedConnection);
}

void CMeshSubController::SetEditSubdivisionLevel(int level)
{
    Mesh& mesh = GetMesh();
    // The arrow of a field that is held down goes on while the progress comes up.
    if (level == mesh.GetEditSubdivisionLevel() || m_isChangingLevel)
        return;
    m_isChangingLevel = true;
    const bool changed = mesh.ChangeEditSubdivisionLevel(level);
    m_isChangingLevel = false;
    if (!changed)
        return;
    GetSession().Edit(&mesh, Change::Shape, [&] { HideInSurface(mesh); });
    m_cannotSubdivide = level > 0 && mesh.GetFirstWire().GetFlags(Wire::kShown);
    if (HasDisplayFlag(PaintFlag::kOutline) != (level == 0))
        ToggleDisplayFlags(PaintFlag::kOutline);
    ReportSubdivisionFailure();
}

void CMeshSubController::SetRenderSubdivisionLevel(int level)
{
    Mesh& mesh = GetMesh();
    if (level != mesh.GetRenderSubdivisionLevel())
        GetSession().Edit(&mesh, Change::Value,
                          [&] { mesh.SetSubdivisionLevels(mesh.GetEditSubdivisionLevel(), level); });
}

// ---- What the panes show

bool CMeshSubController::GetFitExtents(const BaseView& pane, Vector3& min, Vector3& max) const
{
    if (pane.GetViewType() == ViewType::UV)
        return Place(GetSelection().GetUVBounds(GetControlMesh()).value_or(kUnitSquare), {}, min, max);
    if (IsWorldCoordinates())
        return PointEditMode::GetFitExtents(pane, min, max);
    return Place(BoundsOf(GetControlMesh().vertices), GetEditMatrix(), min, max);
}

bool CMeshSubController::GetSelectionExtents(const BaseView& pane, Vector3& min, Vector3& max) const
{
    if (pane.GetViewType() == ViewType::UV)
        return Place(GetSelection().GetUVSelectionBounds(GetControlMesh()), {}, min, max);
    return Place(GetSelection().GetSelectionBounds(GetControlMesh()), GetEditMatrix(), min, max) ||
           GetFitExtents(pane, min, max);
}

void CMeshSubController::BuildViewPopup(BaseView& pane, CPopupItemList& items, bool titleClick, QPoint)
{
    if (pane.IsDisabled())
        return;
    if (titleClick)
        items.AddItem(PaneUV, tr("UV"), pane.GetViewType() == ViewType::UV);
    else
        AddMarkItems(items, MeshMarkAll, MeshUnmarkAll);
}

void CMeshSubController::GetPopupOrder(BaseView&, std::vector<CommandId>& order, bool titleClick)
{
    if (!titleClick)
        AddToPopupOrder(order, {MeshToggleMarks, MeshMarkAll, MeshUnmarkAll});
    else if (const auto side = std::ranges::find(order, PaneSide); side != order.end())
        order.insert(side + 1, PaneUV);
}

CommandId CMeshSubController::GetNextPopupDefault(BaseView&, CommandId last)
{
    if (last == MeshMarkAll)
        return MeshUnmarkAll;
    return last == MeshUnmarkAll ? MeshMarkAll : None;
}

void CMeshSubController::OnPopupClosed(BaseView& pane, CommandId chosen)
{
    if (chosen == PaneUV)
        pane.FitTextureSquare();
}

bool CMeshSubController::ShouldPaintWire(const BaseView&, const Wire& wire) const
{
    return wire.GetFlags(AcceptsObject(&wire.GetOwner()) ? Wire::kShown | Wire::kShownInMeshEdit : Wire::kShown);
}

MeshDisplay CMeshSubController::GetDisplay() const
{
    const unsigned flags = GetDisplayFlags() | (m_pressInUVPane ? MeshDisplayFlag::kUVVertices : 0);
    return {GetMesh(), GetSelection(), GetEditMatrix(), flags, m_weld && !IsMeshForeign() ? &*m_weld : nullptr};
}

void CMeshSubController::DrawOverlay(BaseView& pane)
{
    if (GetObject())
        m_overlay.Draw(pane, GetDisplay());
}

void CMeshSubController::DrawUVOverlay(BaseView& pane)
{
    if (GetObject())
        m_uvOverlay.Draw(pane, GetDisplay());
}

PaneCursor CMeshSubController::GetEditDragCursor() const
{
    constexpr PaneCursor kCursors[] = {PaneCursor::MoveFaces, PaneCursor::ExtrudeFaces, PaneCursor::ScaleFaces,
                                       PaneCursor::InsetFaces};
    return kCursors[static_cast<int>(m_faceDragOperation)];
}

PaneCursor CMeshSubController::GetSelectCursor() const
{
    constexpr PaneCursor kCursors[] = {PaneCursor::AddPoints, PaneCursor::RemovePoints, PaneCursor::TogglePoints};
    return kCursors[static_cast<int>(m_selection.GetPickAction())];
}

} // namespace zelto
