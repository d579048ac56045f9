#pragma once

#include "editing/drags/Drags.h"
#include "model/ObjectLink.h"
#include "views/ToolSwitches.h"

#include <optional>
#include <vector>

namespace zelto {

class BaseObject;
class EditSession;

/// The axis locks and the snapping that are in force for a drag of that kind.
DragRules GetDragRules(const EditSession& session, MouseMode mode, bool dominantAxisOnly);

/// One drag of a whole object: moving, rotating or scaling it, as the tool switches said at the start.
/// It lives inside a live change of the editor, which ends when the object loses the selection.
class ObjectDrag {
public:
    /// The world point about which the object turns; of a camera, the point that a drag moves.
    static Vector3 GetPivot(const BaseObject& object);

    ObjectDrag(EditSession& session, BaseObject& object, const DragPlane& plane);

    void Step(QPointF point, bool dominantAxisOnly);

private:
    void Place(const Transformation& own);
    void StartKinematics();
    void Reach(const Vector3& target);

    EditSession& m_session;
    BaseObject& m_object;
    MouseMode m_mode;
    DragStart m_start;
    Transformation m_placed;                     // by the last step, before limits
    std::optional<Transformation> m_coordinates; // at the start, while they make up for the drag
    std::vector<ObjectLink> m_chainEnds;         // for inverse kinematics: the object, then the references to it
    Vector3 m_reached;
};

} // namespace zelto
