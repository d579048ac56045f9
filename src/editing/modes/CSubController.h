#pragma once

#include "controls/commands/CommandSet.h"
#include "editing/ObjectHandle.h"
#include "views/EditModePainter.h"

#include <QObject>
#include <QPoint>

#include <memory>
#include <vector>

namespace zelto {

class BaseView;
class CMainViewController;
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
class CSubController : public QObject, public EditModePainter {
    Q_OBJECT

public:
    explicit CSubController(EditSession& session);
    ~CSubController() override;

    /// The mode stays current only while it accepts what is selected, which may be nothing.
    virtual bool AcceptsObject(const BaseObject*) const { return true; }
    /// The only way by which an object reaches the mode. It lets go of the one before first; null only does that.
    void AttachObject(BaseObject* object);
    BaseObject* GetObject() const { return m_object.Get(); }
    /// The panes, while the mode is current, and so also in `SetObject` and `ClearObject`; else null.
    CMainViewController* GetController() const { return m_controller; }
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

    // The menu of a pane: see `PaneEditor`.
    virtual void BuildViewPopup(BaseView&, CPopupItemList&, bool /*titleClick*/, QPoint /*click*/) {}
    virtual void GetPopupOrder(BaseView&, std::vector<CommandId>& /*order*/, bool /*titleClick*/) {}
    virtual CommandId GetNextPopupDefault(BaseView&, CommandId /*last*/) { return CommandId::None; }
    virtual void OnPopupClosed(BaseView&, CommandId /*chosen*/) {}

    /// The current mode is offered every command first, with the pane of the menu or the one under the mouse, which
    /// may be none. These two know what `AddCommand` has added, while the mode has an object.
    virtual std::optional<CommandState> Query(CommandId id) const;
    virtual bool OnZeltoCommand(CommandId id, BaseView* pane = nullptr);

signals:
    /// The mode's own state, such as its marks: the panes redraw, its page reloads and its commands are asked again.
    void changed();

protected:
    EditSession& GetSession() const { return m_session; }
    /// While the panes run `StartDrag`: the one in which the button went down; else null.
    BaseView* GetPressedPane() const { return m_pressedPane; }
    /// `GetObject` answers the object in both, and it is still in the scene.
    virtual void SetObject(BaseObject&) {}
    virtual void ClearObject() {}

    /// `changed` follows by itself. Without `state` the command is always enabled.
    void AddCommand(CommandId id, std::function<void(BaseView* pane)> run, std::function<CommandState()> state = {});
    /// For `GetPopupOrder`: puts the commands, and a separator, behind the items for the grid.
    static void AddToPopupOrder(std::vector<CommandId>& order, std::vector<CommandId> commands);

private:
    friend class CMainViewController; // makes it current

    EditSession& m_session;
    CMainViewController* m_controller = nullptr;
    CommandSet m_commands;
    BaseView* m_commandPane = nullptr; // while a command runs
    BaseView* m_pressedPane = nullptr;
    ObjectHandle m_object;
    std::unique_ptr<ObjectDrag> m_drag;
    QPoint m_pressPoint;
    bool m_hasMoved = false;
};

} // namespace zelto
