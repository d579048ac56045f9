#pragma once

#include "editing/mesh/FaceDrags.h"
#include "editing/mesh/MeshOverlay.h"
#include "editing/mesh/UVOverlay.h"
#include "editing/mesh/operations/UVOperations.h"
#include "editing/modes/PointEditMode.h"

namespace zelto {

class WireMesh;
struct MeshBefore;

/// The edit mode in which the points, edges, faces and UV coordinates of a mesh are marked and changed. The operations
/// are the functions beside it; it gives them their undo records, questions and commands (MeshModeCommands.cpp) and
/// the mouse (MeshModeDrags.cpp).
class CMeshSubController final : public PointEditMode {
    Q_OBJECT

public:
    explicit CMeshSubController(EditSession& session);
    ~CMeshSubController() override;

    // All of these need a mesh attached.

    Mesh& GetMesh() const;
    const MeshData& GetControlMesh() const;
    const MeshSelection& GetSelection() const;
    SelectMode GetSelectMode() const { return m_selection.GetSelectMode(); }

    // What has no command number. An operation whose test fails does nothing.

    /// The user may cancel it.
    void SetEditSubdivisionLevel(int level);
    void SetRenderSubdivisionLevel(int level);
    void RegenerateNormals();
    /// A name that the mesh does not have changes nothing.
    void SetMaterialOfMarked(const std::string& material);
    void SelectByMaterial(const std::string& material);

    bool CanDetachUVs() const { return CanEditPoints() && GetSelection().CountMarked(SelectMode::Faces) > 0; }
    bool CanMirrorUVs() const { return CanEditPoints() && GetSelection().CountMarkedUVs() > 0; }
    bool CanCollapseUVs() const { return CanEditPoints() && GetSelection().CountMarkedUVs() > 1; }
    bool CanGenerateUVs() const
    {
        return CanEditPoints() && GetSelectMode() == SelectMode::Faces && !GetControlMesh().vertices.empty();
    }
    void DetachUVs();
    void MirrorUVs(int axis);
    void CollapseUVs();
    void GenerateUVs(UVMapping mapping);

    bool CanWeld(WeldTarget target) const { return CanEditPoints() && zelto::CanWeld(GetSelection(), target); }
    double GetWeldTolerance() const { return m_weldTolerance; }
    /// Shows what would be welded, until `EndWeld`. Answers the number of weld centres.
    int PreviewWeld(WeldTarget target, double radius, const WeldProgress& progress = {});
    void EndWeld(bool weld);

    // For `UndoMeshEdit`, when it has put the control mesh back.

    void RestoreState(MeshEditState state);

    std::unique_ptr<UndoRecord> MakeUndoRecord() const override;
    bool AcceptsObject(const BaseObject* object) const override;
    DragAnswer StartDrag(const PaneProjection& pane, QPoint point) override;
    void Drag(QPoint presentPoint, Qt::KeyboardModifiers modifiers) override;
    void EndDrag() override;
    void CancelDrag() override;
    void MarkInRect(BaseView& pane, const IntRect& rectangle) override;
    bool GetFitExtents(const BaseView& pane, Vector3& min, Vector3& max) const override;
    bool GetSelectionExtents(const BaseView& pane, Vector3& min, Vector3& max) const override;
    void BuildViewPopup(BaseView& pane, CPopupItemList& items, bool titleClick, QPoint click) override;
    void GetPopupOrder(BaseView& pane, std::vector<CommandId>& order, bool titleClick) override;
    CommandId GetNextPopupDefault(BaseView& pane, CommandId last) override;
    void OnPopupClosed(BaseView& pane, CommandId chosen) override;
    bool ShouldPaintWire(const BaseView& pane, const Wire& wire) const override;
    bool KeepsFacesInOrder() const override { return true; }
    void DrawOverlay(BaseView& pane) override;
    void DrawUVOverlay(BaseView& pane) override;
    PaneCursor GetEditDragCursor() const override;
    PaneCursor GetSelectCursor() const override;

signals:
    /// The user has asked for one of the three, be it the current one.
    void selectModeChosen();

private:
    using Operation = std::function<void(MeshData&, MeshSelection&)>;
    /// What follows an operation besides the smooth surface. With `kNormals`, the faces around the vertices that it has
    /// moved become flat; it may add vertices, but not renumber them.
    enum Effect : unsigned { kPlain = 0, kNormals = 1, kUndoable = 2, kReshapes = kNormals | kUndoable };
    struct FaceDrag;

