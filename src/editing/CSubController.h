#pragma once

#include "controls/commands/CommandTarget.h"
#include "editing/ObjectHandle.h"
#include "views/EditModePainter.h"

#include <QObject>
#include <QPoint>

#include <memory>

namespace zelto {

class BaseView;
class CPopupItemList;
class EditSession;
class Object;
class ObjectDrag;
struct IntRect;
struct PaneProjection;

enum class DragAnswer {
    Started,
    Declined, ///< There is nothing to drag.
    Refused,  ///< The user asked for what cannot be done, and gets a beep.
};

/// An edit mode: what the mouse and the commands do in the panes, and what the panes show for it. The class itself
/// is the default mode, which moves, rotates and scales the selected object as a whole.
class CSubController : public QObject, public EditModePainter, public CommandTarget {
public:
    explicit CSubController(EditSession& session);
    ~CSubController() override;

    /// The mode stays current only while it accepts what is selected.
    virtual bool AcceptsObject(const BaseObject*) const { return true; }
    /// The only way by which an object reaches the mode; null makes it let go.
    void AttachObject(BaseObject* object);
    BaseObject* GetObject() const { return m_object.Get(); }
    /// While such a mode has an object, the panes use the display settings that are kept for its kind.
    virtual bool HasOwnPaneSettings() const { return false; }

    /// The left-button drag that the mouse mode names. Points are pane pixels.
    virtual DragAnswer StartDrag(const PaneProjection& pane, QPoint point);
    virtual void Drag(QPoint presentPoint, Qt::KeyboardModifiers modifiers);
    virtual void EndDrag();
    virtual void CancelDrag();

    /// A rubber band, or a click, with the select key.
    virtual void MarkInRect(BaseView& pane, const IntRect& rectangle);

    /// The boxes to which a pane zooms; false leaves it to the scene and to the object.
    virtual bool GetFitExtents(const BaseView&, Vector3& /*min*/, Vector3& /*max*/) const { return false; }
    virtual bool GetSelectionExtents(const BaseView&, Vector3& /*min*/, Vector3& /*max*/) const { return false; }
    /// A pane was panned or zoomed, or its camera navigated.
    virtual void OnViewChanged(BaseView&) {}

    virtual void BuildViewPopup(BaseView&, CPopupItemList&, bool /*titleClick*/) {}
    /// The current mode is offered every command of the panes first.
    std::optional<CommandState> Query(CommandId) const override { return std::nullopt; }
    bool Execute(CommandId) override { return false; }

protected:
    EditSession& GetSession() const { return m_session; }
    virtual void SetObject(BaseObject&) {}
    virtual void ClearObject() {}

private:
    EditSession& m_session;
    ObjectHandle m_object;
    std::unique_ptr<ObjectDrag> m_drag;
    QPoint m_pressPoint;
    bool m_hasMoved = false;
};

} // namespace zelto
