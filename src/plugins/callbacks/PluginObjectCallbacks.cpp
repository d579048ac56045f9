/*
 * Gives plugins access to the objects they made themselves, tests whether a point of an object is
 * hit in a pane, and switches edit modes. Calls for a plugin's own object look up its handle in
 * the manager's table, check that the object may be used now, and pass it on to the functions
 * shared with the scene table. Reading is allowed a little earlier than changing. The hit tests
 * share one path, which places the point in the world and leaves only the comparison on the screen
 * to each test.
 */
#include "plugins/callbacks/PluginObjectCallbacks.h"

#include "model/CZeltoDoc.h"
#include "plugins/HostCall.h"
#include "plugins/PluginHandles.h"
#include "plugins/PluginHost.h"
#include "plugins/callbacks/ObjectAccess.h"
#include "plugins/callbacks/Records.h"
#include "plugins/objects/CPluginObj.h"
#include "plugins/objects/CPluginSubController.h"
#include "plugins/objects/PluginEditModes.h"
#include "plugins/panes/ViewInfo.h"
#include "views/BaseView.h"

namespace zelto {

namespace {

/// Hands the work the plugin's object with that handle.
template <class Work>
int WithOwnObject(ZeltoHandle handle, const Work& work)
{
    return CallHost([&](PluginHost& host) -> int {
        const auto& objects = host.GetManager().GetObjects();
        // The handle is looked up among the plugin objects alone, so one of any other object ends
        // in `ZELTO_ERROR_NOT_FOUND`.
        const auto found = objects.find(handle);
        return found == objects.end() ? ZELTO_ERROR_NOT_FOUND : work(host, *found->second);
    });
}

bool IsInOpenScene(PluginHost& host, const Object& object)
{
    return host.GetSession().GetDocument().IsInScene(object);
}

/// An object can be read also while its first wire is built.
template <auto Function, class... Arguments>
int ReadOwnObject(ZeltoHandle handle, Arguments... arguments)
{
    return WithOwnObject(handle, [&](PluginHost& host, CPluginObj& object) -> int {
        // An object that is neither in the open scene nor building its wire is refused, although
        // its handle is known.
        if (!object.IsBuildingWire() && !IsInOpenScene(host, object))
            return ZELTO_ERROR_NOT_AN_OBJECT;
        return Function(host, object, arguments...);
    });
}

template <auto Function, class... Arguments>
int ChangeOwnObject(ZeltoHandle handle, Arguments... arguments)
{
    return WithOwnObject(handle, [&](PluginHost& host, Object& object) -> int {
        // Stricter than `ReadOwnObject`: building a wire is no excuse here, so an object has to be
        // in the scene before it can be changed.
        if (!IsInOpenScene(host, object))
            return ZELTO_ERROR_NOT_AN_OBJECT;
        return Function(host, object, arguments...);
    });
}

/// Asks `isHit` with the pane's projection and the object's point in the world.
template <class Test>
int HitTest(ZeltoObject handle, ZeltoPane pane, const double point[3], const Test& isHit)
{
    return CallHost([&](PluginHost& host) -> int {
        const CPluginSubController* mode = host.GetEditModes().GetCurrent();
        // A null handle stands for the object of the current edit mode. A handle that is set but
        // unknown does not fall back to it.
        const BaseObject* object = handle ? host.GetHandles().FindObject(handle) : mode ? mode->GetObject() : nullptr;
        if (!object)
            return ZELTO_ERROR_NOT_AN_OBJECT;
        const BaseView* view = FindPane(host, pane);
        if (!view)
            return ZELTO_ERROR_HANDLE;
        if (!ToVector(point).IsFinite())
            return ZELTO_ERROR_RANGE;
        // The point comes in the object's own coordinates, and the matrix takes it into the world
        // before the test sees it.
        return isHit(view->GetProjection(), ToVector(point) * object->GetEffectiveMatrix()) ? ZELTO_HIT : ZELTO_MISS;
    });
}

int HitTestPoint(ZeltoObject object, ZeltoPane pane, const double point[3], const int pixel[2], double* squaredDistance)
{
    if (!point || !pixel)
        return ZELTO_ERROR_NULL;
    return HitTest(object, pane, point, [&](const PaneProjection& projection, const Vector3& placed) {
        const std::optional<QPointF> shown = projection.WorldToScreenF(placed);
        // A point with no place on the screen is a miss, and `squaredDistance` is not written.
        if (!shown)
            return false;
        const QPointF way = *shown - QPointF(pixel[0], pixel[1]);
        // A point 3 pixels across and 4 down from the mouse gives 25, which is compared with the
        // square of the radius to save a root. The distance is handed out for a miss too, and a
        // point exactly on the radius is a miss.
        const double squared = QPointF::dotProduct(way, way);
        if (squaredDistance)
            *squaredDistance = squared;
        return squared < PointEditMode::kPickRadius * PointEditMode::kPickRadius;
    });
}

int HitTestRect(ZeltoObject object, ZeltoPane pane, const double point[3], const ZeltoRect* rect)
{
    if (!point || !rect)
        return ZELTO_ERROR_NULL;
    return HitTest(object, pane, point, [&](const PaneProjection& projection, const Vector3& placed) {
        return PointEditMode::IsInside(projection, placed, {rect->left, rect->top, rect->right, rect->bottom});
    });
}

int ActivateController(const void* id)
{
    return CallHost([id](PluginHost& host) {
        const PluginId controller = id ? ToPluginId(id) : PluginId();
        // A null id is passed on as a null pointer and not as an empty id, so the edit modes can
        // tell the two apart.
        return host.GetEditModes().ActivatePluginController(id ? &controller : nullptr);
    });
}

} // namespace

void FillPluginObjectCallbacks(ZeltoObjectTable& table)
{
    // Each template instance is a plain function with the handle in front, its other arguments
    // taken from the type of the table's entry.
    table.GetObjectInfo = ReadOwnObject<GetObjectInfo>;
    table.GetObjectTransform = ReadOwnObject<GetObjectTransform>;
    table.SetObjectInfo = ChangeOwnObject<SetObjectInfo>;
    table.SetObjectTransform = ChangeOwnObject<SetObjectTransform>;
    table.UpdateSceneObject = ChangeOwnObject<UpdateSceneObject>;
}

void FillEditModeCallbacks(ZeltoControllerTable& table)
{
    table.HitTestPoint = HitTestPoint;
    table.HitTestRect = HitTestRect;
}

void FillEditModeCallbacks(ZeltoSceneTable& table)
{
    table.ActivateController = ActivateController;
}

} // namespace zelto
