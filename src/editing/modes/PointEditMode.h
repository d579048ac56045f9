#pragma once

#include "editing/drags/DragPlane.h"
#include "editing/modes/CSubController.h"
#include "views/ToolSwitches.h"

#include <string_view>

namespace zelto {

class DragPlane;
class UndoRecord;

/// What a drag has done since the press, in the points' own frame. As it is made, it changes nothing.
struct PointChange {
    MouseMode kind = MouseMode::Move;
    Vector3 delta{};  ///< Of a move.
    Vector3 snap{};   ///< The steps to which a moved point is rounded; 0 for none.
    Matrix4 matrix{}; ///< Of rotating and scaling, about the pivot.

    Vector3 Apply(const Vector3& pointAtPress) const;
};

/// The base of the edit modes in which points of one object are marked and dragged.
///
/// A mode supplies its points and its undo record; everything else is built on those, and can be overridden. One that
/// marks edges or faces, or whose points lie elsewhere, overrides the section "What is marked" instead.
class PointEditMode : public CSubController {
public:
    static constexpr double kPickRadius = 15.0;

    explicit PointEditMode(EditSession& session);
    ~PointEditMode() override;

    // The points, in the frame of the object's wire. The setters only store.

    virtual int GetPointCount() const { return 0; }
    virtual Vector3 GetPoint(int /*index*/) const { return {}; }
    virtual void SetPoint(int /*index*/, const Vector3&) {}
    virtual bool IsMarked(int /*index*/) const { return false; }
    virtual void SetMarked(int /*index*/, bool /*on*/) {}
    /// False for a point that is never picked, marked or drawn.
    virtual bool IsSelectable(int /*index*/) const { return true; }
    /// All that an edit of the points can change, as it is now; null for no undo. It holds values and an
    /// `ObjectLink`, never the mode, so that it works after the mode was left.
    virtual std::unique_ptr<UndoRecord> MakeUndoRecord() const = 0;

    // What is marked. Whoever marks emits `changed`; commands and drags do so by themselves.

    virtual int CountMarked() const;
    virtual void MarkAll(bool on);
    virtual void ToggleMarks();
    /// Marks what lies under the mouse, for a drag that begins with nothing marked.
    virtual void PickAt(const PaneProjection& pane, QPoint point);
    /// What drags turn and scale about, in the points' frame: the middle of what is marked.
    virtual std::optional<Vector3> GetPivot() const;
    /// Remembers the points at the press.
    virtual void SaveEditState();
    /// Gives what is marked its remembered place, changed.
    virtual void TransformMarked(const PointChange& change);

    /// Runs `write` as one step of Undo, and rebuilds the wire.
    void EditPoints(const std::function<void()>& write);
    /// Not on a locked layer, where drags are declined too.
    bool CanEditPoints() const;

    // What the panes show. The setters emit `changed`.

    /// In local coordinates the object stands unturned at the origin, and the scene around it.
    bool IsWorldCoordinates() const { return m_worldCoordinates; }
    void UseLocalCoordinates();
    void UseWorldCoordinates();
    /// Takes the points to where the panes show them.
    Matrix4 GetEditMatrix() const;
    void SetShowsRestOfScene(bool on);
    /// Of `PaintFlag`.
    bool HasDisplayFlag(unsigned flags) const { return m_paintFlags & flags; }
    unsigned GetDisplayFlags() const { return m_paintFlags; }
    void ToggleDisplayFlags(unsigned flags);

    /// The selectable point nearest to a pixel, closer than the radius; of equals the first.
    std::optional<int> FindNearestPoint(const PaneProjection& pane, QPointF pixel, double radius = kPickRadius) const;
    std::vector<int> FindPointsInRect(const PaneProjection& pane, const IntRect& rectangle) const;
    /// Whether a pane shows that point, with the edit matrix applied already, inside the rectangle.
    static bool IsInside(const PaneProjection& pane, const Vector3& placed, const IntRect& rectangle);

    bool HasOwnPaneSettings() const override { return true; }
    DragAnswer StartDrag(const PaneProjection& pane, QPoint point) override;
    void Drag(QPoint presentPoint, Qt::KeyboardModifiers modifiers) override;
    void EndDrag() override;
    void CancelDrag() override;
    /// Marks the points inside, or unmarks them when all are marked.
    void MarkInRect(BaseView& pane, const IntRect& rectangle) override;
    bool GetFitExtents(const BaseView& pane, Vector3& min, Vector3& max) const override;
    bool GetSelectionExtents(const BaseView& pane, Vector3& min, Vector3& max) const override;

    bool ShouldPaint(const BaseView& pane, const BaseObject& object, unsigned& paintFlags) const override;
    const BaseObject* GetEditedObject() const override { return GetObject(); }
    std::optional<Matrix4> GetModelTransform() const override;
    void DrawOverlay(BaseView& pane) override;

protected:
    /// How `DrawOverlay` draws.
    struct OverlayStyle {
        std::string_view colors = "SweepEditor"; ///< The scheme's section, with ControlMesh, Nodes, NodesSelected.
        double lineWidth = 2.0;
        bool depthTest = false;
    };
    virtual OverlayStyle GetOverlayStyle() const { return {}; }
    /// The lines between the points: two ends for each.
    virtual std::vector<Vector3> GetOverlayLines() const { return {}; }

    /// The edit matrix for what is done in that pane; nothing where the mode does not work, as in a UV pane.
    virtual std::optional<Matrix4> GetFrame(const PaneProjection& pane) const;
    /// How many must be marked for a drag of that kind.
    virtual int GetLeastMarked(MouseMode kind) const { return kind == MouseMode::Move ? 1 : 2; }
    /// Whether what the press has picked is unmarked at the release.
    virtual bool UnmarksPickAfter(MouseMode) const { return true; }
    virtual void OnDragStarted(MouseMode) {}
    /// However it ended.
    virtual void OnDragEnded(MouseMode) {}
    bool IsDragging() const { return m_drag != nullptr; }

    /// A command that changes the points.
    void AddPointCommand(CommandId id, std::function<void()> write);
    // The commands and menu items that such modes have alike, under the mode's own numbers.
    void AddMarkCommands(CommandId markAll, CommandId unmarkAll, CommandId toggle);
    void AddDisplayCommands(CommandId wire, CommandId faces, CommandId restOfScene, CommandId local, CommandId world);
    void AddDisplayFlagCommand(CommandId id, unsigned flag);
    /// Each while it would change something.
    void AddMarkItems(CPopupItemList& items, CommandId markAll, CommandId unmarkAll) const;

    /// Goes back to world coordinates. An override calls it.
    void ClearObject() override;

private:
    struct PointDrag;

    bool GetExtents(bool markedOnly, Vector3& min, Vector3& max) const;
    /// With nothing marked, marks what lies under the mouse. Nothing, and no new mark, when no drag can start.
    std::optional<DragPlane> BeginPick(const PaneProjection& pane, QPoint point, const Matrix4& frame, int leastMarked);
    /// Puts the points back where they were at the press.
    void RestoreEditState();
    std::optional<PointChange> GetChange(QPoint presentPoint, Qt::KeyboardModifiers modifiers) const;
    void FinishDrag();

    std::unique_ptr<PointDrag> m_drag;
    std::vector<std::pair<int, Vector3>> m_saved; // the marked points at the press
    unsigned m_paintFlags = PaintFlag::kDefault;
    bool m_worldCoordinates = true;
    bool m_restOfScene = true;
};

} // namespace zelto
