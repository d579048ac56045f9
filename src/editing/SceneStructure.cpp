/*
 * Moves an object into or out of a group as one undoable step. The undo record is made before the
 * object is touched, so that it meets the old state; then the own matrix is adapted if the world
 * position is to be kept, and the move comes last.
 */
#include "editing/SceneStructure.h"

#include "editing/EditSession.h"
#include "editing/undo/StructureRecords.h"
#include "model/CZeltoDoc.h"
#include "model/objects/Group.h"

namespace zelto {

bool SceneStructure::AddObjectToGroup(Object& object, Group& group, bool keepWorld) const
{
    if (m_session.GetDocument().CanJoin(object, group) != JoinAnswer::Yes)
        return false;
    m_session.Restructure([&](UndoContext& scene) {
        auto record = std::make_unique<UndoAddToGroup>(object);
        // Own times parent gives world, so world times the group's inverse gives the new own
        // matrix: at world x 5, in a group shifted by 3, the object gets x 2.
        if (keepWorld && object.GetParentMatrix() != group.GetEffectiveMatrix())
            object.SetOwnMatrix(object.GetMatrix() * group.GetEffectiveInverseMatrix());
        scene.MoveObject(object, {&group, ObjectPlace::kLast});
        return record;
    });
    return true;
}

bool SceneStructure::RemoveObjectFromGroup(Object& object, bool keepWorld) const
{
    if (!object.GetParentGroup())
        return false;
    m_session.Restructure([&](UndoContext& scene) {
        auto record = std::make_unique<UndoRemoveFromGroup>(object);
        // No group matrix applies at the top level, so the world matrix becomes the own one.
        if (keepWorld && object.GetParentMatrix() != Matrix4())
            object.SetOwnMatrix(object.GetMatrix());
        scene.MoveObject(object, {});
        return record;
    });
    return true;
}

} // namespace zelto
