/*
 * Brings derived scene data back in step after an edit, doing only the work that the change flags
 * call for. Without an object the whole document is redone; otherwise the object's wire, matrix
 * and colors follow in that order, together with the wires of cameras that follow something in the
 * same tree.
 */
#include "editing/Rebuild.h"

#include "model/CZeltoDoc.h"
#include "model/objects/Camera.h"
#include "model/objects/groups/CSG.h"
#include "model/walks/Changes.h"

namespace zelto {

namespace {

const BaseObject& RootOf(const BaseObject& object)
{
    return object.GetParent() ? RootOf(*object.GetParent()) : object;
}

/// Looks at the whole top-level tree, since inverse kinematics moves an object by its ancestors.
void UpdateFollowingCameras(CZeltoDoc& document, const BaseObject& moved)
{
    const BaseObject& root = RootOf(moved);
    // A camera may follow nothing, so null has to be ruled out before the tree is asked.
    const auto isAffected = [&](const Object* followed) { return followed && followed->IsWithin(root); };
    for (const auto& camera : document.GetCameraList()) {
        if (isAffected(camera->GetPositionObject()) || isAffected(camera->GetLookAtObject()))
            camera->InitWire();
    }
}

void RebuildScene(CZeltoDoc& document, Changes changes)
{
    if (changes & Change::Shape)
        document.ReinitAllWires();
    if (changes & (Change::Shape | Change::Transform))
        document.UpdateAllMatrices();
    if (changes & Change::Color)
        document.ResolveAllColors();
}

} // namespace

void RebuildAfterChange(CZeltoDoc& document, BaseObject* object, Changes changes)
{
    if (!object)
        return RebuildScene(document, changes);

    // A camera's wire is redone whatever has changed, not only for its shape.
    if ((changes & Change::Shape) || object->GetType() == ObjectType::Camera)
        object->InitWire();
    // Null for a base object that is no `Object`: it skips the users and colors below but still
    // gets its matrix.
    Object* sceneObject = object->AsObject();
    if (changes & (Change::Shape | Change::Transform)) {
        if (sceneObject)
            UnevaluateUsersOf(*sceneObject);
        object->UpdateMatrix();
        UpdateFollowingCameras(document, *object);
    }
    if (sceneObject && (changes & Change::Color)) {
        LayerVisitor colors(LayerVisitor::Operation::Restore);
        sceneObject->Accept(colors);
    }
}

} // namespace zelto
