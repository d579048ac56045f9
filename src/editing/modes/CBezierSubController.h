#pragma once

#include "editing/modes/PointEditMode.h"

namespace zelto {

class Patch;

/// The edit mode in which the control points of a patch are marked and dragged. Dependent points only follow.
class CBezierSubController final : public PointEditMode {
    Q_OBJECT

public:
    /// What a rectangle does to the points inside.
    enum class SelectionMode { Add, Remove, Toggle };

    explicit CBezierSubController(EditSession& session);

    double GetSnapStep() const { return m_snapStep; }
    void SetSnapStep(double step) { m_snapStep = step; }

    // Each is one step of Undo.
    /// Axis 0, 1 or 2.
    void SetMarkedCoordinate(int axis, double value);
    /// Along all three axes, whichever are switched off.
    void SnapMarked();

    int GetPointCount() const override;
    Vector3 GetPoint(int index) const override;
    void SetPoint(int index, const Vector3& point) override;
    bool IsMarked(int index) const override;
    void SetMarked(int index, bool on) override;
    bool IsSelectable(int index) const override;
    std::unique_ptr<UndoRecord> MakeUndoRecord() const override;
    void TransformMarked(const PointChange& change) override;

    bool AcceptsObject(const BaseObject* object) const override;
    /// Undo is disabled unless it would take back an edit of this patch, or a material.
    std::optional<CommandState> Query(CommandId id) const override;
    void MarkInRect(BaseView& pane, const IntRect& rectangle) override;
    PaneCursor GetSelectCursor() const override;
    bool KeepsFacesInOrder() const override { return true; }
    void BuildViewPopup(BaseView& pane, CPopupItemList& items, bool titleClick, QPoint click) override;
    void GetPopupOrder(BaseView& pane, std::vector<CommandId>& order, bool titleClick) override;
    CommandId GetNextPopupDefault(BaseView& pane, CommandId last) override;

private:
    OverlayStyle GetOverlayStyle() const override;
    std::vector<Vector3> GetOverlayLines() const override;

    Patch& GetPatch() const;
    void AddSwitch(CommandId id, bool (Patch::*get)() const, void (Patch::*set)(bool));

    SelectionMode m_selectionMode = SelectionMode::Toggle;
    double m_snapStep = 0.1;
};

} // namespace zelto
