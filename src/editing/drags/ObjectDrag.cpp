#include "editing/drags/ObjectDrag.h"

#include "editing/EditSession.h"
#include "editing/MouseTools.h"
#include "editing/drags/InverseKinematics.h"
#include "editing/undo/TransformRecords.h"
#include "foundation/settings/GlobalState.h"
#include "model/CZeltoDoc.h"
#include "model/objects/Camera.h"
#include "model/objects/Coordinates.h"
#include "model/objects/groups/ObjectRef.h"
#include "model/walks/Searches.h"

namespace zelto {

DragRules GetDragRules(const EditSession& session, MouseMode mode, bool dominantAxisOnly)
{
    const ToolSwitches& tools = session.GetTools().GetSwitches();
    const GlobalState& state = session.GetState();
    DragRules rules{{tools.axisEnabledX, tools.axisEnabledY, tools.axisEnabledZ}, dominantAxisOnly};
    if (state.SnapEnabled) {
        rules.snap = mode == MouseMode::Move     ? state.SnapTranslate
                     : mode == MouseMode::Rotate ? state.SnapRotate
                                                 : state.SnapScale;
    }
    return rules;
}

Vector3 ObjectDrag::GetPivot(const BaseObject& object)
{
    const auto* camera = dynamic_cast<const Camera*>(&object);
    if (!camera)
        return object.GetMatrix().Row(3);
    Vector3 eye, target;
    camera->GetEyeAndTarget(eye, target);
    return camera->IsMovingLookAt() ? target : eye;
}

ObjectDrag::ObjectDrag(EditSession& session, BaseObject& object, const DragPlane& plane)
    : m_session(session), m_object(object),
      m_mode(session.GetTools().GetSwitches().mouseMode), m_start{plane, Transformation::Of(object),
                                                                  object.GetParentMatrix()},
      m_placed(m_start.own), m_reached(plane.GetPivot())
{
    if (object.GetConstraints())
        m_start.rotationLimits = object.GetConstraints()->rotation;
    if (!object.AsObject() || object.GetType() == ObjectType::Camera)
        return;
    const ToolSwitches& tools = session.GetTools().GetSwitches();
    if (tools.localCoordinates && object.AsObject()->GetCoordinates())
        m_coordinates = Transformation::Of(*object.AsObject()->GetCoordinates());
    else if (tools.inverseKinematics && m_mode == MouseMode::Move)
        StartKinematics();
}

void ObjectDrag::StartKinematics()
{
    m_chainEnds.emplace_back(m_object.AsObject());
    if (m_object.AsObject()->GetRefCountAll() > 0) {
        ReferenceFinderVisitor finder(*m_object.AsObject(), true);
        m_session.GetDocument().AcceptObjects(finder);
        for (ObjectRef* reference : finder.GetReferences())
            m_chainEnds.emplace_back(reference);
    }
    for (const ObjectLink& end : m_chainEnds) {
        if (end->GetParent())
            m_session.AddLiveRecord(std::make_unique<UndoIKTransforms>(*end.Get()));
        else
            m_session.AddLiveRecord(MakeTransformRecord(*end.Get()));
    }
}

void ObjectDrag::Step(QPointF point, bool dominantAxisOnly)
{
    const DragRules rules = GetDragRules(m_session, m_mode, dominantAxisOnly);
    if (!m_chainEnds.empty())
        return Reach(GetIKTarget(m_start.plane, point, rules));
    switch (m_mode) {
    case MouseMode::Move: return Place(Moved(m_start, point, rules));
    case MouseMode::Rotate: return Place(Rotated(m_start, point, rules));
    case MouseMode::Scale: return Place(Scaled(m_start, point, rules));
    case MouseMode::UniformScale: return Place(ScaledUniformly(m_start, point, rules));
    case MouseMode::EditDrag: return;
    }
}

void ObjectDrag::Place(const Transformation& own)
{
    if (std::exchange(m_placed, own) == own)
        return;
    m_session.Edit(&m_object, Change::Transform, [&] {
        own.ApplyTo(m_object);
        if (!m_coordinates)
            return;
        const LocalPlacement placement = KeepShapeInPlace({m_start.own, *m_coordinates}, Transformation::Of(m_object));
        placement.own.ApplyTo(m_object);
        placement.coordinates.ApplyTo(*m_object.AsObject()->GetCoordinates());
    });
}

// Each solution starts from the pose that the last one left, so dampened joints follow little by little.
void ObjectDrag::Reach(const Vector3& target)
{
    if (std::exchange(m_reached, target) == target)
        return;
    const GlobalState& state = m_session.GetState();
    for (const ObjectLink& end : m_chainEnds) {
        if (!end)
            continue;
        m_session.Edit(end.Get(), Change::Transform, [&] {
            SolveTargetPoint({*end.Get(), target, state.IKMaxIterations, state.IKMaxDeviation});
        });
    }
}

} // namespace zelto