    void SetObject(BaseObject& object) override;
    void ClearObject() override;
    /// Makes edge records and marks for a control mesh that the mode has not made itself.
    void AdoptMesh();
    bool IsMeshForeign() const;
    MeshSelection& Selection();
    /// Runs the operation as an edit of the scene.
    void Perform(unsigned effects, const Operation& operation);
    /// The same inside an edit that is running.
    void Update(unsigned effects, const Operation& operation);
    void Subdivide();
    void ReportSubdivisionFailure();
    void SetSelectMode(SelectMode mode);
    MeshDisplay GetDisplay() const;

    void AddOperations();
    void AddMarkingCommands();
    void AddSwitches();
    void AddClipboardCommands();
    void SetFaceDragOperation(FaceDragOperation operation);
    void DeleteFaces();
    void CreateFaces();
    void MergeTriangles();
    void SplitEdge();
    void FlattenFaces();
    void MirrorFaces(int axis);
    void ShowAllFaces();
    void CopyFaces();
    void PasteFaces();

    // What the drags of `PointEditMode` work on: the UV coordinates when the press was in a UV pane.
    int GetPointCount() const override { return GetSelection().GetElementCount(); }
    int CountMarked() const override;
    void MarkAll(bool on) override;
    void PickAt(const PaneProjection& pane, QPoint point) override;
    std::optional<Vector3> GetPivot() const override;
    void SaveEditState() override;
    void TransformMarked(const PointChange& change) override;
    std::optional<Matrix4> GetFrame(const PaneProjection& pane) const override;
    int GetLeastMarked(MouseMode kind) const override;
    bool UnmarksPickAfter(MouseMode kind) const override { return kind == MouseMode::Move; }
    void OnDragEnded(MouseMode) override;
    bool ApplyPickAction(const PaneProjection& pane, std::span<const int> picked);
    DragAnswer StartFaceDrag(const PaneProjection& pane, QPoint point);
    void FaceDragStep(QPoint presentPoint, Qt::KeyboardModifiers modifiers);
    void EndFaceDrag();

    mutable MeshSelection m_selection;
    uint64_t m_revision = 0;                    // of the control mesh that the marks belong to
    mutable std::weak_ptr<MeshBefore> m_before; // in the newest undo record
    FaceDragOperation m_faceDragOperation = FaceDragOperation::MoveAlongNormal;
    bool m_keepFacesTogether = true;
    bool m_clipboardHasFaces = false;

    bool m_pressInUVPane = false;
    std::vector<Vector3> m_start; // of a drag: the vertices, or in a UV pane the coordinates
    std::unique_ptr<FaceDrag> m_faceDrag;

    bool m_isChangingLevel = false;
    bool m_cannotSubdivide = false;
    std::shared_ptr<const WireMesh> m_reportedMesh; // the one of which the user was last told so

    double m_weldTolerance = 0.01;
    std::optional<WeldPreview> m_weld;
    MeshOverlay m_overlay;
    UVOverlay m_uvOverlay;
};

/// The drag of marked faces that `MouseMode::EditDrag` stands for.
struct CMeshSubController::FaceDrag {
    DragPlane plane;
    Matrix4 frame;
    MeshData placed; // the mesh at the start, in the world
    Vector3 normal;  // the mean of the faces' there
    QPoint pressPoint;
    bool picked;
    bool hasMoved = false;
};

} // namespace zelto
