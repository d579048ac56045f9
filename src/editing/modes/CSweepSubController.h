#pragma once

#include "editing/modes/PointEditMode.h"
#include "model/objects/sweeps/SweepNode.h"

namespace zelto {

class Sweep;

/// The edit mode in which the nodes of a sweep's section are marked, dragged, inserted and deleted.
class CSweepSubController final : public PointEditMode {
    Q_OBJECT

public:
    explicit CSweepSubController(EditSession& session);

    /// Of the command that snaps the marked nodes.
    double GetSnapStep() const { return m_snapStep; }
    void SetSnapStep(double step) { m_snapStep = step; }

    // Each is one step of Undo.
    void SetMarkedX(double x);
    void SetMarkedY(double y);
    /// On the line between two nodes that passes nearest to the pixel, if any does.
    void InsertNodeAt(const PaneProjection& pane, QPoint pixel);
    /// The node near the pixel, if one may go.
    void DeleteNodeAt(const PaneProjection& pane, QPoint pixel);

    /// False, and no change, when the section has too few nodes for the type.
    bool SetSplineType(SplineType type);

    int GetPointCount() const override;
    Vector3 GetPoint(int index) const override;
    void SetPoint(int index, const Vector3& point) override;
    bool IsMarked(int index) const override;
    void SetMarked(int index, bool on) override;
    std::unique_ptr<UndoRecord> MakeUndoRecord() const override;

    bool AcceptsObject(const BaseObject* object) const override;
    bool OnZeltoCommand(CommandId id, BaseView* pane = nullptr) override;
    bool KeepsFacesInOrder() const override { return true; }
    void BuildViewPopup(BaseView& pane, CPopupItemList& items, bool titleClick, QPoint click) override;
    void GetPopupOrder(BaseView& pane, std::vector<CommandId>& order, bool titleClick) override;
    CommandId GetNextPopupDefault(BaseView& pane, CommandId last) override;
    void OnPopupClosed(BaseView& pane, CommandId chosen) override;

private:
    std::vector<Vector3> GetOverlayLines() const override;

    Sweep& GetSweep() const;
    void AddCommands();
    void AwaitClick(BaseView* pane, PaneCursor cursor, const QString& prompt,
                    void (CSweepSubController::*edit)(const PaneProjection&, QPoint));
    void SetMarkedCoordinate(double SweepNode::*coordinate, double value);
    void SnapMarked();
    void ToggleOnCurve();
    /// The ends of a profile, and the first node of any section.
    bool StaysOnCurve(const SweepNode& node) const;
    bool CanTakeOffCurve() const;
    int CountSegments() const;
    bool CanDeleteNode() const;

    double m_snapStep = 0.1;
    bool m_markedForPopup = false; // the pane's menu has marked the node under the mouse for itself
};

} // namespace zelto
