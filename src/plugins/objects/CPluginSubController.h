#pragma once

#include "editing/modes/PointEditMode.h"
#include "plugins/zelto_plugin.h"

namespace zelto {

class ControllerInterface;
class CPluginObj;
class PluginHost;

/// The edit mode in which a plugin edits its own objects. The points are the plugin's: picks, drags, drawing and
/// commands become calls of its controller table. Drags leave no undo record.
class CPluginSubController : public PointEditMode {
public:
    CPluginSubController(PluginHost& host, ControllerInterface& controller);

    ControllerInterface& GetInterface() const { return m_interface; }
    /// It is in the middle of a drag step, a frame or a change of its object, and cannot be left now.
    bool IsBusy() const { return m_busy > 0; }

    bool AcceptsObject(const BaseObject* object) const override;
    bool HasOwnPaneSettings() const override { return false; }
    std::unique_ptr<UndoRecord> MakeUndoRecord() const override;

    int CountMarked() const override;
    /// A plugin can only be asked to unmark.
    void MarkAll(bool on) override;
    void PickAt(const PaneProjection& pane, QPoint point) override;
    void MarkInRect(BaseView& pane, const IntRect& rectangle) override;

    std::optional<Vector3> GetPivot() const override;
    void TransformMarked(const PointChange& change) override;
    void Drag(QPoint presentPoint, Qt::KeyboardModifiers modifiers) override;
    void CancelDrag() override;

    std::optional<CommandState> Query(CommandId id) const override;
    bool OnZeltoCommand(CommandId id, BaseView* pane = nullptr) override;

    bool ShouldPaint(const BaseView& pane, const BaseObject& object, unsigned& paintFlags) const override;
    void DrawOverlay(BaseView& pane) override;

protected:
    void SetObject(BaseObject& object) override;
    void ClearObject() override;
    void OnDragStarted(MouseMode kind) override;
    void OnDragEnded(MouseMode kind) override;

private:
    class Busy;
    using DrawEntry = int (*ZeltoControllerTable::*)(ZeltoHandle, ZeltoViewInfo*, ZeltoVertexFunction);

    ZeltoControllerTable& GetTable() const;
    /// With the object's handle first. Without the entry, or without an object, the answer is 0.
    template <class Entry, class... Arguments>
    int Call(Entry ZeltoControllerTable::*entry, Arguments... arguments) const;
    void NotifyDrag(int phase) const;
    std::vector<Vector3> AskVertices(DrawEntry entry, ZeltoViewInfo& view) const;

    PluginHost& m_host;
    ControllerInterface& m_interface;
    MouseMode m_dragKind = MouseMode::Move;
    bool m_hasStepped = false;
    mutable int m_busy = 0;
    mutable int32_t m_displayFlags; // the plugin's to change
};

} // namespace zelto
