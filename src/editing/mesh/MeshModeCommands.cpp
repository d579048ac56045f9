// The commands of the mesh edit mode, and the operations that its dialogs call.

#include "controls/prompts/CDlgWarning.h"
#include "controls/user/ApplicationCursors.h"
#include "editing/CMainViewController.h"
#include "editing/EditSession.h"
#include "editing/MouseTools.h"
#include "editing/drags/Frames.h"
#include "editing/mesh/CMeshSubController.h"
#include "editing/mesh/SystemClipboard.h"
#include "editing/mesh/operations/FaceOperations.h"
#include "editing/mesh/operations/PointOperations.h"
#include "editing/undo/UndoMeshEdit.h"
#include "foundation/UserInterface.h"
#include "model/objects/meshes/Mesh.h"
#include "views/BaseView.h"

#include <QClipboard>
#include <QGuiApplication>

#include <algorithm>
#include <span>

namespace zelto {
namespace {

using enum CommandId;
using enum SelectMode;

std::optional<int> FindMaterial(const Mesh& mesh, const std::string& material)
{
    const std::vector<std::string>& names = mesh.GetSubTextureNames();
    const auto found = std::ranges::find(names, material);
    return found == names.end() ? std::nullopt : std::optional(int(found - names.begin()));
}

bool Confirm(const EditSession& session, MessageIcon icon, const QString& question)
{
    return session.GetContext().user.ShowMessage(icon, MessageButtons::YesNo, question.toStdString()) ==
           MessageAnswer::Yes;
}

void ToggleCorners(MeshData& mesh, const MeshSelection& selection)
{
    SetCornerFlags(mesh, selection, GetCornerState(mesh, selection) == TagState::None);
}

void ToggleCrease(MeshData& mesh, MeshSelection& selection)
{
    SetEdgeCrease(mesh, selection, GetCreaseState(mesh, selection) == TagState::None);
}

} // namespace

void CMeshSubController::AddOperations()
{
    struct Row {
        CommandId id;
        std::function<bool()> test;
        std::function<void()> run;
    };
    const auto always = [] { return true; };
    const auto in = [this](SelectMode mode) { return [this, mode] { return GetSelectMode() == mode; }; };
    const auto atLeast = [this](int count, SelectMode mode) {
        return [this, count, mode] { return GetSelection().CountMarked(mode) >= count; };
    };
    const auto perform = [this](unsigned effects, Operation operation) {
        return [this, effects, operation] { Perform(effects, operation); };
    };
    const Row rows[] = {
        {MeshCollapsePoints, atLeast(2, Points), perform(kUndoable, CollapsePoints)},
        {MeshCreateFaces, atLeast(3, Points), [this] { CreateFaces(); }},
        {MeshCorners, in(Points), perform(kUndoable, ToggleCorners)},
        {MeshSplitEdge, [this] { return GetSelection().CountMarked(Edges) == 1; }, [this] { SplitEdge(); }},
        {MeshCrease, in(Edges), perform(kUndoable, ToggleCrease)},
        {MeshDeleteFaces, atLeast(1, Faces), [this] { DeleteFaces(); }},
        {Delete, atLeast(1, Faces), [this] { DeleteFaces(); }}, // never the object
        {MeshFlipFaces, atLeast(1, Faces), perform(kUndoable, FlipFaces)},
        {MeshFlattenFaces, atLeast(2, Faces), [this] { FlattenFaces(); }},
        {MeshMergeTriangles, [this] { return CanMerge(GetControlMesh(), GetSelection()); },
         [this] { MergeTriangles(); }},
        {MeshMirrorX, atLeast(1, Faces), [this] { MirrorFaces(0); }},
        {MeshMirrorY, atLeast(1, Faces), [this] { MirrorFaces(1); }},
        {MeshMirrorZ, atLeast(1, Faces), [this] { MirrorFaces(2); }},
        {MeshUnify, always, perform(kUndoable, UnifyMesh)},
        {MeshInvert, always, perform(kUndoable, InvertMesh)},
    };
    const auto add = [this](const Row& row) {
        const auto run = [this, operation = row.run](BaseView*) {
            Selection();
            operation();
        };
        AddCommand(row.id, run, [test = row.test] { return CommandState{.enabled = test()}; });
    };
    for (const Row& row : rows)
        add({row.id, [this, test = row.test] { return CanEditPoints() && test(); }, row.run});
    add({MeshHideMarked, atLeast(1, Faces), perform(kPlain, HideMarkedFaces)});
    add({MeshShowAll, always, [this] { ShowAllFaces(); }});
}

void CMeshSubController::AddMarkingCommands()
{
    struct Row {
        CommandId id;
        PickAction spent; ///< Has nothing left to do afterwards.
        void (MeshSelection::*elements)(const MeshData&);
        void (MeshSelection::*uvs)();
    };
    constexpr Row kRows[] = {
        {MeshMarkAll, PickAction::Add, &MeshSelection::MarkAll, &MeshSelection::MarkAllUVs},
        {MeshUnmarkAll, PickAction::Remove, &MeshSelection::UnmarkAll, &MeshSelection::UnmarkAllUVs},
        {MeshToggleMarks, PickAction::Toggle, &MeshSelection::ToggleMarks, &MeshSelection::ToggleUVMarks},
    };
    for (const Row& row : kRows) {
        AddCommand(row.id, [this, row](const BaseView* pane) {
            MeshSelection& selection = Selection();
            if (pane && pane->GetViewType() == ViewType::UV)
                return (selection.*row.uvs)();
            (selection.*row.elements)(GetControlMesh());
            if (selection.GetPickAction() == row.spent)
                selection.SetPickAction(PickAction::Toggle);
        });
    }
}

void CMeshSubController::AddSwitches()
{
    const auto add = [this](CommandId id, std::function<void()> run, std::function<bool()> isChecked) {
        AddCommand(
            id, [run](BaseView*) { run(); }, [isChecked] { return CommandState{.checked = isChecked()}; });
    };
    for (const SelectMode mode : {Points, Edges, Faces})
        add(
            MeshPoints + (int(mode) - int(Points)),
            [this, mode] {
                SetSelectMode(mode);
                emit selectModeChosen();
            },
            [this, mode] { return GetSelectMode() == mode; });
    for (const PickAction action : {PickAction::Add, PickAction::Remove, PickAction::Toggle})
        add(
            MeshAddMode + int(action), [this, action] { m_selection.SetPickAction(action); },
            [this, action] { return m_selection.GetPickAction() == action; });
    add(
        MeshKeepFacesTogether, [this] { m_keepFacesTogether = !m_keepFacesTogether; },
        [this] { return m_keepFacesTogether; });

    using enum FaceDragOperation;
    for (const FaceDragOperation operation : {MoveAlongNormal, Extrude, Scale, Inset}) {
        const auto choose = [this, operation](BaseView*) { SetFaceDragOperation(operation); };
        AddCommand(MeshMoveAlongNormal + int(operation), choose, [this, operation] {
            const bool dragsFaces = GetSession().GetTools().GetSwitches().mouseMode == MouseMode::EditDrag;
            return CommandState{.enabled = GetSelectMode() == Faces,
                                .checked = dragsFaces && m_faceDragOperation == operation};
        });
    }

    using namespace MeshDisplayFlag;
    AddDisplayCommands(MeshShowOutline, MeshShowFaces, MeshShowRestOfScene, MeshLocalCoordinates, MeshWorldCoordinates);
    AddDisplayFlagCommand(MeshShowCenters, kUnmarkedCenters);
    AddDisplayFlagCommand(MeshShowMarkedOutline, kMarkedOutline);
    AddDisplayFlagCommand(MeshShowMarkedCenters, kMarkedCenters);
    AddDisplayFlagCommand(MeshShowMarkedFaces, kMarkedFaces);
    AddDisplayFlagCommand(MeshShowIndices, kIndices);
}

void CMeshSubController::SetFaceDragOperation(FaceDragOperation operation)
{
    m_faceDragOperation = operation;
    GetSession().GetTools().SetMode(MouseMode::EditDrag);
}

// ---- Operations that look or ask first

void CMeshSubController::DeleteFaces()
{
    const int orphans = CountOrphansAfterDelete(GetControlMesh(), m_selection);
    const bool removeOrphans =
        orphans > 0 && Confirm(GetSession(), MessageIcon::Question, tr("Delete %1 orphaned vertices?").arg(orphans));
    Perform(kUndoable,
            [&](MeshData& mesh, MeshSelection& selection) { zelto::DeleteFaces(mesh, selection, removeOrphans); });
}

void CMeshSubController::CreateFaces()
{
    const std::vector<int> loop = FindFaceLoop(GetControlMesh(), m_selection);
    if (loop.empty())
        return GetSession().GetContext().user.Tell(
            tr("Cannot find an edge loop to close.\nPlease select 3 or 4 points only to create lone triangle or quad")
                .toStdString());
    Perform(kUndoable, [&](MeshData& mesh, MeshSelection& selection) { zelto::CreateFaces(mesh, selection, loop); });
}

void CMeshSubController::MergeTriangles()
{
    if (const std::optional<WireFace> quad = FindMergedQuad(GetControlMesh(), m_selection))
        Perform(kUndoable,
                [&](MeshData& mesh, MeshSelection& selection) { zelto::MergeTriangles(mesh, selection, *quad); });
}

void CMeshSubController::SplitEdge()
{
    if (CanSplitEdge(GetControlMesh(), m_selection))
        Perform(kUndoable, zelto::SplitEdge);
}

void CMeshSubController::FlattenFaces()
{
    Perform(kReshapes, [&](MeshData& mesh, const MeshSelection& selection) {
        const Matrix4 frame = GetEditMatrix();
        MeshData placed = mesh;
        placed.Transform(frame);
        ReshapeInWorld(mesh, placed, frame, [&] { zelto::FlattenFaces(placed, selection); });
    });
}

void CMeshSubController::MirrorFaces(int axis)
{
    Perform(kReshapes, [&](MeshData& mesh, MeshSelection& selection) {
        zelto::MirrorFaces(mesh, selection, axis, GetEditMatrix(), IsWorldCoordinates());
    });
}

void CMeshSubController::ShowAllFaces()
{
    if (GetMesh().HasHiddenFaces())
        Perform(kPlain, zelto::ShowAllFaces);
}

void CMeshSubController::RegenerateNormals()
{
    Perform(kPlain, [](MeshData& mesh, MeshSelection&) { mesh.ComputeNormals(); });
}

void CMeshSubController::SetMaterialOfMarked(const std::string& material)
{
    const std::optional<int> index = FindMaterial(GetMesh(), material);
    if (index && GetSelection().CountMarked(Faces) > 0)
        Perform(kUndoable,
                [&](MeshData& mesh, MeshSelection& selection) { zelto::SetMaterialOfMarked(mesh, selection, *index); });
}

void CMeshSubController::SelectByMaterial(const std::string& material)
{
    MeshSelection& selection = Selection();
    if (const std::optional<int> index = FindMaterial(GetMesh(), material); index && GetSelectMode() == Faces) {
        zelto::SelectByMaterial(GetControlMesh(), selection, *index);
        emit changed();
    }
}

// ---- UV coordinates and welding

void CMeshSubController::DetachUVs()
{
    if (CanDetachUVs())
        Perform(kUndoable, zelto::DetachUVs);
}

void CMeshSubController::MirrorUVs(int axis)
{
    if (CanMirrorUVs())
        Perform(kUndoable, [&](MeshData& mesh, MeshSelection& selection) { zelto::MirrorUVs(mesh, selection, axis); });
}

void CMeshSubController::CollapseUVs()
{
    if (CanCollapseUVs())
        Perform(kUndoable, zelto::CollapseUVs);
}

void CMeshSubController::GenerateUVs(UVMapping mapping)
{
    if (!CanGenerateUVs())
        return;
    const QString question =
        tr("Regenerate UV coordinates for entire mesh?\n\n(current UV mapping coordinates are lost)\n");
    if (GetSelection().CountMarked() > 0 || Confirm(GetSession(), MessageIcon::Warning, question))
        Perform(kUndoable,
                [&](MeshData& mesh, MeshSelection& selection) { zelto::GenerateUVs(mesh, selection, mapping); });
}

int CMeshSubController::PreviewWeld(WeldTarget target, double radius, const WeldProgress& progress)
{
    m_weldTolerance = radius;
    if (!CanWeld(target))
        return 0;
    m_weld = WeldPreview{target, radius, BuildWeldClusters(GetControlMesh(), m_selection, target, radius, progress)};
    emit changed();
    return int(m_weld->clusters.size());
}

void CMeshSubController::EndWeld(bool weld)
{
    const std::optional<WeldPreview> preview = std::exchange(m_weld, std::nullopt);
    if (weld && preview && CanWeld(preview->target)) {
        const bool points = preview->target == WeldTarget::Points;
        Perform(kUndoable, [&](MeshData& mesh, MeshSelection& selection) {
            (points ? WeldPoints : WeldUVs)(mesh, selection, preview->clusters);
        });
    }
    emit changed();
}

// ---- The clipboard

void CMeshSubController::AddClipboardCommands()
{
    AddCommand(Cut, [](BaseView*) {});
    AddCommand(
        Copy, [this](BaseView*) { CopyFaces(); },
        [this] { return CommandState{.enabled = GetSelection().CountMarked() > 0}; });
    AddCommand(
        Paste, [this](BaseView*) { PasteFaces(); },
        [this] { return CommandState{.enabled = CanEditPoints() && m_clipboardHasFaces}; });

    if (!qobject_cast<QGuiApplication*>(QCoreApplication::instance()))
        return;
    const auto look = [this] {
        m_clipboardHasFaces = ClipboardHasFaces();
        emit changed();
    };
    connect(QGuiApplication::clipboard(), &QClipboard::dataChanged, this, look);
    look();
}

void CMeshSubController::CopyFaces()
{
    if (GetSelectMode() == Faces) {
        const WaitCursor waiting;
        return PutFacesOnClipboard(zelto::CopyFaces(GetControlMesh(), GetSelection(), GetMesh().GetSubTextureNames()));
    }
    CDlgWarning(tr("Mesh Copy and Paste"), tr("Copy/Paste operations are available in Face mode only."),
                GetController())
        .exec();
    QGuiApplication::clipboard()->clear();
}

void CMeshSubController::PasteFaces()
{
    const WaitCursor waiting;
    std::optional<CopiedFaces> faces = GetFacesFromClipboard();
    if (!faces)
        return;
    SetSelectMode(Faces);
    Perform(kUndoable, [&](MeshData& mesh, MeshSelection& selection) {
        std::vector<std::string> materials = GetMesh().GetSubTextureNames();
        const size_t known = materials.size();
        zelto::PasteFaces(mesh, selection, materials, std::move(*faces));
        for (const std::string& name : std::span(materials).subspan(known)) {
            GetMesh().AddSubTextureName(name);
            m_before.lock()->newMaterials.push_back(GetMesh().GetSubTextureIds().back());
        }
    });
    if (CMainViewController* panes = GetController())
        panes->InvalidateTextureCaches();
}

} // namespace zelto
